#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// Sizes are bytes; what the system doesn't tell is -1.
struct ProcessMemoryInfo {
  int64_t VirtualMemorySize = -1;
  int64_t RealMemorySize = -1;  // resident or swapped out
  int64_t ResidentMemorySize = -1;
  int64_t SwapInCounter = -1;  // pages

  int64_t GetSwapInSize() const;
};

struct SystemMemoryInfo {
  int64_t FreeResidentMemorySize = -1;
};

/// Asks the operating system's files, each time anew.
class MemoryUtils {
 public:
  static ProcessMemoryInfo GetProcessMemoryInfo(bool includeSwapIn);
  static SystemMemoryInfo GetSystemMemoryInfo();

  /// The number after a name that begins a line.
  static std::optional<int64_t> ReadField(std::string_view text, std::string_view name);
  /// Of a process's line of statistics. Field 1 is its name in parentheses, which may hold anything.
  static std::optional<int64_t> ReadStatField(std::string_view line, int index);

 private:
  static std::optional<int64_t> ReadNumber(std::string_view text);
};

}  // namespace Corvane::Enterprise
