/*
 * Checks and stores a sound's format, and serves samples already in memory as one single page.
 */
#include "engine/audio/Sound.h"

#include "engine/core/Errors.h"
#include "engine/core/Format.h"

namespace Engine {

void Sound::SetFormat(int64_t frames, int channels, int sampleRate) {
  if (channels < 1 || channels > 2) throw ArgumentError(Format("A sound has one or two channels, not {0}", channels));
  if (sampleRate < 1 || sampleRate > 384000) throw ArgumentError(Format("{0} is no sample rate", sampleRate));
  // VoiceReader keeps positions with 32 bits of fraction, so a longer sound would overflow its
  // int64_t.
  if (frames < 0 || frames > INT32_MAX) throw ArgumentError(Format("{0} samples are no length of a sound", frames));

  _frames = frames;
  _channels = channels;
  _sampleRate = sampleRate;
}

SampledSound::SampledSound(std::vector<float> samples, int channels, int sampleRate) : _samples(std::move(samples)) {
  // The max avoids a division by zero, so that SetFormat can reject 0 channels.
  SetFormat(_samples.size() / std::max(channels, 1), channels, sampleRate);
}

Sound::Page SampledSound::GetPage(int64_t) { return {_samples.data(), 0, GetFrames()}; }

}  // namespace Engine
