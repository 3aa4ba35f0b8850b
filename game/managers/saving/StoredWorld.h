#pragma once

#include <filesystem>

#include "game/data/saved/DiskSavedUserData.h"

namespace Corvane::World {

/// The saved world as a start finds it: two texts, which may be anything.
struct StoredWorld {
  Text Json;     // absent on a fresh install
  Text Version;  // of the build that wrote it

  /// A new record each time, whose members can be relied on; none when there is no text, or it is no record at all.
  /// What can't be used is left out or keeps its default, and is told in `faults`.
  Shared<DiskSavedUserData> Read(List<std::string>& faults) const;

  /// Copies both texts and the player's pictures to a folder of their own, which nothing overwrites. Throws when that
  /// can't be written; a picture that can't be read is left out.
  void KeepAside() const;
  /// Above those folders.
  static std::filesystem::path GetKeptAsidePath();
};

/// A stored world, and what was read of it.
struct LoadedWorld {
  enum class Soundness { Nothing, Damaged, OfAnotherVersion, Whole };  // the better, the later

  StoredWorld Stored;
  List<std::string> Faults;
  Shared<DiskSavedUserData> Record = Stored.Read(Faults);

  Soundness GetSoundness() const;
};

}  // namespace Corvane::World
