#include "tests/support/TestPhone.h"

namespace Testing {

std::string TakeTold(std::string_view holding) {
  std::string lines;
  for (const std::string& line : Native::Told::TakeUnread()) {
    if (line.find(holding) != line.npos) lines += (lines.empty() ? "" : "\n") + line;
  }
  return lines;
}

}  // namespace Testing
