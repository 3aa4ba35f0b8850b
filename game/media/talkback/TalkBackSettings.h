#pragma once

#include <memory>
#include <optional>

#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class IAudioProcessor;

/// The numbers of listening and of the voice. Levels are shares of the full scale. A window, also called a chunk, is
/// the stretch of sound that one test looks at.
class TalkBackSettings : public Component {
 public:
  static constexpr float maxFloatInt = 32767;

  float TempoValue = 1;
  float Pitch = 1;
  float Rate = 1;
  int MaxRecordingTimeListenLonger = 25;  // seconds
  bool ListenLongerEnabled = false;
  int MaxSamplesToProcess = 1024;  // at once, while the recording goes on
  int MicrophoneChannels = 1;      // only the first is kept
  /// Seconds after the acquisition in which nothing is taken, and the length of a window.
  float MicrophoneRecordingStartDelay = 0.1f;

  // Speech begins, and ends, at the greater of a multiple of the room's level and a step above it.
  int ListenAverageFramesCount = 5;  // windows whose peaks make that level
  float ListenSilenceStartFactor = 1.3f;
  float ListenSilenceEnviromentAbsDeltaStart = 2000 / maxFloatInt;
  float ListenStartRecordingFactor = 50 / maxFloatInt;  // the least mean level of its first window
  float ListenSilenceEndFactor = 1.2f;
  float ListenSilenceEnviromentAbsDeltaEnd = 1000 / maxFloatInt;
  int ListenStopMaxSilenceChunks = 5;

  float ListenNormalizationFactor = 25000 / maxFloatInt;  // where the voice is clipped
  float ListenEndCutoff = 0;                              // whole windows, like the next
  float ListenEndFadeout = 0;

  // How wide a mouth would be open.
  int TalkFramesPerSecond = 15;
  int TalkFrameBins = 32;
  float ListenNoiseLimit = 900 / maxFloatInt;
  float TalkFrameFrequencyThreshold = 150;  // Hz
  float MinTalkFrameVolume = 0.01f;

  /// In place of the phone's, from the next Init on.
  std::shared_ptr<IAudioProcessor> AudioProcessor;

  float GetTempo() const { return TempoValue; }
  /// Whether there is a microphone. The phone is asked once.
  bool GetListeningEnabled();
  int GetSampleRate() const;
  int GetMaxRecordingTime() const { return ListenLongerEnabled ? MaxRecordingTimeListenLonger : _maxRecordingTime; }

 private:
  int _maxRecordingTime = 15;

  std::optional<bool> MicAvailableCached;

  FIELDS(Component, TempoValue, Pitch, Rate, _maxRecordingTime, MaxRecordingTimeListenLonger, ListenLongerEnabled,
         MaxSamplesToProcess, MicrophoneChannels, MicrophoneRecordingStartDelay, ListenAverageFramesCount,
         ListenSilenceStartFactor, ListenSilenceEnviromentAbsDeltaStart, ListenStartRecordingFactor,
         ListenSilenceEndFactor, ListenSilenceEnviromentAbsDeltaEnd, ListenStopMaxSilenceChunks,
         ListenNormalizationFactor, ListenEndCutoff, ListenEndFadeout, TalkFramesPerSecond, TalkFrameBins,
         ListenNoiseLimit, TalkFrameFrequencyThreshold, MinTalkFrameVolume)
};

}  // namespace Corvane::World
