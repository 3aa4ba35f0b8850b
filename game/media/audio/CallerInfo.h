#pragma once

#include <string>

#include "engine/core/Format.h"

namespace Corvane::World {

/// A place in the code.
struct CallerInfo {
  /// As a default argument it is the place of the call.
  static CallerInfo Here(const char* memberName = __builtin_FUNCTION(), const char* filePath = __builtin_FILE(),
                         int lineNumber = __builtin_LINE()) {
    return {memberName, filePath, lineNumber};
  }

  std::string ToString() const { return Engine::Format("{0}:{1} - {2}", FilePath, LineNumber, MemberName); }

  const char* MemberName = "";
  const char* FilePath = "";
  int LineNumber = 0;
};

}  // namespace Corvane::World
