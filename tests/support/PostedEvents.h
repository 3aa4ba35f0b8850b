#pragma once

#include <string>
#include <utility>

#include "game/platform/events/BqEvent.h"

namespace Testing {

/// Hears the analytics events that are posted while it lives, with or without a transport.
class PostedEvents {
 public:
  /// The lines since the last look, with line breaks between them.
  std::string Take() { return std::exchange(_lines, ""); }

 private:
  std::string _lines;
  Engine::Connection _added = Corvane::Enterprise::BigQueryEventBuilder::OnAddEvent.Add(
      [this](const std::string& line) { _lines += _lines.empty() ? line : "\n" + line; });
};

/// Posts the event. Empty when it is dropped.
inline std::string LineOf(const Corvane::Enterprise::IBqEvent& event) {
  PostedEvents posted;
  event.Post();
  return posted.Take();
}

}  // namespace Testing
