/*
 * Runs one bake from the command line and ends with 0 for success, 1 for a failed bake and 2 for
 * wrong arguments.
 */
#include <fmt/core.h>

#include "engine/core/Frame.h"
#include "tools/bake/Bake.h"

int main(int count, char** arguments) {
  if (count != 4) {
    fmt::print(stderr, "Usage: bake CONTENT OUTPUT CACHE\n");
    return 2;
  }

  int status = 0;
  try {
    const Bake::Report report = Bake::Run({arguments[1], arguments[2], arguments[3]});
    // A bake that changed nothing stays silent.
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
