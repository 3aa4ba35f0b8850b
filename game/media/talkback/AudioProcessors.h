#pragma once

#include <algorithm>
#include <span>

#include "game/util/Namespaces.h"
#include "native/voice/VoiceChanger.h"

namespace Corvane::World {

/// Makes the funny voice, on the converting thread.
class IAudioProcessor {
 public:
  virtual ~IAudioProcessor() = default;

  virtual void Clear() = 0;
  virtual void SetProperties(float tempo, float pitch, float rate) = 0;
  /// Answers how many samples it wrote. With the last input it writes all that it still holds.
  virtual int ProcessSound(std::span<const float> input, std::span<float> output, bool doneCollectingData) = 0;
};

/// Changes nothing: the pitch is left to the audio source.
class SimpleAudioProcessor : public IAudioProcessor {
 public:
  void Clear() override {}
  void SetProperties(float, float, float) override {}
  int ProcessSound(std::span<const float> input, std::span<float> output, bool) override {
    const size_t count = std::min(input.size(), output.size());
    std::copy_n(input.begin(), count, output.begin());
    return static_cast<int>(count);
  }
};

/// The phone's library.
class ZtxPlugin : public IAudioProcessor {
 public:
  explicit ZtxPlugin(int sampleRate) : _changer(sampleRate) {}

  void Clear() override { _changer.Clear(); }
  void SetProperties(float tempo, float pitch, float rate) override { _changer.SetProperties(tempo, pitch, rate); }
  int ProcessSound(std::span<const float> input, std::span<float> output, bool doneCollectingData) override {
    return _changer.Process(input, output, doneCollectingData);
  }

 private:
  Native::VoiceChanger _changer;
};

}  // namespace Corvane::World
