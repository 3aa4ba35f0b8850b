#pragma once

#include <cstdint>
#include <memory>

namespace Engine {

class Sound;

/// A volume factor for each speaker.
struct StereoGain {
  float Left = 0;
  float Right = 0;

  bool operator==(const StereoGain&) const = default;
};

/// One playing of a sound. Times are frames of the output on the audio clock.
struct Voice {
  static constexpr int OutputRate = 44100;
  static constexpr int64_t Never = INT64_MAX;

  std::shared_ptr<Sound> Samples;
  StereoGain Gain;
  float Pitch = 1;
  bool Loops = false;
  bool IsPaused = false;
  int64_t Start = 0;
  int64_t End = Never;

  /// In frames of the sound.
  double Position = 0;
  bool IsPlaying = false;

  /// Adds the voice to `frames` stereo frames that begin at `clock`, while its gain glides from `from` to `Gain`.
  /// Without an output it only moves on, and decodes nothing.
  void Advance(int64_t clock, int frames, StereoGain from, float* output);
  /// Moves start and end, by the length of a pause.
  void Postpone(int64_t frames);
};

}  // namespace Engine
