#pragma once

#include <optional>
#include <string>

#include "engine/core/List.h"
#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::CvLogs {

/// Names this run's log file, and remembers the names of earlier runs, for the letter to support. It writes no lines.
/// A run is remembered when it first asks. Main thread only.
class FileLogger {
 public:
  static Text GetLogPath() { return GetLogPaths().Last(); }
  /// The oldest first.
  static List<Text> GetLogPaths();
  static std::string GetLogDirectory();

  static void Reset() { _logPaths.reset(); }

 private:
  static constexpr const char* PreferenceKey = "FileLogger.LogFilePaths";

  static std::string CreateNewLogPath();
  static List<Text> LoadLogPaths();
  static void SaveLogPaths(const List<Text>& logPaths);

  static inline std::optional<List<Text>> _logPaths;
};

}  // namespace Corvane::CvLogs
