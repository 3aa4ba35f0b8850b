#pragma once

#include <string>
#include <utility>

#include "game/platform/events/BigQueryEventBuilder.h"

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

}  // namespace Testing
