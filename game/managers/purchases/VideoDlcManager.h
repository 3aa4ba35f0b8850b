#pragma once

#include <filesystem>

#include "engine/core/OrderedMap.h"
#include "engine/core/Shared.h"
#include "engine/core/Task.h"
#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// Finds the shop's videos, and fetches those that didn't come with the game: once, however many views ask.
class VideoDlcManager : public SharedObject {
 public:
  bool IsReady(const Text& dlcFile) const;
  std::filesystem::path GetVideoPath(const Text& dlcFile) const;
  /// Ends when the file can be played. Throws ArgumentError without a name; all other errors fail the task.
  Task<> EnsureReadyAsync(const Text& dlcFile);

 private:
  Task<> Download(std::string dlcFile);

  OrderedMap<std::string, Task<>> _inFlight;
};

}  // namespace Corvane::World
