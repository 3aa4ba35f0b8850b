/*
 * Formats each message once, offers it to the log file, prints it if needed and then passes it to
 * the registered handlers on the writing thread. Errors arrive as one text with their chain of
 * causes. Handlers register and leave through LogListener, which shares a mutex-guarded list with
 * the writer.
 */
#include "engine/core/Log.h"

#include <fmt/core.h>

#include <atomic>
#include <mutex>
#include <vector>

#include "engine/core/LogFile.h"

namespace Engine {
namespace {

struct LogHandlers {
  std::mutex Mutex;
  std::vector<std::shared_ptr<LogListener::Handler>> All;

  // Never destroyed: the log is written to while the program's statics end.
  static LogHandlers& Get() {
    static auto* handlers = new LogHandlers;
    return *handlers;
  }

  // The copy lets handlers run without the lock, so one may create or end a LogListener without
  // deadlock, and its shared pointers keep each handler alive during its call.
  auto Snapshot() {
    std::lock_guard lock(Mutex);
    return All;
  }
};

std::atomic<bool> logIsPrinting = true;

}  // namespace

void Log::Exception(std::exception_ptr error) {
  const ErrorDescription description = Describe(error);
  std::string text = description.Kind + ": " + description.Message;
  for (std::exception_ptr next = description.Cause; next;) {
    const ErrorDescription cause = Describe(next);
    text += " ---> " + cause.Kind + ": " + cause.Message;
    next = cause.Cause;
  }
  Write(LogType::Exception, text, description.StackTrace);
}

void Log::Write(LogType type, std::string_view text, std::string_view stackTrace) {
  const std::string message = fmt::format("[{}] {}\n{}", ToString(type), text, stackTrace);
  const bool isKept = LogFile::Write(message);
  // Plain messages are printed only if the file didn't take them; warnings and errors are printed
  // even when it did.
  if (logIsPrinting && (!isKept || type != LogType::Log)) std::fputs(message.c_str(), stderr);

  // What a handler writes itself is only printed, or it would hear itself for ever.
  thread_local bool isInHandler = false;
  if (isInHandler) return;
  isInHandler = true;
  for (const auto& handler : LogHandlers::Get().Snapshot()) Barrier([&] { (*handler)(text, stackTrace, type); });
  isInHandler = false;
}

void Log::SetIsPrinting(bool isPrinting) { logIsPrinting = isPrinting; }

LogListener::LogListener(Handler handler) : _handler(std::make_shared<Handler>(std::move(handler))) {
  std::lock_guard lock(LogHandlers::Get().Mutex);
  LogHandlers::Get().All.push_back(_handler);
}

LogListener::~LogListener() {
  std::lock_guard lock(LogHandlers::Get().Mutex);
  std::erase(LogHandlers::Get().All, _handler);
}

}  // namespace Engine
