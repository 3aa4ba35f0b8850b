/*
 * Sends mono samples through SoundTouch, which buffers them, so what one call gives out may have
 * gone in during an earlier one.
 */
#include "native/voice/VoiceChanger.h"

#include <soundtouch/SoundTouch.h>

namespace Native {

VoiceChanger::VoiceChanger(int sampleRate) : _library(std::make_unique<soundtouch::SoundTouch>()) {
  _library->setSampleRate(sampleRate);
  _library->setChannels(1);
  // In milliseconds, for speech rather than music.
  _library->setSetting(SETTING_SEQUENCE_MS, 40);
  _library->setSetting(SETTING_SEEKWINDOW_MS, 15);
  _library->setSetting(SETTING_OVERLAP_MS, 8);
}

VoiceChanger::~VoiceChanger() = default;

void VoiceChanger::Clear() { _library->clear(); }

void VoiceChanger::SetProperties(float tempo, float pitch, float rate) {
  _library->setTempo(tempo);
  _library->setPitch(pitch);
  _library->setRate(rate);
}

// The input goes in before the flush, so that the flush also pushes out what this call brought.
// Output that doesn't fit waits in the library for a later call.
int VoiceChanger::Process(std::span<const float> input, std::span<float> output, bool flush) {
  if (!input.empty()) _library->putSamples(input.data(), input.size());
  if (flush) _library->flush();
  return output.empty() ? 0 : _library->receiveSamples(output.data(), output.size());
}

}  // namespace Native
