#pragma once

#include <memory>
#include <span>
#include <vector>

#include "game/util/Namespaces.h"

namespace Corvane::World {

class IAudioProcessor;
class TalkBackSettings;

/// The changed voice, in one channel, and how wide a mouth is open along it.
struct ProcessedSound {
  std::vector<float> Data;
  std::vector<float> TalkFrames;  // from 0 to 1
  int SampleRate = 0;
  int TalkFramesPerSecond = 0;

  /// At a position in samples; 0 beyond the end.
  float TalkFrame(float time) const;
};

/// Turns one recording into its ProcessedSound, slice by slice. It has copied the settings, so any thread may work it.
class VoiceConversion {
 public:
  VoiceConversion(const TalkBackSettings& settings, std::shared_ptr<IAudioProcessor> processor, int sampleRate,
                  int windowLength);

  void Add(std::span<const float> samples);
  ProcessedSound Finish(std::span<const float> lastSamples);

 private:
  void Process(std::span<const float> samples, bool isLast);
  float MeasureTalkValue(std::span<const float> batch) const;
  void EndPass();

  std::shared_ptr<IAudioProcessor> _processor;
  float _tempo, _pitch, _rate;
  int _bins;
  float _noiseLimit;
  float _loudest;
  int _cutOff, _fadeOut;  // samples, like the next two
  size_t _batchSize;
  size_t _room;
  size_t _mostTalkFrames;

  bool _hasBegun = false;
  ProcessedSound _sound;
  size_t _dataAnalyseIndex = 0;
};

}  // namespace Corvane::World
