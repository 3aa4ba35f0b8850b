/*
 * Reads memory figures from the text files that Linux keeps under /proc and turns them into bytes.
 * A file that can't be read becomes empty text, in which no field is found, so the affected
 * figures end up as -1 instead of raising an error. ReadField serves the files with named lines,
 * ReadStatField the single line of blank-separated values, and both leave the parsing to
 * ReadNumber.
 */
#include "game/analytics/performance/MemoryUtils.h"

#include <unistd.h>

#include <charconv>

#include "engine/core/Names.h"
#include "engine/device/Files.h"

namespace Corvane::Enterprise {

int64_t ProcessMemoryInfo::GetSwapInSize() const {
  static const int64_t pageSize = sysconf(_SC_PAGESIZE);
  // Passes the -1 on, as multiplying it would give a negative size that no longer means unknown.
  return SwapInCounter < 0 ? -1 : SwapInCounter * pageSize;
}

ProcessMemoryInfo MemoryUtils::GetProcessMemoryInfo(bool includeSwapIn) {
  // Counted from 0, with the process id as field 0.
  constexpr int MajorFaultsField = 11;
  const std::string status = TryReadFile("/proc/self/status").value_or("");
  const auto size = ReadField(status, "VmSize:");
  const auto resident = ReadField(status, "VmRSS:");
  const auto swapped = ReadField(status, "VmSwap:");

  ProcessMemoryInfo info;
  // These files give sizes in kB, meaning 1024 bytes.
  if (size) info.VirtualMemorySize = *size * 1024;
  if (resident) info.ResidentMemorySize = *resident * 1024;
  // Needs both parts; a sum with one missing would look like a valid but smaller size.
  if (resident && swapped) info.RealMemorySize = (*resident + *swapped) * 1024;
  if (includeSwapIn) {
    info.SwapInCounter = ReadStatField(TryReadFile("/proc/self/stat").value_or(""), MajorFaultsField).value_or(-1);
  }
  return info;
}

SystemMemoryInfo MemoryUtils::GetSystemMemoryInfo() {
  const auto available = ReadField(TryReadFile("/proc/meminfo").value_or(""), "MemAvailable:");
  return {available ? *available * 1024 : -1};
}

std::optional<int64_t> MemoryUtils::ReadField(std::string_view text, std::string_view name) {
  for (size_t at = text.find(name); at != text.npos; at = text.find(name, at + 1)) {
    // A match inside a line is passed over, since the name may also be the tail of a longer one.
    if (at == 0 || text[at - 1] == '\n') return ReadNumber(Trim(text.substr(at + name.size())));
  }
  return std::nullopt;
}

std::optional<int64_t> MemoryUtils::ReadStatField(std::string_view line, int index) {
  if (index == 0) return ReadNumber(line);

  // The name may hold blanks and parentheses, so counting starts at the last closing one. For
  // index 2 the loop runs once and stops at the blank before the third value.
  size_t blank = line.rfind(')');
  for (int field = 1; field < index && blank != line.npos; ++field) blank = line.find(' ', blank + 1);
  if (index == 1 || blank == line.npos) return std::nullopt;
  return ReadNumber(line.substr(blank + 1));
}

/// All up to the first white space.
std::optional<int64_t> MemoryUtils::ReadNumber(std::string_view text) {
  text = text.substr(0, text.find_first_of(" \t\r\n"));
  int64_t number = 0;
  const auto [end, error] = std::from_chars(text.begin(), text.end(), number);
  // The whole word must be a number: "12" passes, while "12kB" and an empty word give nothing.
  if (error != std::errc() || end != text.end()) return std::nullopt;
  return number;
}

}  // namespace Corvane::Enterprise
