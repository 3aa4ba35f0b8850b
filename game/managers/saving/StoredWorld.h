#pragma once

#include <filesystem>

#include "game/data/saved/DiskSavedUserData.h"

namespace Corvane::World {

/// The saved world as a start finds it: two texts, which may be anything.
struct StoredWorld {
  Text Json;     // absent on a fresh install
  Text Version;  // of the build that wrote it

  /// A new record each time, whose members can be relied on. Entries that can't be used are left out, and named in
  /// `skipped`. Throws when the text is no record at all.
  Shared<DiskSavedUserData> Read(const List<std::string>& skipped) const;

  /// Copies both texts and the player's pictures to a folder of their own, which nothing overwrites. Throws when the
  /// disk refuses.
  void KeepAside() const;
  /// Above those folders.
  static std::filesystem::path GetKeptAsidePath();
};

}  // namespace Corvane::World
