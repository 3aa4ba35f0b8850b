#pragma once

#include <deque>
#include <filesystem>
#include <map>
#include <string>

#include "native/Value.h"

namespace Native {

class DesktopPhone;

/// Writes what a phone would upload into analytics.log, if a parent allows it, and crashes.log. Nothing leaves the
/// computer.
class DesktopReports {
 public:
  DesktopReports(DesktopPhone& phone, std::filesystem::path folder);

 private:
  static constexpr size_t KeptBreadcrumbs = 50;
  static constexpr uintmax_t LargestFile = 4 << 20;  // bytes; then it becomes NAME.old

  void RecordPlay(const std::string& line);
  void AddBreadcrumb(std::string text);
  void WriteCrash(std::string_view kind, const Text& message, const List<Text>& frames);
  void Append(const char* fileName, const std::string& text);

  DesktopPhone& _phone;
  std::filesystem::path _folder;
  std::deque<std::string> _breadcrumbs;
  std::map<std::string, std::string> _metadata;
  bool _hasWarned = false;
};

}  // namespace Native
