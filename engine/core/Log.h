#pragma once

#include <exception>
#include <functional>
#include <memory>
#include <string_view>

#include "engine/core/Enum.h"

namespace Engine {

ENUM(LogType, Error, Assert, Warning, Log, Exception);

/// The engine's log: printed to the error stream and told to every LogListener. Any thread may write.
class Log {
 public:
  static void Info(std::string_view text) { Write(LogType::Log, text); }
  static void Warning(std::string_view text) { Write(LogType::Warning, text); }
  static void Error(std::string_view text) { Write(LogType::Error, text); }
  /// Written as "Kind: message", with the stack trace of the place that made the error.
  static void Exception(std::exception_ptr error);
  static void Write(LogType type, std::string_view text, std::string_view stackTrace = {});

  static void SetIsPrinting(bool isPrinting);
};

/// Hears the log for as long as it lives, on the thread that writes.
class LogListener {
 public:
  using Handler = std::function<void(std::string_view text, std::string_view stackTrace, LogType type)>;

  explicit LogListener(Handler handler);
  ~LogListener();
  LogListener(const LogListener&) = delete;
  LogListener& operator=(const LogListener&) = delete;

 private:
  std::shared_ptr<Handler> _handler;
};

/// A door between the engine and game code: `Barrier([&] { ... })` runs the call, and an error that ends it is
/// written to the log and goes no further. False when that happened.
inline constexpr auto Barrier = [](auto&& call) {
  try {
    call();
    return true;
  } catch (...) {
    Log::Exception(std::current_exception());
    return false;
  }
};

}  // namespace Engine
