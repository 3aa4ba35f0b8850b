#pragma once

#include "engine/core/DateTime.h"

namespace Engine {

/// The one source of time, in seconds. Moments are `double`, so that frames still tell after weeks; only the length of
/// a frame is a `float`. Real time and UTC may be asked on any thread.
class Clock {
 public:
  /// The length of a physics step.
  static constexpr float FixedDeltaTime = 0.02f;
  /// A frame that took longer counts as this much of game time, so that a hitch throws nothing across the room.
  static constexpr float MaximumDeltaTime = 1.0f / 3;

  /// 0 before the first frame.
  static int GetFrameCount();
  /// Game time since the last frame; inside a physics step its length.
  static float GetDeltaTime();
  static float GetUnscaledDeltaTime();
  /// Game time at the beginning of this frame.
  static double GetTime();
  static double GetUnscaledTime();
  static double GetTimeSinceLevelLoad();
  /// Since the start; goes on while the application is paused.
  static double GetRealTime();
  static DateTime GetUtcNow();
  /// Local time less UTC, at an instant.
  static TimeSpan GetLocalOffset(DateTime utc);

  static float GetTimeScale();
  static void SetTimeScale(float scale);

  /// Starts again with a clock that moves only by frames of one length and by Sleep.
  static void UseVirtual(DateTime utcNow, double frameTime = 1.0 / 60, TimeSpan localOffset = TimeSpan(0));
  /// Starts again with the machine's clock.
  static void UseReal();
  static bool IsVirtual();
  /// Real time and UTC jump ahead; game time doesn't.
  static void Sleep(double seconds);
  /// As if the program had played so much longer, without the frames of it.
  static void SkipPlay(double seconds);
  /// As if somebody had set the machine's clock ahead, or back: only UTC jumps.
  static void SetAhead(TimeSpan by);

  // For the engine's frame.
  static void BeginFrame();
  /// Enters the next physics step that is due; false, and back in the frame, when there is none.
  static bool NextFixedStep();
  static void MarkLevelLoad();
};

}  // namespace Engine
