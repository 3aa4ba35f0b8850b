#pragma once

#include <string>

namespace Corvane::Enterprise {

class MaliGpuInfo {
 public:
  /// Less than 1 when no count is known.
  static int GetCoresNumber();
};

/// MaliGpuInfo for every build: the one for PCs has no such library.
class MaliInfoAccess {
 public:
  static int GetCoresNumber();
};

class OpenGlInfo {
 public:
  /// The phone is asked once. A failure is reported, and leaves them empty for the run.
  static const std::string& GetExtensions();

  static void Reset();
};

}  // namespace Corvane::Enterprise
