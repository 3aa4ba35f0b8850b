/*
 * Keeps a mutex-guarded list of handlers and calls them with each raised message. The pointer that
 * Add returns is the handler's identity.
 */
#include "game/log/LogMessageEvent.h"

namespace Corvane::CvLogs {

LogMessageEvent::Token LogMessageEvent::Add(Handler handler) {
  std::lock_guard lock(_mutex);
  return _handlers.emplace_back(std::make_shared<const Handler>(std::move(handler)));
}

void LogMessageEvent::Remove(const Token& token) {
  std::lock_guard lock(_mutex);
  std::erase(_handlers, token);
}

void LogMessageEvent::Clear() {
  std::lock_guard lock(_mutex);
  _handlers.clear();
}

void LogMessageEvent::Raise(std::string_view logString, std::string_view stackTrace, Engine::LogType type) {
  std::unique_lock lock(_mutex);
  const std::vector<Token> snapshot = _handlers;
  // Unlocked before the calls, so a handler may add or remove handlers without deadlock. The
  // copied tokens keep a handler alive, so it may still run just after its removal.
  lock.unlock();

  for (const Token& handler : snapshot) (*handler)(logString, stackTrace, type);
}

}  // namespace Corvane::CvLogs
