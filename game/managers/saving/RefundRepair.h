#pragma once

#include <functional>

#include "game/data/saved/DiskSavedUserData.h"

namespace Corvane::Enterprise {
class AssetLoader;
}

namespace Corvane::World {

class IPresentationMigrationUtils;
class SaveGameManager;

/// Takes out of the saved world what the player may no longer use. No location may be open.
class RefundRepair {
 public:
  using Availability = std::function<bool(const Text& itemId)>;
  using CharacterMap = OrderedMap<std::string, Shared<SavedProp>>;

  /// It disposes the loader when it ends.
  RefundRepair(Shared<DiskSavedUserData> record, Shared<SaveGameManager> saveGameManager,
               Shared<AssetLoader> assetLoader, Shared<IPresentationMigrationUtils> templates,
               Availability isAvailable);
  RefundRepair(const RefundRepair&) = delete;
  ~RefundRepair();

  /// A locked map is as authored again, with its own characters. Its visitors go to the tray with what they hold, and
  /// what else was brought there comes back at home, but for what spawners make. Of its own toys it begins without
  /// those that are elsewhere now, which stay there.
  void ResetLockedScenes(const CharacterMap& defaultCharacters);
  /// The same for the part of a map that only a rental had opened. All else in the map stays as it is.
  void EmptyLockedPart(const Text& mapId);
  /// Of those that the player made, as far as there are any. What they held stays behind in their maps.
  void RemoveNewestCharacters(int count);
  void UnequipRefundedWardrobe();
  /// What a locked prop carried stays where it is, on the surface below.
  void RemoveLockedItems();
  void UnequipUnavailablePaints();

 private:
  /// By the child, to a place or a character. Of what spawners make only clothes count.
  List<Shared<SavedPropHolder>> FindBrought(const Shared<SavedProp>& authored, const Shared<SavedProp>& saved) const;
  /// All, also in hands.
  List<Shared<SavedPropHolder>> FindInLockedPart(const Text& mapId, const Shared<SavedProp>& map) const;
  void NoteCarriedOff(const CharacterMap& defaultCharacters);
  /// From a place or a character as it was authored. False when there is nothing to leave out.
  bool LeaveOutCarriedOff(const Shared<SavedProp>& authored, const Shared<SavedProp>& saved);
  void ResetDefaultCharactersInMap(const Text& mapId, const Shared<SavedProp>& prop, const CharacterMap& defaults);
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
  List<Text> _carriedOff;  // the catalog ids of toys that are in places or hands where they weren't at the beginning
};

}  // namespace Corvane::World
