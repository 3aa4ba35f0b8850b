#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "engine/core/Object.h"
#include "engine/core/SharedObject.h"

// What is behind Task: nothing here is called by game code.

namespace Engine {

enum class TaskStatus { Running, Succeeded, Failed, Cancelled };

/// The outcome of a task, and who waits for it.
class TaskState {
 public:
  /// Writes a failure that nobody has seen to the log.
  virtual ~TaskState();

  TaskStatus GetStatus() const { return _status; }
  bool IsDone() const { return _status != TaskStatus::Running; }
  std::exception_ptr TakeError();
  /// Unless the task has succeeded.
  void ThrowIfUnsuccessful();

  /// Without an error it succeeds; OperationCancelled cancels it. Those who wait go on inside this call.
  void Finish(std::exception_ptr error);
  /// At once when it is done.
  void WhenDone(std::function<void()> continuation);

  void StopWith(ObjectId object) { _stopsWith = object; }
  bool MustStop() const { return _stopsWith && !_stopsWith->IsAlive(); }

  /// For a task that reads what belongs to its waiter: it stops when the only one that waits for it is called off.
  void StopWithWaiter() { _stopsWithWaiter = true; }
  void LoseWaiter();

 private:
  TaskStatus _status = TaskStatus::Running;
  std::exception_ptr _error;
  bool _errorWasSeen = false;
  bool _stopsWithWaiter = false;
  std::optional<ObjectId> _stopsWith;
  std::vector<std::function<void()>> _continuations;
};

template <class T>
struct TaskResult : TaskState {
  std::optional<T> Value;
};

template <>
struct TaskResult<void> : TaskState {};

/// One coroutine's wait for one task.
class TaskWait {
 public:
  explicit TaskWait(std::shared_ptr<TaskState> awaited) : _awaited(std::move(awaited)) {}

  bool await_ready() const { return _awaited->IsDone(); }
  template <class Promise>
  void await_suspend(std::coroutine_handle<Promise> coroutine) {
    Suspend(coroutine, *coroutine.promise().State);
  }

 protected:
  /// The awaited task, which has succeeded; else throws.
  TaskState& Resume();

 private:
  friend class TaskScheduler;

  void Suspend(std::coroutine_handle<> coroutine, TaskState& waiter);

  std::shared_ptr<TaskState> _awaited;
  std::coroutine_handle<> _coroutine;
  TaskState* _waiter = nullptr;
  bool _wasCalledOff = false;
};

/// The part of a coroutine's promise that doesn't depend on its result.
class TaskPromiseBase {
 public:
  /// Ends the coroutine's locals first, so that those who wait find it wholly over.
  struct Ending : std::suspend_always {
    template <class Promise>
    void await_suspend(std::coroutine_handle<Promise> coroutine) noexcept {
      std::shared_ptr<TaskState> state = coroutine.promise().State;
      std::exception_ptr error = coroutine.promise()._error;
      coroutine.destroy();
      state->Finish(error);
    }
  };

  std::suspend_never initial_suspend() noexcept { return {}; }
  Ending final_suspend() noexcept { return {}; }
  void unhandled_exception() { _error = std::current_exception(); }

  std::shared_ptr<TaskState> State;

 protected:
  /// Keeps the memory of the object whose member function the coroutine is.
  template <class Owner>
  void HoldFirst(Owner& owner, auto&...) {
    if constexpr (std::is_convertible_v<Owner*, const Object*>) {
      _pin.emplace(owner);
    } else if constexpr (std::is_convertible_v<Owner*, const SharedObject*>) {
      _owner = owner.GetLife().lock();
    }
  }
  void HoldFirst() {}

 private:
  std::exception_ptr _error;
  std::optional<ObjectPin> _pin;
  std::shared_ptr<const void> _owner;
};

template <class T>
struct TaskReturn : TaskPromiseBase {
  void return_value(T value) { static_cast<TaskResult<T>&>(*State).Value = std::move(value); }
};

template <>
struct TaskReturn<void> : TaskPromiseBase {
  void return_void() {}
};

/// Knows every waiting coroutine.
class TaskScheduler {
 public:
  static void BeginFrame();
  static void ResumeForFrame();
  static void ResumeAtEndOfFrame();
  /// Every wait ends with OperationCancelled.
  static void CancelAll();

 private:
  friend class TaskWait;

  static void Wake(uint64_t number, bool calledOff);
};

}  // namespace Engine
