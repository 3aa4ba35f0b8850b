/*
 * Feeds a timer fixed steps and compares its callbacks with a transcript in which a bar closes
 * each tick, so that both their order and their tick are checked.
 */
#include "engine/core/Format.h"
#include "game/util/SimpleTimer.h"
#include "tests/support/Test.h"

namespace Corvane::World::SimpleTimerTest {

/// A timer that writes down what it raises; "|" ends a tick.
struct WatchedTimer : SimpleTimer {
  WatchedTimer() {
    OnUpdate.Add([this](float progress) { Heard += Format("{0}", progress); }).Keep();
    OnComplete.Add([this] { Heard += " done"; }).Keep();
  }

  void Mark(float time, const char* name) {
    AddTimedEvent(time, [this, name] { Heard += Format(" {0}", name); });
  }

  std::string Tick(int times, float deltaTime) {
    for (int i = 0; i < times; ++i) {
      Update(deltaTime);
      Heard += "|";
    }
    // Hands the text over and empties it, so the next call starts afresh.
    return std::exchange(Heard, "");
  }

  std::string Heard;
};

TEST("A timer reports the progress before each tick, and its timed events once a run") {
  // In the row with steps of 0.625 the third tick passes the end at 1.25 and reports 1; the 0.25
  // beyond it is kept and the tick's own step added, so the fourth reports 0.875. Later laps don't
  // repeat the timed events.
  const struct {
    float Duration, Delay;
    bool Loop;
    float DeltaTime;
    const char* Heard;
  } cases[] = {
      {1, 0, false, 0.5f, "0 first|0.5|1 last done|||"},
      {1, 0.75f, false, 0.5f, "||0 first|0.5|1 last done|"},  // what exceeds the delay is lost
      {1, 0, true, 0.75f, "0 first|0.75|1 last done|1 done|1 done|"},
      {1, 0, true, 0.625f, "0 first|0.625|1 last done|0.875|1 done|"},
      {0, 0, false, 0.5f, "1 done|||||"},
      {0, 0, true, 0.5f, "1 done|1 first last done|1 done|1 done|1 done|"},
  };
  // One timer runs all rows, so Start must also reset a loop that is still playing.
  WatchedTimer timer;
  timer.Mark(0, "first");
  timer.Mark(1, "last");
  CHECK(timer.Tick(1, 1) == "|");

  for (const auto& [duration, delay, loop, deltaTime, heard] : cases) {
    timer.Start(duration, delay, loop);
    CHECK(timer.Tick(5, deltaTime) == heard);
    CHECK(timer.IsPlaying() == loop);
  }

  timer.Stop();
  CHECK(timer.Tick(1, 1) == "|");
}

TEST("A timer that is restarted on completion has run for that tick already") {
  WatchedTimer timer;
  // The completing tick's 0.5 counts for the new run, and 0.5 of 2 makes the 0.25 reported next.
  const Connection restart = timer.OnComplete.Add([&] { timer.Start(2, false); });
  timer.Start(0.5f, false);
  CHECK(timer.Tick(4, 0.5f) == "0|1 done|0.25|0.5|");
}

TEST("A timed event may add and clear timed events") {
  WatchedTimer timer;
  timer.AddTimedEvent(0, [&] {
    // Enough additions to make the list grow while it is being walked; the clearing then drops
    // them all.
    for (int i = 0; i < 20; ++i) timer.Mark(0.5f, "added");
    timer.ClearTimedEvents();
    timer.Mark(0.5f, "kept");
  });
  timer.Start(1, false);
  CHECK(timer.Tick(2, 0.5f) == "0|0.5 kept|");
}

}  // namespace Corvane::World::SimpleTimerTest
