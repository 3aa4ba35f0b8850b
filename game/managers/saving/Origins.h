#pragma once

#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "game/data/saved/SavedProp.h"

namespace Corvane::Enterprise {
class AssetLoader;
}

namespace Corvane::World {

class IPresentationMigrationUtils;

/// Tells whose the things of a saved world are, which their records don't say. Each is taken for one of its kind and
/// colour that a place began with, as long as there is one, and first of the place where it is. What is left over is
/// the child's, as is all that it has painted.
class Origins {
 public:
  /// A place, or a character: how it began and how it is now. Either may be none.
  struct Tree {
    Text PlaceId;  // somebody who lives in a place is a part of it
    Shared<SavedProp> Beginning;
    Shared<SavedProp> Now;
  };

  Origins(const std::vector<Tree>& trees, Shared<AssetLoader> assetLoader,
          Shared<IPresentationMigrationUtils> templates);

  /// Takes out of a tree what doesn't belong to that place, with all that it carries, and folded what somebody there
  /// was given to wear. What it carries of the place's own stays, on the surface below, as does what spawners make.
  List<Shared<SavedPropHolder>> TakeBrought(const Text& placeId, const Shared<SavedProp>& tree) const;
  /// Takes out what belongs to it, with all that that carries.
  List<Shared<SavedPropHolder>> TakeThingsOf(const Text& placeId, const Shared<SavedProp>& tree) const;

  /// What a place began with, as it is now; none when it is gone.
  Shared<SavedProp> Find(const Shared<SavedProp>& beginning) const;
  /// Whether what a place began with is in another place or in somebody's hands.
  bool IsAway(const Shared<SavedProp>& beginning) const { return _away.contains(beginning); }

 private:
  struct Thing {
    Text PlaceId;
    Shared<SavedProp> Prop;
  };

  std::vector<Thing> ListThings(const Text& placeId, const Shared<SavedProp>& root);
  bool BelongsTo(const Text& placeId, const Shared<SavedProp>& thing) const;
  /// Whether others were made into it.
  bool IsCombined(const Shared<SavedProp>& thing) const;
  bool HaveSameColor(const Shared<SavedProp>& one, const Shared<SavedProp>& other) const;
  Text GetColor(const Shared<SavedProp>& prop) const;

  Shared<AssetLoader> _assetLoader;
  Shared<IPresentationMigrationUtils> _templates;
  std::unordered_map<Shared<SavedProp>, Text> _homes;                       // of things: the places that they belong to
  std::unordered_map<Shared<SavedProp>, Shared<SavedProp>> _things;         // by what a place began with
  std::unordered_set<Shared<SavedProp>> _away;                              // of what places began with
  std::unordered_map<Shared<SavedProp>, List<Shared<SavedProp>>> _clothes;  // folded, by who wears them
};

}  // namespace Corvane::World
