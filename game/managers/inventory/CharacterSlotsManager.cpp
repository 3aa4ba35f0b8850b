/*
 * Derives the slot counts anew at each call from the catalog, the inventory and the saved user
 * data. It keeps no count of its own, so nothing has to be refreshed after a purchase or a new
 * character.
 */
#include "game/managers/inventory/CharacterSlotsManager.h"

#include "game/data/catalog/CatalogIndex.h"
#include "game/data/characters/CharacterSlotsCatalog.h"
#include "game/data/saved/CharacterRecipe.h"
#include "game/managers/Current.h"
#include "game/managers/ads/GameVideoAdManager.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/managers/saving/PersistentDataManager.h"

namespace Corvane::World {

CharacterSlotsManager::CharacterSlotsManager(Shared<InventoryManager> inventoryManager,
                                             Shared<PersistentDataManager> persistentDataManager)
    : _characterSlotsCatalog(CatalogIndex::Instance()->GetCharacterSlotsCatalog()),
      _inventoryManager(std::move(inventoryManager)),
      _persistentDataManager(std::move(persistentDataManager)) {}

int CharacterSlotsManager::GetAmountOfUnlockedCharacterSlots() const {
  // With 3 default slots, 4 of packs and 2 won by videos this gives 9. Where video ads are not
  // enabled the saved 2 are left out and it gives 7.
  int slots = _characterSlotsCatalog->GetDefaultAmountForCharacterSlots() + GetAmountOfSlotsOfPacks();
  if (GameVideoAdManager::AreVideoAdsEnabled()) {
    slots += _persistentDataManager->GetDiskSavedUserData()->RewardedVideoCharacterSlots;
  }
  return slots;
}

int CharacterSlotsManager::GetAmountOfSlotsOfPacks() const {
  int slots = 0;
  for (auto entry : _characterSlotsCatalog->GetEntries()) {
    // Available includes what an active subscription lends, so the number can fall when it ends,
    // even below the number of characters. EmptySlotExists is then simply false.
    if (_inventoryManager->GetItemStatus(entry->GetId()).IsAvailable) slots += entry->_numberOfCharacterSlots;
  }
  return slots;
}

int CharacterSlotsManager::GetAmountOfPopulatedCharacterSlots() const {
  int slots = 0;
  for (const auto& [id, character] : _persistentDataManager->GetDiskSavedUserData()->Characters) {
    const Shared<CharacterRecipe> recipe = character->CharacterCustomization->CharacterRecipe;
    // A recipe that is both created by the user and a lead character still takes one slot.
    if (recipe->CreatedByUser || recipe->IsLeadCharacter()) ++slots;
  }
  return slots;
}

bool CharacterSlotsManager::HasUserCreatedCharacter() const {
  for (const auto& [id, character] : _persistentDataManager->GetDiskSavedUserData()->Characters) {
    if (character->CharacterCustomization->CharacterRecipe->CreatedByUser) return true;
  }
  return false;
}

std::pair<Text, Shared<CharacterRecipe>> CharacterSlotsManager::GetFirstUserCreatedCharacter() const {
  for (const auto& [id, character] : _persistentDataManager->GetDiskSavedUserData()->Characters) {
    const Shared<CharacterRecipe> recipe = character->CharacterCustomization->CharacterRecipe;
    // The first in the order of the saved map. HasUserCreatedCharacter tells beforehand whether
    // there is one.
    if (recipe->CreatedByUser) return {id, recipe};
  }
  throw InvalidOperationError("No custom characters found");
}

bool CharacterSlotsManager::CanUnlockCharacterWithRewardedVideo() const {
  const int most = Current::Section(&ConfigQ::_adCharacterSlotsConfiguration)->_maxCharacterSlotsForRewardedVideos;
  // The same limit stops InventoryManager::AddCharacterSlotFromRewardedVideo. If it is lowered
  // below the saved number, slots already won still count but no more can be won.
  return GameVideoAdManager::AreVideoAdsEnabled() &&
         _persistentDataManager->GetDiskSavedUserData()->RewardedVideoCharacterSlots < most;
}

}  // namespace Corvane::World
