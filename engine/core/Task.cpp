/*
 * Parks waiting coroutines and wakes them again, on frames or when the task they await ends. A
 * wait enters waitingTasks under a rising number and leaves a continuation with the awaited task;
 * Finish runs that continuation, which takes the wait out by its number and resumes the coroutine.
 * The frame moments are shared sources, made on first request and completed by the frame steps.
 * BeginFrame has to come before ResumeForFrame, because it alone moves the NextFrame source to
 * where ResumeForFrame completes it.
 */
#include "engine/core/Task.h"

#include <map>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/core/Frame.h"
#include "engine/core/Log.h"

namespace Engine {
namespace {

struct WaitingTasks {
  std::map<uint64_t, TaskWait*> Waits;  // in the order in which they began
  uint64_t LastNumber = 0;
  std::optional<TaskSource<>> NextFrame;
  std::optional<TaskSource<>> ThisFrame;
  std::optional<TaskSource<>> EndOfFrame;
} waitingTasks;

Moment TaskOfMoment(std::optional<TaskSource<>>& moment) {
  if (!moment) moment.emplace();
  return Moment(moment->GetTask());
}

void ReachMoment(std::optional<TaskSource<>>& moment) {
  // The slot is emptied first, so a coroutine that asks for the same moment while it is being
  // resumed gets a new source and not the one just completed.
  if (auto source = std::exchange(moment, std::nullopt)) source->SetResult();
}

bool IsCancellation(std::exception_ptr error) {
  try {
    std::rethrow_exception(error);
  } catch (const OperationCancelled&) {
    return true;
  } catch (...) {
    return false;
  }
}

Task<> AskEveryFrame(std::function<bool()> condition, std::stop_token token) {
  while (true) {
    // The token comes before the condition, so that a condition is not asked again once its token
    // has been stopped.
    ThrowIfCancelled(token);
    if (condition()) co_return;
    co_await NextFrame();
  }
}

// Succeeds however the task ended, so awaiting it neither throws nor marks an error as seen.
Task<> Ended(std::shared_ptr<TaskState> task) {
  TaskSource<> source;
  task->WhenDone([source] { source.SetResult(); });
  return source.GetTask();
}

}  // namespace

TaskState::~TaskState() {
  if (_status == TaskStatus::Failed && !_errorWasSeen) Log::Exception(_error);
}

std::exception_ptr TaskState::TakeError() {
  if (_error) _errorWasSeen = true;
  return _error;
}

void TaskState::ThrowIfUnsuccessful() {
  if (!IsDone()) throw InvalidOperationError("The task is still running.");
  if (_error) std::rethrow_exception(TakeError());
}

void TaskState::Finish(std::exception_ptr error) {
  _status = !error ? TaskStatus::Succeeded : IsCancellation(error) ? TaskStatus::Cancelled : TaskStatus::Failed;
  _error = std::move(error);
  // Status and error are set and the list is emptied before the first call: a continuation added
  // meanwhile runs at once and leaves the list being walked alone.
  for (auto& continuation : std::exchange(_continuations, {})) Barrier(continuation);
}

void TaskState::WhenDone(std::function<void()> continuation) {
  if (IsDone()) {
    Barrier(continuation);
  } else {
    _continuations.push_back(std::move(continuation));
  }
}

void TaskState::LoseWaiter() {
  // A second continuation, from another coroutine or from WhenDone, keeps the task running.
  if (_stopsWithWaiter && _continuations.size() == 1) StopWith(ObjectId());
}

void TaskWait::Suspend(std::coroutine_handle<> coroutine, TaskState& waiter) {
  _coroutine = coroutine;
  _waiter = &waiter;
  const uint64_t number = ++waitingTasks.LastNumber;
  waitingTasks.Waits.emplace(number, this);
  // Captures the number and not the wait, which lives in the coroutine's frame and may be gone by
  // then. Wake ignores a number that it no longer finds.
  _awaited->WhenDone([number] { TaskScheduler::Wake(number, false); });
}

TaskState& TaskWait::Resume() {
  // A wait that was ready at once has no waiter set. Otherwise a waiter that must stop is
  // cancelled here even if the awaited task succeeded.
  if (_wasCalledOff || (_waiter && _waiter->MustStop())) throw OperationCancelled();
  _awaited->ThrowIfUnsuccessful();
  return *_awaited;
}

void TaskScheduler::Wake(uint64_t number, bool calledOff) {
  // Taking the entry out before resuming means that a wait is woken once at most. LoseWaiter comes
  // before the resume, which may destroy the wait.
  const auto entry = waitingTasks.Waits.extract(number);
  if (!entry) return;
  if (calledOff) entry.mapped()->_awaited->LoseWaiter();
  entry.mapped()->_wasCalledOff = calledOff;
  entry.mapped()->_coroutine.resume();
}

void TaskScheduler::BeginFrame() { waitingTasks.ThisFrame = std::exchange(waitingTasks.NextFrame, std::nullopt); }

void TaskScheduler::ResumeForFrame() {
  std::vector<uint64_t> orphans;
  // Numbers are gathered first because Wake changes the map, and a resumed coroutine may add or
  // end other waits.
  for (auto [number, wait] : waitingTasks.Waits) {
    if (wait->_waiter->MustStop()) orphans.push_back(number);
  }
  for (uint64_t number : orphans) Wake(number, true);

  ReachMoment(waitingTasks.ThisFrame);
}

void TaskScheduler::ResumeAtEndOfFrame() { ReachMoment(waitingTasks.EndOfFrame); }

void TaskScheduler::CancelAll() {
  // A coroutine may answer with another wait. One that does so for ever is left waiting.
  constexpr uint64_t mostFurtherWaits = 10'000;
  // With LastNumber at 50, waits up to number 10,050 are called off, oldest first, including those
  // begun during the loop.
  const uint64_t last = waitingTasks.LastNumber + mostFurtherWaits;
  while (!waitingTasks.Waits.empty() && waitingTasks.Waits.begin()->first <= last) {
    Wake(waitingTasks.Waits.begin()->first, true);
  }
  waitingTasks.NextFrame = waitingTasks.ThisFrame = waitingTasks.EndOfFrame = std::nullopt;
}

Task<> CompletedTask() { co_return; }

void ThrowIfCancelled(const std::stop_token& token) {
  if (token.stop_requested()) throw OperationCancelled();
}

Moment NextFrame() { return TaskOfMoment(waitingTasks.NextFrame); }

Moment EndOfFrame() { return TaskOfMoment(waitingTasks.EndOfFrame); }

Moment Delay(float seconds, std::stop_token token) {
  // The end is fixed at the call: a delay of 2 seconds asked for at 10 ends in the first frame
  // whose time is at least 12.
  return Moment(AskEveryFrame([end = Clock::GetTime() + seconds] { return Clock::GetTime() >= end; }, token));
}

Moment DelayRealTime(double seconds, std::stop_token token) {
  return Moment(AskEveryFrame([end = Clock::GetRealTime() + seconds] { return Clock::GetRealTime() >= end; }, token));
}

Task<> WaitUntil(std::function<bool()> condition, std::stop_token token) {
  Task<> task = AskEveryFrame(std::move(condition), std::move(token));
  task.GetState()->StopWithWaiter();
  return task;
}

Task<> AllOf(std::vector<std::shared_ptr<TaskState>> tasks) {
  // Waits for every task, even after one has failed. Of a cancelled task followed by a failed one,
  // the failure is thrown, since cancellations count only in the last loop.
  for (const auto& task : tasks) {
    const Task<> ended = Ended(task);
    co_await ended;
  }
  for (const auto& task : tasks) {
    if (task->GetStatus() == TaskStatus::Failed) task->ThrowIfUnsuccessful();
  }
  for (const auto& task : tasks) task->ThrowIfUnsuccessful();
}

FRAME_STEP(Tasks, &TaskScheduler::ResumeForFrame)
FRAME_STEP(EndOfFrame, &TaskScheduler::ResumeAtEndOfFrame)

}  // namespace Engine
