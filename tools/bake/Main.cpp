#include <fmt/core.h>
#include <unistd.h>

#include <cstdlib>

#include "engine/core/Frame.h"
#include "tools/bake/Bake.h"

namespace {

/// The user's cache, like the compiler's, so that all presets and checkouts share it; failing that, one beside the
/// output.
std::filesystem::path FindCacheFolder(const std::filesystem::path& output) {
  const char* cacheHome = std::getenv("XDG_CACHE_HOME");
  const char* home = std::getenv("HOME");
  std::filesystem::path folder = cacheHome && *cacheHome ? cacheHome : std::string(home ? home : "") + "/.cache";
  folder /= "klwworld/bake";

  std::error_code error;
  std::filesystem::create_directories(folder, error);
  return !error && access(folder.c_str(), W_OK) == 0 ? folder : output.parent_path() / "bake-cache";
}

}  // namespace

int main(int count, char** arguments) {
  if (count < 3 || count > 4) {
    fmt::print(stderr, "Usage: bake CONTENT OUTPUT [CACHE]\n");
    return 2;
  }

  int status = 0;
  try {
    const Bake::Report report =
        Bake::Run({arguments[1], arguments[2], count == 4 ? arguments[3] : FindCacheFolder(arguments[2])});
    if (report.FilesWritten > 0) {
      fmt::print("Baked {} assets: {} pages and sounds made, {} files written.\n", report.Assets,
                 report.PagesAndSoundsMade, report.FilesWritten);
    }
  } catch (const std::exception& error) {
    fmt::print(stderr, "error: {}/{}\n", arguments[1], error.what());
    status = 1;
  }
  Engine::Frame::Reset();
  return status;
}
