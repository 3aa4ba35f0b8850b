#pragma once

#include <functional>

#include "game/data/saved/DiskSavedUserData.h"
#include "game/managers/saving/Origins.h"

namespace Corvane::Enterprise {
class AssetLoader;
}

namespace Corvane::World {

class IPresentationMigrationUtils;
class SaveGameManager;

/// What was brought there, and the place as authored, but without its people and what of its own is elsewhere now.
struct ClearedPlace {
  List<Shared<SavedPropHolder>> Brought;
  Shared<SavedGame> Remains;
};

/// Takes out of the saved world what the player may no longer use, after a refund, a rental, or when a bundle of shops
/// has fallen apart. No location may be open.
class SavedWorldCleaner {
 public:
  using Availability = std::function<bool(const Text& itemId)>;

  /// It disposes the loader when it ends.
  SavedWorldCleaner(Shared<DiskSavedUserData> record, Shared<SaveGameManager> saveGameManager,
                    Shared<AssetLoader> assetLoader, Shared<IPresentationMigrationUtils> templates,
                    Availability isAvailable);
  SavedWorldCleaner(const SavedWorldCleaner&) = delete;
  ~SavedWorldCleaner();

  /// A locked map is as authored again, with its own characters. Its visitors go to the tray with what they hold, and
  /// what else was brought there comes back at home, but for what spawners make. Of its own toys it begins without
  /// those that are elsewhere now, which stay there.
  void ResetLockedScenes();
  /// Like ResetLockedScenes, for the part of a map that only a rental had opened. All else in the map stays as it is.
  void EmptyLockedPart(const Text& mapId);
  ClearedPlace ClearPlace(const Text& mapId);
  /// By character id, the looks of so many of the newest people that the player made, or of all. They are as they are
  /// now, but for what a place gave them to wear or the player has painted: that stays in the world.
  OrderedMap<std::string, Shared<CharacterRecipe>> CopyLooksOfNewestCharacters(int count) const;
  /// Moves these people out of the world, to the record's WaitingCharacters. What they held stays behind in their maps.
  void LetWait(const OrderedMap<std::string, Shared<CharacterRecipe>>& looks);
  void UnequipRefundedWardrobe();
  /// What a locked prop carried stays where it is, on the surface below.
  void RemoveLockedItems();
  void UnequipUnavailablePaints();

 private:
  std::vector<Origins::Tree> ListTrees(const Text& exceptPlaceId) const;
  /// Of what a place or a character began with, all that is in another place or hand now, and can't be had again. False
  /// when there is nothing to leave out.
  bool LeaveOutWhatIsAway(const Shared<SavedProp>& beginning, const Origins& origins);
  void ResetDefaultCharactersInMap(const Text& mapId, const Shared<SavedProp>& prop, const Origins& origins);
  /// Into a tree of its own.
  Shared<SavedProp> TakeLockedPart(const Text& mapId, const Shared<SavedProp>& map) const;
  /// Where they were at the beginning. What has no place there any more is left in the list.
  static void PutBack(List<Shared<SavedPropHolder>>& things, const Shared<SavedProp>& beginning,
                      const Shared<SavedProp>& now, const Origins& origins);
  /// What they carry stays, on the surface below.
  void RemoveItems(const Shared<SavedProp>& prop, const std::function<bool(const Shared<SavedProp>&)>& isWanted);
  void RemoveLockedItemsFrom(const Shared<SavedProp>& prop);
  void UnequipUnavailablePaints(const Text& mapId, const Shared<SavedProp>& root);
  static Shared<SavedPaintableSurfaceTag> FindPaint(const std::string& surfaceId, const Shared<SavedProp>& prop);

  Shared<DiskSavedUserData> _record;
  Shared<SaveGameManager> _saveGameManager;
  Shared<AssetLoader> _assetLoader;
  Shared<IPresentationMigrationUtils> _templates;
  Availability _isAvailable;
  OrderedMap<std::string, Shared<SavedProp>> _people;  // as they began; so also the places that have been saved
  OrderedMap<std::string, Shared<SavedGame>> _places;
};

}  // namespace Corvane::World
