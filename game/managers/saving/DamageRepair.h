#pragma once

#include <unordered_set>

#include "game/data/saved/DiskSavedUserData.h"

namespace Corvane::Enterprise {
class AssetLoader;
}

namespace Corvane::World {

/// Puts a world in order whose text was damaged: what it has lost must leave no place bare, and nobody nowhere.
class DamageRepair {
 public:
  DamageRepair(Shared<DiskSavedUserData> record, Shared<AssetLoader> assetLoader);

  void Run();

 private:
  /// None for a map that has none.
  Shared<SavedProp> ReadAuthoredMap(const Text& mapId) const;
  /// A map that has lost most of what it is authored with is better off as authored.
  void ForgetIfBare(const Text& mapId);
  /// Characters are where their holders are, also in hands.
  void PlaceCharacters(const Shared<SavedProp>& root, const Text& mapId);
  bool IsAuthoredThere(const Text& characterId, const Text& mapId) const;

  Shared<DiskSavedUserData> _record;
  Shared<AssetLoader> _assetLoader;
  std::unordered_set<Text> _placed;
};

}  // namespace Corvane::World
