/*
 * Fans reports out to subscribers, and relays the engine's log messages to listeners. A report
 * goes from Reporter through Publisher to the subscribers, on the reporting thread and without a
 * lock. Engine messages take another path: Init installs a hook, the hook calls
 * LogMessageReceivedThreaded, and that raises the event.
 */
#include "game/log/CvLog.h"

#include <atomic>

#include "engine/core/Frame.h"

namespace Corvane::CvLogs {

CvLog::Reporter CvLog::Report;
LogMessageEvent CvLog::OnLogMessageReceivedThreaded;
int CvLog::MainThreadId = -1;
thread_local std::optional<CvLog::EngineLogAdditionalArgs> CvLog::EngineLogAdditionalArgsThreaded;

namespace {

std::optional<LogListener> engineLogHook;  // after the event, so that it ends first

}  // namespace

void CvLog::Publisher::Subscribe(Shared<IReportSubscriber> subscriber) {
  _subscribers.push_back(std::move(subscriber));
}

void CvLog::Publisher::Publish(const std::function<void(IReportSubscriber&)>& action) const {
  // Indexing with a fresh size() at each turn keeps the loop valid if a subscriber adds another
  // during its call; the newcomer is then called in the same pass.
  for (size_t i = 0; i < _subscribers.size(); ++i) action(*_subscribers[i]);
}

void CvLog::Reporter::LeaveBreadcrumb(const Text& message) const {
  Publisher.Publish([&](IReportSubscriber& subscriber) { subscriber.LeaveBreadcrumb(message); });
}

void CvLog::Reporter::LeaveBreadcrumb(const Text& message, BreadcrumbType type,
                                      const BreadcrumbMetadata& metadata) const {
  Publisher.Publish([&](IReportSubscriber& subscriber) { subscriber.LeaveBreadcrumb(message, type, metadata); });
}

void CvLog::Reporter::AddMetadata(const Text& section, const Text& key, const Text& value) const {
  // Checked first, so that no subscriber is called with an absent value.
  if (!value) ThrowArgumentNull("value");
  Publisher.Publish([&](IReportSubscriber& subscriber) { subscriber.AddMetadata(section, key, value); });
}

void CvLog::Reporter::NotifyException(std::exception_ptr error) const {
  Publisher.Publish([&](IReportSubscriber& subscriber) { subscriber.NotifyException(error); });
}

void CvLog::Reporter::NotifyFatalException(std::exception_ptr error) const {
  Publisher.Publish([&](IReportSubscriber& subscriber) { subscriber.NotifyFatalException(error); });
}

void CvLog::Init() {
  // The hook doubles as the mark that Init has run. Reset empties it, after which Init works
  // again.
  if (engineLogHook) return;
  engineLogHook.emplace(&LogMessageReceivedThreaded);
  SetMainThread();
}

void CvLog::SetMainThread() { MainThreadId = GetCurrentThreadId(); }

int CvLog::GetCurrentThreadId() {
  static std::atomic<int> lastId = 0;
  // Dealt out at a thread's first call: the first thread to ask gets 1, the next 2. These are not
  // the system's thread ids.
  thread_local int id = ++lastId;
  return id;
}

std::string& CvLog::GetThreadLocalStringBuilder() {
  thread_local std::string builder;
  // The string still holds what this thread last left in it; a caller that needs it empty clears
  // it.
  builder.reserve(512);
  return builder;
}

void CvLog::LogMessageReceivedThreaded(std::string_view logString, std::string_view stackTrace, LogType type) {
  EngineLogAdditionalArgsThreaded.reset();
  OnLogMessageReceivedThreaded.Raise(logString, stackTrace, type);
}

void CvLog::Reset() {
  EnabledInfo = EnabledWarn = EnabledError = true;
  engineLogHook.reset();
  OnLogMessageReceivedThreaded.Clear();
  Report = {};
  MainThreadId = -1;
}

ON_RESET(Game, &CvLog::Reset)

}  // namespace Corvane::CvLogs
