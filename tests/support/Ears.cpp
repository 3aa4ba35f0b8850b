/*
 * Records what an AudioListener hears and makes clips whose samples can be predicted. The
 * listener's tap appends each block to one growing list, left and right samples in turn, and the
 * readers turn a time into a position in that list.
 */
#include "tests/support/Ears.h"

#include "engine/audio/Audio.h"
#include "engine/scene/Transform.h"

namespace Testing {

using namespace Engine;

namespace {

// Rounds to the nearest frame. At 44100 frames a second, 0.5 s is frame 22050, whose left sample
// is number 44100 in the recording and whose right one is 44101.
int ToAudioFrames(double seconds) { return std::lround(seconds * Audio::GetSampleRate()); }

}  // namespace

Ears::Ears() : _listener(SceneObject::Create("Ears")->AddComponent<AudioListener>()) {
  _listener->SetTap(
      [this](std::span<const float> block, int) { _samples.insert(_samples.end(), block.begin(), block.end()); });
}

// The tap holds a pointer to this object, so the listener must go at once. The reference is empty
// if its object was destroyed earlier.
Ears::~Ears() {
  if (_listener) DestroyNow(_listener->GetOwner());
}

// Throws when the time lies beyond what has been recorded.
float Ears::At(double time, int channel) const { return _samples.at(2 * ToAudioFrames(time) + channel); }

float Ears::Now(int channel) const { return _samples.at(_samples.size() - 2 + channel); }

std::vector<float> Ears::Between(double from, double to) const {
  std::vector<float> left;
  // The end is left out, so adjoining stretches share no frame.
  for (int frame = ToAudioFrames(from); frame < ToAudioFrames(to); ++frame) left.push_back(_samples.at(2 * frame));
  return left;
}

Ref<AudioSource> MakeAudioSource(Ref<AudioClip> clip) {
  Ref<AudioSource> source = SceneObject::Create("Source")->AddComponent<AudioSource>();
  source->SetClip(clip);
  return source;
}

Ref<AudioClip> MakeSteadyClip(float level, double seconds) {
  return AudioClip::Create(std::vector<float>(ToAudioFrames(seconds), level), 1, Audio::GetSampleRate());
}

Ref<AudioClip> MakeRisingClip(double seconds, int sampleRate) {
  std::vector<float> samples(std::lround(seconds * sampleRate));
  // Four samples are 0, 0.125, 0.25 and 0.375: the 0.5 itself is not reached.
  for (size_t i = 0; i < samples.size(); ++i) samples[i] = 0.5f * i / samples.size();
  return AudioClip::Create(std::move(samples), 1, sampleRate);
}

}  // namespace Testing
