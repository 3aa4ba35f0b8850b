#pragma once

#include <filesystem>

namespace Bake {

struct Folders {
  std::filesystem::path Content;
  std::filesystem::path Output;
  std::filesystem::path Cache;  // of rasterised pages and cooked sounds; bakes may share it
};

/// What a bake had to do.
struct Report {
  bool WasUpToDate = false;
  int Assets = 0;
  int PagesAndSoundsMade = 0;
  int FilesWritten = 0;
};

/// Checks the content against the registered classes and turns it into bundles. Throws BakeError, and then leaves
/// the output as it was.
Report Run(const Folders& folders);

}  // namespace Bake
