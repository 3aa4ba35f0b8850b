#pragma once

#include <array>
#include <concepts>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Shared.h"
#include "game/log/IReportSubscriber.h"
#include "game/log/LogMessageEvent.h"

namespace Corvane::CvLogs {

/// The one way to the crash reporter, from any thread: `CvLog::Report.LeaveBreadcrumb("...")`. It keeps and filters
/// nothing; what is reported while nobody has subscribed is lost.
class CvLog {
 public:
  MEMBER_ENUM(LogLevel, INFO, WARN, ERROR);

  struct EngineLogAdditionalArgs {
    bool Log = false;
  };

  class Publisher {
   public:
    /// During the start, before other threads report.
    void Subscribe(Shared<IReportSubscriber> subscriber);
    /// In the order of subscription. An error of a subscriber goes to the caller, and the rest are not called.
    void Publish(const std::function<void(IReportSubscriber&)>& action) const;

   private:
    std::vector<Shared<IReportSubscriber>> _subscribers;
  };

  class Reporter {
   public:
    CvLog::Publisher Publisher;

    void LeaveBreadcrumb(const Text& message) const;
    void LeaveBreadcrumb(const Text& message, BreadcrumbType type, const BreadcrumbMetadata& metadata) const;
    /// Throws ArgumentNullError for an absent value.
    void AddMetadata(const Text& section, const Text& key, const Text& value) const;

    /// Play goes on. Takes `std::current_exception()`, or an error that was never thrown.
    void NotifyException(std::exception_ptr error) const;
    void NotifyException(const std::derived_from<std::exception> auto& error) const {
      NotifyException(std::make_exception_ptr(error));
    }
    /// Notifies, then throws it.
    [[noreturn]] void Throw(const std::derived_from<std::exception> auto& error) const {
      NotifyException(error);
      throw error;
    }
    void NotifyFatalException(std::exception_ptr error) const;
    void NotifyFatalException(const std::derived_from<std::exception> auto& error) const {
      NotifyFatalException(std::make_exception_ptr(error));
    }
  };

  // For code that writes log lines of its own. Reports and the engine's messages are never filtered by them.
  static constexpr std::array LogLevelNames = {"INFO", "WARN", "ERROR"};
  static inline bool EnabledInfo = true;
  static inline bool EnabledWarn = true;
  static inline bool EnabledError = true;

  static Reporter Report;
  /// Every message of the engine's log, on the thread that wrote it.
  static LogMessageEvent OnLogMessageReceivedThreaded;
  /// -1 before Init.
  static int MainThreadId;
  /// Lasts until this thread's next message in the engine's log.
  static thread_local std::optional<EngineLogAdditionalArgs> EngineLogAdditionalArgsThreaded;

  /// Begins to listen to the engine's log, and takes the calling thread for the main one. Later calls do nothing.
  static void Init();
  static void SetMainThread();
  /// A small number of its own for each thread.
  static int GetCurrentThreadId();
  /// The calling thread's own room for putting a line together.
  static std::string& GetThreadLocalStringBuilder();
  static void LogMessageReceivedThreaded(std::string_view logString, std::string_view stackTrace, LogType type);

  static void Reset();
};

}  // namespace Corvane::CvLogs

namespace Corvane {

using CvLogs::BreadcrumbType;
using CvLogs::CvLog;

}  // namespace Corvane
