#include "game/platform/errors/ExceptionHandler.h"

#include <atomic>
#include <optional>
#include <utility>

#include "engine/core/Frame.h"
#include "game/log/CvLog.h"
#include "game/platform/errors/ConcurrentActionQueue.h"
#include "game/platform/plugins/ExceptionHandlingPlugin.h"

namespace Corvane::Enterprise {
namespace {

Shared<ConcurrentActionQueue> actionQueue;
std::atomic<bool> dispatchExceptions = false;
bool dispatchedFatalException = false;  // main thread only

// The log has no place for it, so the fatality travels beside the message on the writing thread.
thread_local std::optional<bool> fatalLog;

void WriteMarkedException(const char* message, std::exception_ptr error, bool isFatal) {
  fatalLog = isFatal;
  Log::Exception(std::make_exception_ptr(AggregateError(message, std::move(error))));
  fatalLog.reset();
}

void HandToCrashReporter(const std::string& logString, const std::string& stackTrace, bool isFatal) {
  if (dispatchedFatalException) return;
  if (!isFatal) return ExceptionHandlingPlugin::DispatchException(logString, stackTrace);

  dispatchedFatalException = true;
  ExceptionHandlingPlugin::DispatchFatalException(logString, stackTrace);
}

void LogMessageReceivedThreaded(std::string_view logString, std::string_view stackTrace, LogType type) {
  if (type != LogType::Exception && type != LogType::Assert) return;

  bool isFatal = std::exchange(fatalLog, std::nullopt).value_or(true);
  bool isDispatching = true;
  if (!dispatchExceptions.compare_exchange_strong(isDispatching, !isFatal)) return;

  actionQueue->Enqueue([logString = std::string(logString), stackTrace = std::string(stackTrace), isFatal] {
    HandToCrashReporter(logString, stackTrace, isFatal);
  });
}

}  // namespace

void ExceptionHandler::Init() {
  if (actionQueue) return;
  actionQueue = MakeShared<ConcurrentActionQueue>();
  dispatchExceptions = true;
  dispatchedFatalException = false;
  // A failed task that nobody awaited needs no hook of its own: the engine logs it unmarked, so it is fatal.
  CvLog::OnLogMessageReceivedThreaded.Add(&LogMessageReceivedThreaded);
}

void ExceptionHandler::Forward(std::function<void()> loggingAction) { actionQueue->Enqueue(std::move(loggingAction)); }

void ExceptionHandler::DispatchException(std::exception_ptr error) {
  WriteMarkedException("Dispatch exception", std::move(error), false);
}

void ExceptionHandler::DispatchFatalException(std::exception_ptr error) {
  WriteMarkedException("Dispatch fatal exception", std::move(error), true);
}

void ExceptionHandler::Reset() {
  dispatchExceptions = false;
  actionQueue = nullptr;
}

// After CvLog has let go of its subscribers, which forward through the queue.
ON_RESET(Engine, &ExceptionHandler::Reset)

}  // namespace Corvane::Enterprise
