#pragma once

#include <utility>

#include "engine/core/Ref.h"
#include "engine/core/Shared.h"
#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class CharacterSlotsCatalog;
class InventoryManager;
class PersistentDataManager;
struct CharacterRecipe;

/// Counts the room for characters. The player's own and the lead characters take a slot each, the others none.
class CharacterSlotsManager : public SharedObject {
 public:
  CharacterSlotsManager(Shared<InventoryManager> inventoryManager, Shared<PersistentDataManager> persistentDataManager);

  int GetAmountOfUnlockedCharacterSlots() const;
  /// Of the unlocked slots, those that packs have given: none that are free or won by videos.
  int GetAmountOfSlotsOfPacks() const;
  int GetAmountOfPopulatedCharacterSlots() const;
  bool EmptySlotExists() const { return GetAmountOfUnlockedCharacterSlots() > GetAmountOfPopulatedCharacterSlots(); }
  bool HasUserCreatedCharacter() const;
  /// Its id and recipe. Throws InvalidOperationError when the player has made none.
  std::pair<Text, Shared<CharacterRecipe>> GetFirstUserCreatedCharacter() const;
  bool CanUnlockCharacterWithRewardedVideo() const;

 private:
  Ref<CharacterSlotsCatalog> _characterSlotsCatalog;
  Shared<InventoryManager> _inventoryManager;
  Shared<PersistentDataManager> _persistentDataManager;
};

}  // namespace Corvane::World
