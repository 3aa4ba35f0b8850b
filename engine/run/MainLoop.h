#pragma once

namespace Engine {

/// Runs the frames, and tells the scene when the application sleeps and wakes.
class MainLoop {
 public:
  /// Hears the window, runs a frame unless the application is paused, and on the wall clock waits for the next.
  static void Turn();

  /// Losing the focus and pausing lift all fingers, in a frame of their own.
  static void SetIsFocused(bool isFocused);
  static void SetIsPaused(bool isPaused);
  /// Something of the system's, such as an ad, covers the game: the scene and the sound pause, while frames go on
  /// for what covers them. May be called inside a frame.
  static void SetIsCovered(bool isCovered);
};

}  // namespace Engine
