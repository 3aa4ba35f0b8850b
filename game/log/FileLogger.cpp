/*
 * Names this run's log file and keeps the list of names in the engine's preferences. The first
 * GetLogPaths loads the stored list, adds the new name, saves the list and caches it. Later calls
 * answer from the cache, so the name holds until Reset.
 */
#include "game/log/FileLogger.h"

#include <unistd.h>

#include <ranges>

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/core/Frame.h"
#include "engine/device/EnginePreferences.h"
#include "engine/device/Paths.h"

namespace Corvane::CvLogs {

List<Text> FileLogger::GetLogPaths() {
  if (!_logPaths) {
    List<Text> paths = LoadLogPaths();
    const Text path = CreateNewLogPath();
    // The name is exact to the second, so asking again after a Reset within the same second gives
    // the same path, which is not listed twice.
    if (paths.IsEmpty() || paths.Last() != path) paths.Add(path);
    SaveLogPaths(paths);
    _logPaths = paths;
  }
  // A clone, so that callers cannot alter the cached list.
  return _logPaths->Clone();
}

std::string FileLogger::GetLogDirectory() { return Paths::GetPersistent(); }

std::string FileLogger::CreateNewLogPath() {
  const DateTime now = Clock::GetUtcNow().ToLocalTime();
  return Format("{0}/CvAppLog_{1:D4}-{2:D2}-{3:D2}-{4:D2}-{5:D2}-{6:D2}_{7}.log", GetLogDirectory(), now.GetYear(),
                now.GetMonth(), now.GetDay(), now.GetHour(), now.GetMinute(), now.GetSecond(), getpid());
}

// The stored form has no escaping: a path with a comma comes back as two.

List<Text> FileLogger::LoadLogPaths() {
  const std::string stored = EnginePreferences::GetString(PreferenceKey);
  List<Text> paths;
  // An empty stored string splits into no parts and gives an empty list.
  for (const auto path : std::views::split(stored, ',')) paths.Add(std::string(path.begin(), path.end()));
  return paths;
}

void FileLogger::SaveLogPaths(const List<Text>& logPaths) {
  std::string joined;
  for (int i = 0; i < logPaths.Count(); ++i) joined += (i == 0 ? "" : ",") + *logPaths[i];
  EnginePreferences::SetString(PreferenceKey, joined);
  EnginePreferences::Save();
}

ON_RESET(Game, &FileLogger::Reset)

}  // namespace Corvane::CvLogs
