/*
 * Appends the game's play events and error reports to two text files. Events are written one by
 * one if the consent allows it, while breadcrumbs and metadata only gather in memory until
 * WriteCrash puts them into a report. Both ways end in Append, which keeps the files from growing
 * without end.
 */
#include "native/desktop/DesktopReports.h"

#include <fstream>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "native/desktop/DesktopPhone.h"

namespace Native {

DesktopReports::DesktopReports(DesktopPhone& phone, std::filesystem::path folder)
    : _phone(phone), _folder(std::move(folder)) {
  Service& activity = *phone.GetActivity();
  activity.Define("addBqEvent", [this](const Bytes& line) { RecordPlay(line.Data); });
  activity.Define("addBqEvents", [this](const List<Text>& lines) {
    for (const Text& line : lines) RecordPlay(*line);
  });

  activity.Define("reportBreadcrumb", [this](const Text& message) { AddBreadcrumb(message.ToString()); });
  activity.Define("reportBreadcrumbWithMetadata", [this](const Text& message, const Text& metadata, const Text& type) {
    AddBreadcrumb(Format("{0} ({1}) {2}", message, type, metadata));
  });
  activity.Define("addErrorReportingMetadata", [this](const Text& section, const Text& key, const Text& value) {
    // The same section and key replace the earlier value, so a report shows the latest: "game" and
    // "level" become "game.level".
    _metadata[Format("{0}.{1}", section, key)] = value.ToString();
  });
  activity.Define("reportNonFatalError",
                  [this](const Text& message, const List<Text>& frames) { WriteCrash("Non-fatal", message, frames); });
  activity.Define("dispatchException",
                  [this](const Text& message, const List<Text>& frames) { WriteCrash("Fatal", message, frames); });
}

void DesktopReports::RecordPlay(const std::string& line) {
  // The consent is asked for each line, so a change counts from the next event on. A refused line
  // is dropped, not kept for later.
  if (_phone.GetConsents().MayRecordPlay()) Append("analytics.log", line + "\n");
}

void DesktopReports::AddBreadcrumb(std::string text) {
  // The 51st pushes out the oldest.
  if (_breadcrumbs.size() == KeptBreadcrumbs) _breadcrumbs.pop_front();
  _breadcrumbs.push_back(std::move(text));
}

void DesktopReports::WriteCrash(std::string_view kind, const Text& message, const List<Text>& frames) {
  constexpr size_t longestValue = 1000;  // the whole saved game is among the metadata

  std::string report = Format("{0} {1}: {2}\n", Clock::GetUtcNow(), kind, message);
  for (const Text& frame : frames) {
    std::string function(Trim(frame.OrEmpty()));
    std::erase(function, ';');
    report += "  at " + function + "\n";
  }
  // Each value is cut to its first 1000 bytes, and the map puts the lines in the order of their
  // keys.
  for (const auto& [key, value] : _metadata) report += Format("  with {0} = {1}\n", key, value.substr(0, longestValue));
  // Oldest first. They aren't cleared, so the next report repeats those still kept.
  for (const std::string& breadcrumb : _breadcrumbs) report += "  after " + breadcrumb + "\n";
  Append("crashes.log", report + "\n");
}

void DesktopReports::Append(const char* fileName, const std::string& text) {
  const std::filesystem::path path = _folder / fileName;
  std::error_code error;
  std::filesystem::create_directories(_folder, error);
  // The size is checked before writing, so a file may pass the limit of 4194304 bytes by its last
  // text. A file that doesn't exist yet sets the error and isn't renamed. An earlier ".old" is
  // replaced.
  if (uintmax_t size = std::filesystem::file_size(path, error); !error && size > LargestFile) {
    std::filesystem::rename(path, path.string() + ".old", error);
  }

  std::ofstream file(path, std::ios::app | std::ios::binary);
  // The flush brings a full disk to light here. The flag is touched only on a failure, so there is
  // one warning for both files together.
  if (!(file << text << std::flush) && !std::exchange(_hasWarned, true))
    Log::Warning(path.string() + " can't be written.");
}

}  // namespace Native
