#pragma once

#include <span>
#include <stop_token>
#include <string_view>

#include "engine/core/Event.h"
#include "engine/core/List.h"
#include "engine/core/Ref.h"
#include "engine/core/TaskState.h"

namespace Engine {

/// Work that ends later, on the main thread: what a coroutine returns, and all that it can `co_await`. A coroutine
/// starts at once and runs on whether or not its Task is kept; a copy is the same task. It succeeds, fails, or is
/// cancelled (by OperationCancelled). A failure that nobody awaits is written to the log.
///
/// What could outlive its memory doesn't compile. A coroutine takes its parameters by value, and is a free function,
/// a lambda without captures, or a member of an Object or a SharedObject, whose memory it keeps. Only a task that has
/// a name is awaited: `Task<> loading = Load(name); co_await loading;`.
template <class T = void>
class Task {
 public:
  struct Wait : TaskWait {
    using TaskWait::TaskWait;
    T await_resume() { return ValueOf(Resume()); }
  };

  /// None, which can't be awaited.
  Task() = default;
  explicit Task(std::shared_ptr<TaskResult<T>> state) : _state(std::move(state)) {}

  explicit operator bool() const { return _state != nullptr; }
  bool operator==(const Task&) const = default;

  bool IsDone() const { return GetState()->IsDone(); }
  bool IsSucceeded() const { return GetState()->GetStatus() == TaskStatus::Succeeded; }
  bool IsFailed() const { return GetState()->GetStatus() == TaskStatus::Failed; }
  bool IsCancelled() const { return GetState()->GetStatus() == TaskStatus::Cancelled; }

  /// Throws what ended the task, or InvalidOperationError while it runs.
  T GetResult() const {
    GetState()->ThrowIfUnsuccessful();
    return ValueOf(*_state);
  }
  /// What ended the task, or none. Counts as having seen it.
  std::exception_ptr GetError() const { return GetState()->TakeError(); }

  /// Calls back behind a barrier when the task is done, in whatever way; at once when it is.
  void WhenDone(std::function<void()> continuation) const { GetState()->WhenDone(std::move(continuation)); }

  Wait operator co_await() const& { return Wait(GetState()); }
  /// Name the task first: the compiler frees the temporaries of an awaited expression twice.
  Wait operator co_await() const&& = delete;

  const std::shared_ptr<TaskResult<T>>& GetState() const {
    if (!_state) ThrowNullReference();
    return _state;
  }

 private:
  static T ValueOf([[maybe_unused]] TaskState& state) {
    if constexpr (!std::is_void_v<T>) return *static_cast<TaskResult<T>&>(state).Value;
  }

  std::shared_ptr<TaskResult<T>> _state;
};

/// A wait for a time, which may be awaited in place.
struct Moment : Task<> {
  explicit Moment(Task<> task) : Task(std::move(task)) {}
  Wait operator co_await() const { return Wait(GetState()); }
};

template <class T>
constexpr bool IsBorrowed = std::is_reference_v<T> || std::is_pointer_v<T> || std::is_same_v<T, std::string_view>;
template <class T, size_t Size>
constexpr bool IsBorrowed<std::span<T, Size>> = true;

/// Whether a coroutine's parameters last as long as it does. That of a member function or a lambda begin with a
/// reference to its object.
template <class First = int, class... Others>
constexpr bool OutlastWaits = (!IsBorrowed<First> || (std::is_lvalue_reference_v<First> &&
                                                      (KnownOwner<std::remove_reference_t<First>> ||
                                                       std::is_empty_v<std::remove_reference_t<First>>))) &&
                              (!IsBorrowed<Others> && ...);

/// A task that is completed by hand, once; a copy is the same source. The Try forms answer false the second time,
/// the others throw InvalidOperationError.
template <class T = void>
class TaskSource {
 public:
  Task<T> GetTask() const { return Task<T>(_state); }

