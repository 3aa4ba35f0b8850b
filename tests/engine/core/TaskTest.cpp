/*
 * Tests coroutine tasks: who keeps their objects alive, when waiting ones go on, how failures and
 * cancellations travel, and how background jobs come back to the main thread. Counter, Twice and
 * FailNextFrame are the small tasks that the tests combine. Step runs a frame, in which waits on
 * frames, delays and conditions are looked at again.
 */
#include <cmath>
#include <thread>

#include "engine/core/Background.h"
#include "engine/core/Clock.h"
#include "engine/core/Frame.h"
#include "engine/core/Shared.h"
#include "tests/support/Test.h"

namespace TaskTest {

using namespace Engine;
using namespace Testing;

struct Counter : Object {
  Task<int> Count(int frames) {
    while (Frames < frames) {
      co_await NextFrame();
      Frames++;
    }
    // The sign tells whether the object was still alive at the end: three frames give 3, or -3
    // after Retire.
    co_return IsAlive() ? Frames : -Frames;
  }

  Task<> AwaitFrames(int frames) {
    // The condition refers to a parameter in this coroutine's frame, so it must not be asked again
    // once the coroutine has been stopped.
    const Task<> reached = WaitUntil([&] { return Frames >= frames; });
    co_await reached;
  }

  int Frames = 0;
};

Task<int> Twice(Task<int> task) { co_return 2 * co_await task; }

Task<> FailNextFrame() {
  co_await NextFrame();
  throw InvalidOperationError("broken toy");
}

template <class T>
concept CanBeAwaited = requires(T task) {
  std::forward<T>(task).operator co_await();
};
// A Task has to have a name to be awaited, while what Delay returns may be awaited on the spot.
static_assert(CanBeAwaited<Task<>&> && !CanBeAwaited<Task<>> && CanBeAwaited<decltype(Delay(1))>);
static_assert(OutlastWaits<> && OutlastWaits<Counter&, std::string, Ref<Counter>>);
// A coroutine copies its parameters, but a copied view, pointer or reference to a string still
// points at something that may be gone after the first wait.
static_assert(!OutlastWaits<Counter&, const std::string&> && !OutlastWaits<std::string_view> &&
              !OutlastWaits<std::string&, int> && !OutlastWaits<const char*>);

TEST("A task keeps the shared object whose member it is") {
  struct Service : SharedObject {
    Task<std::string> Answer() {
      co_await NextFrame();
      co_return Name;
    }
    std::string Name = "still here";
  };
  auto service = MakeShared<Service>();
  const Weak weak = service;
  const Task<std::string> answer = service->Answer();
  // From here on only the running task holds the service. Once it has finished, the weak handle
  // must be empty.
  service = nullptr;
  Step();
  CHECK(answer.GetResult() == "still here");
  CHECK(!weak);
}

TEST("Those who wait go on inside the call that completes a task") {
  TaskSource<int> source;
  Task<int> waiting = Twice(Twice(source.GetTask()));
  CHECK(!waiting.IsDone());
  source.SetResult(3);
  // The 3 passes through both waiting tasks within SetResult, 3 to 6 to 12, without a Step in
  // between.
  CHECK(waiting.GetResult() == 12);
  CHECK(Twice(source.GetTask()).GetResult() == 6);
  CHECK(!source.TrySetCancelled());
  CHECK_THROWS_AS(source.SetResult(4), InvalidOperationError);
}

TEST("A failure is logged once if nobody awaits it, and not if somebody does") {
  FailNextFrame();
  Step();
  ExpectError("InvalidOperationError: broken toy");

  Task<> all = All(FailNextFrame(), Delay(0.1f));
  Step(2);
  // One part has failed after a frame, but All waits for the delay as well before it passes the
  // failure on.
  CHECK(!all.IsDone());
  Wait(0.1);
  CHECK_THROWS_WITH(all.GetResult(), "broken toy");
}

TEST("A task outlives its object, unless it stops with it") {
  Ref<Counter> first = new Counter;
  Ref<Counter> second = new Counter;
  Task<int> runsOn = first->Count(3);
  Task<int> stops = StopWith(second, second->Count(3));
  // Nothing will ever complete this wait, so the cancellation has to come from the object's end
  // and not from the task's next turn.
  Task<int> stopsThoughNeverWoken = StopWith(second, Twice(TaskSource<int>().GetTask()));
  first->Retire();
  second->Retire();

  Step(3);
  CHECK(runsOn.GetResult() == -3);
  CHECK(stops.IsCancelled());
  CHECK(stopsThoughNeverWoken.IsCancelled());
}

TEST("A condition is no longer asked once the task that waited for it has stopped with its object") {
  Ref<Counter> counter = new Counter;
  Task<> stops = StopWith(counter, counter->AwaitFrames(3));
  Task<> shared = WaitUntil([] { return Clock::GetFrameCount() == 3; });
  // This stops one of two tasks that wait for the same condition; the other one must still get its
  // answer in frame 3.
  StopWith(counter, [](Task<> task) -> Task<> { co_await task; }(shared));
  Task<> other = All(shared);
  counter->Retire();

  Step(3);
  CHECK(stops.IsCancelled());
  CHECK(other.IsSucceeded());
}

TEST("A token and the end of the program cancel a wait, which is no failure") {
  TaskSource<int> never;
  std::stop_source stop;
  Task<int> byToken = Twice(WithCancellation(never.GetTask(), stop.get_token()));
  Task<int> byClosing = Twice(never.GetTask());

  stop.request_stop();
  CHECK((byToken.IsCancelled() && !byClosing.IsDone()));
  Frame::Reset();
  CHECK(byClosing.IsCancelled());
}

TEST("On the virtual clock jobs are delivered in the next frame, in the order of their start") {
  std::string order;
  OnPool([&] {
    std::this_thread::sleep_for(std::chrono::milliseconds(30));
    Send([&] { order += IsMainThread() ? "sent " : "astray "; });
  }).WhenDone([&] { order += "slow "; });
  OnPool([] {}).WhenDone([&] { order += "quick"; });
  Task<int> failing = OnPool([]() -> int { throw ArgumentError(); });
  Background::Hold();
  Task<int> held = OnPool([] { return 7; });

  Step();
  // The slow job ends after the quick one but was started first, so its handler runs first. What
  // it sent from its thread arrives before that, on the main thread.
  CHECK(order == "sent slow quick");
  CHECK_THROWS_AS(failing.GetResult(), ArgumentError);
  CHECK(!held.IsDone());
  Background::Release();
  Step();
  CHECK(held.GetResult() == 7);
}

TEST("Real time and UTC go on through a sleep, game time doesn't") {
  DateTime start = Clock::GetUtcNow();
  Clock::SetTimeScale(0.5f);
  for (float noScale : {NAN, INFINITY}) CHECK_THROWS_AS(Clock::SetTimeScale(noScale), ArgumentError);
  Step(60);
  Clock::Sleep(3600);
  Step(60);
  CHECK(Clock::GetTime() == doctest::Approx(1));
  CHECK(Clock::GetRealTime() == doctest::Approx(3602));
  // Two stretches of 60 frames and the sleep make 3602 seconds, at ten million ticks each. Game
  // time has only the two seconds of frames, at half speed.
  CHECK(Clock::GetUtcNow().GetTicks() - start.GetTicks() == 36'020'000'000);
}

}  // namespace TaskTest
