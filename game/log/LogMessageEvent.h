#pragma once

#include <memory>
#include <mutex>
#include <vector>

#include "engine/core/Log.h"

namespace Corvane::CvLogs {

/// An event of log messages that any thread may raise while another adds or removes a handler. A raise sees the
/// handlers as they were before the change or after it.
class LogMessageEvent {
 public:
  using Handler = Engine::LogListener::Handler;
  using Token = std::shared_ptr<const Handler>;

  /// The handler stays until its token is handed to Remove.
  Token Add(Handler handler);
  void Remove(const Token& token);
  void Clear();

  void Raise(std::string_view logString, std::string_view stackTrace, Engine::LogType type);

 private:
  std::mutex _mutex;
  std::vector<Token> _handlers;
};

}  // namespace Corvane::CvLogs
