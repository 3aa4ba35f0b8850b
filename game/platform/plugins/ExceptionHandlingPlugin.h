#pragma once

#include <string_view>

#include "engine/core/List.h"
#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// Exceptions for the phone's crash reporter. Game code reports through CvLog.
class ExceptionHandlingPlugin {
 public:
  /// A text for each frame: all that stands before its argument list, ";", and that list. Files and lines are dropped.
  static List<Text> GetMatchSeparateStacktrace(std::string_view stackTrace);

  static void DispatchException(const Text& message, std::string_view stackTrace);
  /// A phone ends the process inside this call. The desktop writes the report down and returns.
  static void DispatchFatalException(const Text& message, std::string_view stackTrace);
};

}  // namespace Corvane::Enterprise
