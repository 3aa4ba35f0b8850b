#pragma once

#include <functional>
#include <memory>
#include <type_traits>

#include "engine/core/Task.h"

namespace Engine {

/// Queues work for the beginning of the next frame, in order. From any thread.
void Post(std::function<void()> work);
/// Runs work on the main thread and waits for it; at once when already there. Its error comes back to the caller.
void Send(const std::function<void()>& work);
bool IsMainThread();

/// Something that goes on beside the frames, and whose end is told at the beginning of one.
class BackgroundWork {
 public:
  virtual ~BackgroundWork() = default;

  /// Asked on the main thread, at least once a frame; may drive the work on, but never waits.
  virtual bool IsFinished() = 0;
  /// Once, on the main thread, behind a barrier.
  virtual void Deliver() = 0;
  /// The program closes and nothing will be delivered: finish soon.
  virtual void Abandon() {}
};

/// Keeps the background work. On the virtual clock it takes no time: all that was started in earlier frames is
/// finished and delivered, in the order of its start, before a frame begins.
class Background {
 public:
  static void Track(std::shared_ptr<BackgroundWork> work);
  /// Runs `job` on one of the pool's two threads, then `deliver` on the main thread with its error, if any.
  static std::shared_ptr<BackgroundWork> Run(std::function<void()> job,
                                             std::function<void(std::exception_ptr)> deliver);
  /// Waits for the work and delivers it now, unless that has happened.
  static void FinishNow(std::shared_ptr<BackgroundWork> work);

  /// For tests: work that is started from now on is held back, and not delivered before Release.
  static void Hold();
  static void Release();

  static void DeliverFinished();
  /// Waits for what runs, and delivers nothing.
  static void Reset();
};

/// Runs a function on the pool. It must not touch objects or references to them.
template <class Function, class T = std::invoke_result_t<Function>>
Task<T> OnPool(Function function) {
  TaskSource<T> source;
  auto result = std::make_shared<TaskResult<T>>();
  auto job = [result, function = std::move(function)]() mutable {
    if constexpr (std::is_void_v<T>) {
      function();
    } else {
      result->Value.emplace(function());
    }
  };
  Background::Run(std::move(job), [source, result](std::exception_ptr error) {
    if (error) return source.SetError(error);
    if constexpr (std::is_void_v<T>) {
      source.SetResult();
    } else {
      source.SetResult(std::move(*result->Value));
    }
  });
  return source.GetTask();
}

}  // namespace Engine
