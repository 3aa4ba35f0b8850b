#pragma once

#include <string>

namespace Engine {

/// The system's clipboard. Headless, the program has one to itself.
class Clipboard {
 public:
  static std::string GetText();
  static void SetText(const std::string& text);
};

}  // namespace Engine