  /// With the value, unless T is void.
  template <class... Result>
  bool TrySetResult(Result&&... value) const {
    if (_state->IsDone()) return false;
    if constexpr (!std::is_void_v<T>) _state->Value.emplace(std::forward<Result>(value)...);
    return TryFinish(nullptr);
  }
  bool TrySetError(std::exception_ptr error) const { return TryFinish(std::move(error)); }
  template <std::derived_from<std::exception> E>
  bool TrySetError(const E& error) const {
    return TryFinish(std::make_exception_ptr(error));
  }
  bool TrySetCancelled() const { return !_state->IsDone() && TrySetError(OperationCancelled()); }

  template <class... Result>
  void SetResult(Result&&... value) const {
    Require(TrySetResult(std::forward<Result>(value)...));
  }
  void SetError(const auto& error) const { Require(TrySetError(error)); }
  void SetCancelled() const { Require(TrySetCancelled()); }

  /// Ends as a task that is done has ended.
  bool TrySetFrom(const Task<T>& done) const {
    if (!done.IsSucceeded()) return !_state->IsDone() && TrySetError(done.GetError());
    if constexpr (std::is_void_v<T>) {
      return TrySetResult();
    } else {
      return TrySetResult(done.GetResult());
    }
  }

 private:
  bool TryFinish(std::exception_ptr error) const {
    if (_state->IsDone()) return false;
    std::shared_ptr<TaskState> state = _state;  // a waiter may destroy this source
    state->Finish(std::move(error));
    return true;
  }
  static void Require(bool wasFirst) {
    if (!wasFirst) throw InvalidOperationError("The task has already been completed.");
  }

  std::shared_ptr<TaskResult<T>> _state = std::make_shared<TaskResult<T>>();
};

Task<> CompletedTask();

template <class T>
Task<T> CompletedTask(T value) {
  co_return value;
}

void ThrowIfCancelled(const std::stop_token& token);

/// Ends after Update of the next frame.
Moment NextFrame();
/// Ends after this frame has been drawn.
Moment EndOfFrame();
// These three look at their token once a frame.
/// Ends after so many seconds of game time.
Moment Delay(float seconds, std::stop_token token = {});
Moment DelayRealTime(double seconds, std::stop_token token = {});
/// Asks at once, then every frame; no more when StopWith has ended the only coroutine that waits for it.
Task<> WaitUntil(std::function<bool()> condition, std::stop_token token = {});

/// Ends when all have ended; then with the first failure, if there is one, else cancelled if one was.
Task<> AllOf(std::vector<std::shared_ptr<TaskState>> tasks);

template <class... T>
Task<> All(const Task<T>&... tasks) {
  return AllOf({tasks.GetState()...});
}

template <class T>
Task<> All(const List<Task<T>>& tasks) {
  std::vector<std::shared_ptr<TaskState>> states;
  for (const Task<T>& task : tasks) states.push_back(task.GetState());
  return AllOf(std::move(states));
}

/// Ends as the task does, or cancelled inside the call that asks the token to stop. The task itself runs on.
template <class T>
Task<T> WithCancellation(Task<T> task, std::stop_token token) {
  TaskSource<T> source;
  auto cancel =
      std::make_shared<std::stop_callback<std::function<void()>>>(token, [source] { source.TrySetCancelled(); });
  task.WhenDone([source, cancel, weak = std::weak_ptr(task.GetState())] { source.TrySetFrom(Task<T>(weak.lock())); });
  return source.GetTask();
}

/// Once the object is gone, the coroutine doesn't come back from its wait: it is cancelled there.
template <class T>
Task<T> StopWith(Ref<const Object> object, Task<T> task) {
  task.GetState()->StopWith(object.GetId());
  return task;
}

}  // namespace Engine

template <class T, class... Parameters>
struct std::coroutine_traits<Engine::Task<T>, Parameters...> {
  struct promise_type : Engine::TaskReturn<T> {
    // Asked here, because a lambda's type is not yet complete where the promise's is looked up.
    promise_type(auto&... parameters) {
      static_assert(Engine::OutlastWaits<Parameters...>,
                    "A coroutine takes its parameters by value, and is a free function, a lambda without captures, or "
                    "a member of an Object or a SharedObject.");
      this->HoldFirst(parameters...);
    }

    Engine::Task<T> get_return_object() {
      auto state = std::make_shared<Engine::TaskResult<T>>();
      this->State = state;
      return Engine::Task<T>(std::move(state));
    }
  };
};
