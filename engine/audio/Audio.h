#pragma once

namespace Engine {

class Mixdown;

/// The output: the audio clock, and the speakers where there are any.
class Audio {
 public:
  /// From now on the device drives the audio clock. Without one the frames do, by their unscaled time.
  static void OpenDevice();
  static bool HasDevice();
  /// Silences the device and holds the clock, while the application sleeps.
  static void SetIsPaused(bool isPaused);

  /// The audio clock, in seconds. It stands still while a frame runs, and so do the positions of all sources.
  static double GetTime();
  /// Of the output, which is always stereo.
  static int GetSampleRate();

  // For the engine.
  static Mixdown& GetMixdown();
  static void Update();
};

}  // namespace Engine
