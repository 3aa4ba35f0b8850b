/*
 * Keeps game time, real time and UTC, either by the machine's clock or by a virtual one that moves
 * only when told. BeginFrame fixes the times of a frame; NextFixedStep, called after it until it
 * returns false, then uses up the game time in steps of one length. What belongs to the frame lies
 * in one plain struct, while sleeps and changes to UTC go into atomics that are added at each
 * reading.
 */
#include "engine/core/Clock.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cmath>
#include <ctime>

#include "engine/core/Errors.h"

namespace Engine {
namespace {

constexpr int64_t ClockTicksBefore1970 = DateTime::UnixEpoch().GetTicks();

using ClockTicks = std::chrono::duration<int64_t, std::ratio<1, TimeSpan::TicksPerSecond>>;

// The defaults are a real clock at its start, which is how UseReal resets it. UseVirtual fills the
// first four members by position, so their order matters.
struct ClockState {
  bool IsVirtual = false;
  double VirtualFrameTime = 0;
  int64_t VirtualUtcStart = 0;
  TimeSpan VirtualLocalOffset = TimeSpan(0);
  std::chrono::steady_clock::time_point RealStart = std::chrono::steady_clock::now();

  int FrameCount = 0;
  double RealTimeOfFrame = 0;
  float TimeScale = 1;
  float DeltaTime = 0;
  float UnscaledDeltaTime = 0;
  double Time = 0;
  double UnscaledTime = 0;
  double LevelLoadTime = 0;
  int64_t FixedSteps = 0;
  bool IsInFixedStep = false;
} clockState;

/// Time that the machine's clock doesn't show: all sleeps, and all frames of the virtual clock.
std::atomic<double> clockAddedSeconds = 0;
std::atomic<int64_t> clockTicksSetAhead = 0;

void BeginClock(const ClockState& state) {
  clockState = state;
  clockAddedSeconds = 0;
  clockTicksSetAhead = 0;
}

}  // namespace

int Clock::GetFrameCount() { return clockState.FrameCount; }
float Clock::GetDeltaTime() { return clockState.IsInFixedStep ? FixedDeltaTime : clockState.DeltaTime; }
float Clock::GetUnscaledDeltaTime() { return clockState.UnscaledDeltaTime; }
double Clock::GetTime() { return clockState.Time; }
double Clock::GetUnscaledTime() { return clockState.UnscaledTime; }
double Clock::GetTimeSinceLevelLoad() { return clockState.Time - clockState.LevelLoadTime; }
float Clock::GetTimeScale() { return clockState.TimeScale; }

void Clock::SetTimeScale(float scale) {
  if (!std::isfinite(scale)) throw ArgumentError("The time scale must be a finite number.");
  // A negative scale becomes 0, which stops game time while unscaled time goes on.
  clockState.TimeScale = std::max(scale, 0.0f);
}

bool Clock::IsVirtual() { return clockState.IsVirtual; }

double Clock::GetRealTime() {
  if (IsVirtual()) return clockAddedSeconds;
  return std::chrono::duration<double>(std::chrono::steady_clock::now() - clockState.RealStart).count() +
         clockAddedSeconds;
}

DateTime Clock::GetUtcNow() {
  int64_t ticks = clockState.VirtualUtcStart;
  if (!IsVirtual()) {
    const auto since1970 = std::chrono::system_clock::now().time_since_epoch();
    ticks = ClockTicksBefore1970 + std::chrono::duration_cast<ClockTicks>(since1970).count();
  }
  return DateTime(ticks + clockTicksSetAhead + std::llround(clockAddedSeconds * TimeSpan::TicksPerSecond),
                  DateTimeKind::Utc);
}

TimeSpan Clock::GetLocalOffset(DateTime utc) {
  if (IsVirtual()) return clockState.VirtualLocalOffset;
  // The offset is the one in force at this instant, summer time included; tm_gmtoff is in seconds,
  // positive to the east.
  std::time_t seconds = (utc.GetTicks() - ClockTicksBefore1970) / TimeSpan::TicksPerSecond;
  std::tm local = {};
  localtime_r(&seconds, &local);
  return TimeSpan(local.tm_gmtoff * TimeSpan::TicksPerSecond);
}

void Clock::UseVirtual(DateTime utcNow, double frameTime, TimeSpan localOffset) {
  BeginClock({true, frameTime, utcNow.GetTicks(), localOffset});
}

void Clock::UseReal() { BeginClock({}); }

void Clock::SetAhead(TimeSpan by) { clockTicksSetAhead += by.GetTicks(); }

void Clock::Sleep(double seconds) {
  clockAddedSeconds += seconds;
  // Moves the frame's mark along with real time, so that the next BeginFrame doesn't measure the
  // sleep as part of the frame.
  clockState.RealTimeOfFrame += seconds;
}

void Clock::SkipPlay(double seconds) {
  clockState.Time += seconds;
  clockState.UnscaledTime += seconds;
  // Counts the skipped steps as done. Otherwise NextFixedStep would run them all in the next
  // frame, 500 of them for 10 seconds.
  clockState.FixedSteps += std::llround(seconds / FixedDeltaTime);
}

void Clock::BeginFrame() {
  ClockState& state = clockState;
  // Must come before GetRealTime, which on the virtual clock reads just these seconds.
  if (IsVirtual()) clockAddedSeconds += state.VirtualFrameTime;
  const double now = GetRealTime();
  const double sinceLastFrame = state.FrameCount == 0 ? FixedDeltaTime : now - state.RealTimeOfFrame;
  const double passed = IsVirtual() ? state.VirtualFrameTime : sinceLastFrame;
  // Only game time is capped, and before scaling: a real frame of 2 s at scale 0.5 adds 2 s of
  // unscaled time but about 0.167 s of game time.
  const double scaled = (IsVirtual() ? passed : std::min<double>(passed, MaximumDeltaTime)) * state.TimeScale;

  state.FrameCount++;
  state.RealTimeOfFrame = now;
  state.UnscaledDeltaTime = static_cast<float>(passed);
  state.UnscaledTime += passed;
  state.DeltaTime = static_cast<float>(scaled);
  state.Time += scaled;
}

bool Clock::NextFixedStep() {
  // Game time is a sum of rounded lengths and may fall a hair short of the moment a step is due;
  // this lets the step still run in its frame. That moment is computed from the count of steps, so
  // its own error doesn't add up.
  constexpr double rounding = 1e-6;
  clockState.IsInFixedStep =
      static_cast<double>(clockState.FixedSteps + 1) * FixedDeltaTime <= clockState.Time + rounding;
  if (clockState.IsInFixedStep) clockState.FixedSteps++;
  return clockState.IsInFixedStep;
}

void Clock::MarkLevelLoad() { clockState.LevelLoadTime = clockState.Time; }

}  // namespace Engine
