#pragma once

#include <functional>

#include "game/data/saved/DiskSavedUserData.h"

namespace Corvane::Enterprise {
class AssetLoader;
}

namespace Corvane::World {

class SaveGameManager;

/// Takes out of the saved world what the player may no longer use. No location may be open.
class RefundRepair {
 public:
  using Availability = std::function<bool(const Text& itemId)>;
  using CharacterMap = OrderedMap<std::string, Shared<SavedProp>>;

  /// It disposes the loader when it ends.
  RefundRepair(Shared<DiskSavedUserData> record, Shared<SaveGameManager> saveGameManager,
               Shared<AssetLoader> assetLoader, Availability isAvailable);
  RefundRepair(const RefundRepair&) = delete;
  ~RefundRepair();

  /// A locked map is as authored again, with its own characters; its visitors go to the tray.
  void ResetLockedScenes(const CharacterMap& defaultCharacters);
  /// Of those that the player made, as far as there are any. What they held stays behind in their maps.
  void RemoveNewestCharacters(int count);
  void UnequipRefundedWardrobe();
  /// What a locked prop carried stays where it is, on the surface below.
  void RemoveLockedItems();
  void UnequipUnavailablePaints();

 private:
  void ForceMoveAllCharactersInMapToTray(const Text& mapId);
  void ResetDefaultCharactersInMap(const Text& mapId, const Shared<SavedProp>& prop, const CharacterMap& defaults);
  void RemoveLockedItemsRecursively(const Shared<SavedProp>& prop);
  void UnequipUnavailablePaints(const Text& mapId, const Shared<SavedProp>& root);
  static Shared<SavedPaintableSurfaceTag> FindPaint(const std::string& surfaceId, const Shared<SavedProp>& prop);

  Shared<DiskSavedUserData> _record;
  Shared<SaveGameManager> _saveGameManager;
  Shared<AssetLoader> _assetLoader;
  Availability _isAvailable;
};

}  // namespace Corvane::World
