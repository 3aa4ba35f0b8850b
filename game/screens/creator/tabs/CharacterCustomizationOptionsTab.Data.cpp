// How a tab finds out what to show, from the catalogs, the inventory and a recipe.

#include "game/screens/creator/tabs/CharacterCustomizationOptionsTab.h"

#include "engine/assets/AssetReference.h"
#include "game/Gameplay/characters/customization/CharacterCustomizationSlotUtils.h"
#include "game/data/catalog/CatalogEntry.h"
#include "game/data/customization/CharacterOption.h"
#include "game/data/shop/IapOfferData.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/data/unlocks/IReadOnlyInventory.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/ads/GameVideoAdManager.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/screens/creator/CharacterCustomizationState.h"
#include "game/screens/creator/CharacterCustomizationStateUtils.h"
#include "game/screens/creator/CharacterPreview.h"
#include "game/screens/creator/list/CharacterCustomizationListView.h"
#include "game/screens/creator/list/CharacterCustomizationOptionsListViewDataAdapter.h"
#include "game/screens/creator/tabs/Displayables.h"
#include "game/util/MergeSort.h"

namespace Corvane::World {

// Rebuilds from the recipe being edited, not from a saved one. HandleDirty is told to skip both
// the reload and the cell refresh, since PropagateDataReloadToUi then reloads the whole list once
// if the tab is active.
void CharacterCustomizationOptionsTab::RepopulateData() {
  PerformDataRepopulation(GetState()->GetCharacterPreview()->GetUnsavedCharacterRecipe()->GroupIdToSlot);
  HandleDirty(true, true);
  PropagateDataReloadToUi();
}

// The order matters. The first step replaces the group and option objects, and the restoring steps
// look things up in the new maps. The last clicked option and the remembered colours are not
// cleared by the rebuild, so they have to be matched to the new objects afterwards.
void CharacterCustomizationOptionsTab::PerformDataRepopulation(const GroupIdToSlotMap& groupIdToSlot) {
  UpdateDisplayableData(groupIdToSlot);
  UpdateAvailabilityAndRanges();
  MarkUiAvailabilityDirty();
  RestoreSelection(groupIdToSlot);
  RestoreLastClickedOption();
  RestoreColorVariationData(groupIdToSlot);
}

void CharacterCustomizationOptionsTab::UpdateDisplayableData(const GroupIdToSlotMap& groupIdToSlot) {
  _subcategories.Clear();
  _groups.Clear();
  _subcategoryDefinitionIdToSubcategory.Clear();
  _groupDefinitionIdToGroup.Clear();
  _optionDefinitionIdToOption.Clear();
  _optionDefinitionIdsWithNotificationBadges.Clear();
  _iapBlocks.Clear();
  _iapPackIdToBlock.Clear();

  const auto options = ManagerSystem::Instance()->GetInventoryManager()->GetCharacterCustomizationGroupIdToOptions();
  for (const auto subcategoryDefinition : _definition->GetSubcategories()->GetEntries()) {
    const auto subcategory =
        MakeShared<DisplayableSubcategory>(subcategoryDefinition, Weak<CharacterCustomizationOptionsTab>(this));
    _subcategories.Add(subcategory);
    _subcategoryDefinitionIdToSubcategory.Set(subcategoryDefinition->GetId(), subcategory);

    for (const auto groupDefinition : subcategoryDefinition->GetGroups()->GetEntries()) {
      const auto entries = options.TryGet(*groupDefinition->GetId());
      // A group that the inventory has no entry for gets no displayable group, and the later steps
      // pass over it. Its subcategory stays in the list even if it ends up with no groups.
      if (!entries) continue;

      const auto group = MakeShared<DisplayableGroup>(groupDefinition, subcategory);
      subcategory->GetGroups().Add(group);
      _groups.Add(group);
      _groupDefinitionIdToGroup.Set(groupDefinition->GetId(), group);
      // Must come before ListOptions, which offers packs just for options whose group is
      // available.
      group->SetAvailable(groupDefinition->GetIsAvailable(groupIdToSlot));
      ListOptions(group, *entries, groupIdToSlot);
    }
  }

  // Blocks can be gathered only after the last group, because one pack may hold options from
  // several groups. They are sorted here so that the order doesn't depend on how the map iterates.
  std::vector<Shared<DisplayableIapBlock>> blocks;
  for (const auto& [packId, block] : _iapPackIdToBlock) blocks.push_back(block);
  MergeSort(blocks, CharacterCustomizationStateUtils::Iap::BlockSort);
  for (const auto& block : blocks) _iapBlocks.Add(block);
}

void CharacterCustomizationOptionsTab::ListOptions(Shared<DisplayableGroup> group,
                                                   const List<Ref<CatalogEntry>>& entries,
                                                   const GroupIdToSlotMap& groupIdToSlot) {
  const Shared<InventoryManager> inventory = ManagerSystem::Instance()->GetInventoryManager();
  const bool canRent = GameVideoAdManager::AreVideoAdsEnabled();
  Options bought, locked;
  for (const Ref<CatalogEntry> entry : entries) {
    const Ref<CharacterOption> definition = entry.Cast<CharacterOption>();
    const InventoryItemStatus status = inventory->GetItemStatus(entry);
    const bool isUsable = status.IsAvailable || status.IsRented;
    // An option is listed if it is displayable and either usable now or rentable through a video
    // ad. One that fails this may still be sold in a pack, provided it isn't usable and its group
    // is available. For example, with ads off a locked option leaves the list and goes to its
    // pack's block, while with ads on it is listed if displayable. A rented option that isn't
    // displayable shows up in neither place.
    if (!definition->GetIsDisplayable(groupIdToSlot) || !(isUsable || canRent)) {
      if (!isUsable && group->IsAvailable()) IncludeOptionInDisplayableIapBlock(definition);
      continue;
    }

    const auto option = MakeShared<DisplayableOption>(definition, group, status.IsAvailable, status.IsRented);
    (option->IsBought ? bought : locked).Add(option);
    _optionDefinitionIdToOption.Set(definition->GetId(), option);
    // The id is kept twice, for the tab's badge and for the subcategory's, so
    // ClearNotificationBadge has to remove it from both.
    if (status.ShowNotificationBadge) {
      _optionDefinitionIdsWithNotificationBadges.Add(definition->GetId());
      group->GetSubcategory()->GetOptionDefinitionIdsWithNotificationBadges().Add(definition->GetId());
    }
  }
  MergeBoughtAndLockedSortedLists(bought, locked, group->GetOptions());
}

/// Two of each in turn.
void CharacterCustomizationOptionsTab::MergeBoughtAndLockedSortedLists(const Options& bought, const Options& locked,
                                                                       const Options& merged) {
  // Five bought options b0 to b4 and three locked ones l0 to l2 give b0 b1 l0 l1, then b2 b3 l2,
  // then b4. The inner bound lets the shorter list run out without a gap, and each list keeps its
  // own order.
  for (int start = 0; start < std::max(bought.Count(), locked.Count()); start += 2) {
    for (const Options& options : {bought, locked}) {
      for (int i = start; i < std::min(start + 2, options.Count()); ++i) merged.Add(options[i]);
    }
  }
}

void CharacterCustomizationOptionsTab::IncludeOptionInDisplayableIapBlock(Ref<CharacterOption> optionDefinition) {
  if (!CharacterCustomizationStateUtils::GetOptionsTabIapBlocksEnabled()) return;
  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  const Ref<WorldIapPack> pack = managers->GetInventoryManager()->WhatIapContainsThisCharacterOption(optionDefinition);
  if (!pack) return;

  // One block is made per pack, when the first of its options turns up. Later options of that pack
  // join the same block.
  Shared<DisplayableIapBlock> block = _iapPackIdToBlock.GetOrDefault(pack->Id);
  if (!block) {
    Shared<IapOfferData> offer;
    // Without an offer there is nothing to sell, so no block is stored, and the next option of
    // this pack will try again.
    if (!managers->GetGamePurchaseManager()->TryGetIapOfferData(pack, offer)) return;
    block = MakeShared<DisplayableIapBlock>(pack, offer);
    block->Initialize();
    _iapPackIdToBlock.Add(pack->Id, block);
  }
  block->GetOptionDefinitions().Add(optionDefinition);
}

void CharacterCustomizationOptionsTab::UpdateAvailabilityAndRanges() {
  // Goes first, so that the adapter works out the ranges from a tab whose subcategory flags are up
  // to date.
  PropagateGroupAvailabilityDataChangesUpwards();
  const Ref<CharacterCustomizationListView> listView = GetState()->GetListView();
  CharacterCustomizationOptionsListViewDataAdapter::SetDisplayRangeDataForTab(this, listView->GetUiResources(),
                                                                              listView);
  _availabilityDataDirty = false;
}

// Works from the bottom up: one shown group makes its subcategory available, and one available
// subcategory makes the tab available. Pack blocks don't count, so a tab that has nothing but
// blocks is unavailable.
void CharacterCustomizationOptionsTab::PropagateGroupAvailabilityDataChangesUpwards() {
  _available = false;
  for (const auto subcategory : _subcategories) {
    bool available = false;
    for (const auto group : subcategory->GetGroups()) available |= group->IsShown();
    subcategory->SetAvailable(available);
    _available |= available;
  }
}

void CharacterCustomizationOptionsTab::RestoreSelection(const GroupIdToSlotMap& groupIdToSlot) {
  for (const auto group : _groups) {
    const auto slot = groupIdToSlot.GetOrDefault(*group->GetDefinition()->GetId());
    Shared<DisplayableOption> option;
    int cell = 0;
    // No slot in the recipe selects the group's empty cell. A slot with nothing equipped selects
    // cell 0, because the lookup is skipped and cell keeps its first value. An equipped option
    // selects its own cell, and if the group doesn't list it the new group's selection is left
    // alone.
    if (!slot) {
      group->SetActiveOptionEffectiveCellIndex(group->GetEmptyCell(), false);
    } else if (!slot->Equipped || group->TryGetOptionData(slot->OptionDefinitionId, option, cell)) {
      group->SetActiveOptionEffectiveCellIndex(cell, false);
    }
  }
}

void CharacterCustomizationOptionsTab::RestoreLastClickedOption() {
  // With no option the flag is left as it is, since a click on an empty cell sets the flag without
  // an option.
  if (!_lastClickedOption) return;
  // The old object belongs to the lists that were thrown away, so its successor is found by id. If
  // the option is no longer listed, the flag goes false as well.
  _lastClickedOption = FindOption(_lastClickedOption->GetDefinition()->GetId());
  _hasLastClickedOption = _lastClickedOption != nullptr;
}

void CharacterCustomizationOptionsTab::RestoreColorVariationData(const GroupIdToSlotMap& groupIdToSlot) {
  for (const auto group : _groups) {
    const auto slot = groupIdToSlot.GetOrDefault(*group->GetDefinition()->GetId());
    if (!slot || !slot->Equipped) continue;

    const auto overrideSet =
        CharacterCustomizationSlotUtils::GetColorVariationSetSafe(slot->OverrideColorVariationSetId);
    SetColorVariationData(group, FindOption(slot->OptionDefinitionId), overrideSet, slot->ColorVariationIndex, false);
    // Dropped before the loop below, so that a remembered colour can't replace the one in the
    // recipe. If index 3 was remembered and the recipe equips the option with index 1 and no
    // override set, it stays at 1.
    DropLastColorVariationIndexForOption(slot->OptionDefinitionId);
  }
  for (const auto& [optionId, index] : _optionDefinitionIdToLastColorVariationIndex) {
    // An id whose option isn't listed now is skipped but stays in the map, ready for a later
    // rebuild.
    if (const auto option = FindOption(optionId)) option->SetActiveColorVariationIndex(index, false);
  }
}

}  // namespace Corvane::World
