#pragma once

#include <exception>
#include <functional>

namespace Corvane::Enterprise {

/// Hands the exceptions and failed assertions of the engine's log to the phone's crash reporter. Each is fatal unless
/// it came through DispatchException, and after the first fatal one nothing more is handed over. All but Init may be
/// called on any thread.
class ExceptionHandler {
 public:
  static void Init();

  /// Runs the action on the main thread, in order with the reports.
  static void Forward(std::function<void()> loggingAction);
  static void DispatchException(std::exception_ptr error);
  static void DispatchFatalException(std::exception_ptr error);

  static void Reset();
};

}  // namespace Corvane::Enterprise
