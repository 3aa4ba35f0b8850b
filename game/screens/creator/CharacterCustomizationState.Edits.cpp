// What the player and the dice do to the working recipe, and what one group's change does to the others.

#include "game/screens/creator/CharacterCustomizationState.h"

#include "game/data/colors/ColorVariationSet.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/customization/CharacterOption.h"
#include "game/data/customization/CharacterSkinPartOption.h"
#include "game/data/saved/CharacterRecipe.h"
#include "game/data/unlocks/IReadOnlyInventory.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/managers/saving/CharacterCustomizationManager.h"
#include "game/media/timeline/ITimelineDirector.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/screens/creator/CharacterCustomizationStateUtils.h"
#include "game/screens/creator/CharacterPreview.h"
#include "game/screens/creator/CharacterRandomizer.h"
#include "game/screens/creator/RandomizedCharacterConfig.h"
#include "game/screens/creator/colors/ColorVariationsPanel.h"
#include "game/screens/creator/tabs/CharacterCustomizationOptionsTab.h"
#include "game/screens/creator/tabs/Displayables.h"

namespace Corvane::World {

Shared<CharacterRecipe> CharacterCustomizationState::GetUnsavedRecipe() const {
  return _characterPreview->GetUnsavedCharacterRecipe();
}

void CharacterCustomizationState::HandleGroupOptionChanged(Shared<CharacterCustomizationOptionsTab>,
                                                           Shared<DisplayableOption> newOption) {
  // Held, for the tab may be repopulated on the way.
  const Shared<DisplayableGroup> group = newOption->GetGroup();
  Ref<ColorVariationSet> set;
  int index = 0;
  newOption->GetEffectiveColorVariationData(set, index);

  const Shared<CharacterRecipe> recipe = GetUnsavedRecipe();
  recipe->Equip(newOption->GetDefinition(), index);
  CharacterCustomizationManager::EnsureValidOptions(recipe);
  recipe->MarkGroupEditedByUser(group->GetDefinition());
  ModifyOtherGroups(group->GetDefinition(), newOption->GetDefinition(), true);
  SendSelectItemEvent(group, newOption, set, index);
  _characterPreview->ApplyRecipeChanges(group->GetDefinition(), true, true);
}

void CharacterCustomizationState::HandleGroupOptionCleared(Shared<CharacterCustomizationOptionsTab>,
                                                           Shared<DisplayableGroup> group) {
  GetUnsavedRecipe()->Unequip(group->GetDefinition());
  GetUnsavedRecipe()->MarkGroupEditedByUser(group->GetDefinition());
  _characterPreview->ApplyRecipeChanges(group->GetDefinition(), true, true);
  SendSelectItemEvent(group, nullptr, group->GetOverrideColorVariationSet(), group->GetOverrideColorVariationIndex());
}

void CharacterCustomizationState::HandleColorVariationDataChanged(Shared<DisplayableOption> option, int index) {
  const Ref<CharacterCustomizationGroup> group = option->GetDefinition()->GetGroup();
  GetUnsavedRecipe()->ApplyColorVariationDataSafe(option->GetDefinition(), nullptr, index);
  GetUnsavedRecipe()->MarkGroupEditedByUser(group);
  _characterPreview->ApplyRecipeChanges(group, false, true);
  SendSelectColorEvent(option, index);
}

// The dice

void CharacterCustomizationState::OnRandomizeButtonClicked() {
  if (_randomizeCharacterVfxTimeline->GetPlayer()->GetState() == GraphPlaybackState::Playing) return;

  const auto activeTab = GetActiveTab().As<CharacterCustomizationOptionsTab>();
  Randomize(_randomCharacterConfig);
  _randomizeCharacterVfxTimeline->PlayFromStart();
  SendRandomGeneratorEvent();

  for (const auto tab : _optionsTabs.Backwards()) {
    tab->HandleDirty(false, false);
    // Otherwise the panel would offer the colours of the option that was worn before.
    tab->MoveLastClickedOptionToSelection();
  }
  _colorVariationsPanel->HandleOptionClicked(ColorVariationsPanel::GetOptionToInspect(GetActiveTab()), true);
  if (!activeTab || activeTab->GetIsAvailable()) return;
  const auto next = FindFirstAvailableOptionsTab();
  EnterTransitionTo(next);
  next->HandleDirty(false, false);
}

void CharacterCustomizationState::Randomize(Ref<RandomizedCharacterConfig> config) {
  CharacterRandomizer(config).EquipWithRandomOptions(this);
  _characterPreview->ReapplyRecipeChangesAndRespawn();
}

// The other groups

void CharacterCustomizationState::ModifyOtherGroups(Ref<CharacterCustomizationGroup> initiatorGroupDefinition,
                                                    Ref<CharacterOption> newOptionDefinition, bool handleDirtyUi) {
  const Shared<CharacterRecipe> recipe = GetUnsavedRecipe();
  DropGroupsReplacedBy(initiatorGroupDefinition);
  if (!AnyGroupWasEditedByUser(recipe, initiatorGroupDefinition)) EquipAdditionalOptions(newOptionDefinition);

  bool repopulatesActiveTab = false;
  for (const auto definition : CharacterCustomizationStateUtils::GetCatalogs().GetGroupCatalog()->GetEntries()) {
    const auto tab = GetOptionsTabFromGroupDefinition(definition);
    const Shared<DisplayableGroup> group = tab->FindGroup(definition);
    if (definition == initiatorGroupDefinition || !group) continue;

    const bool wasAvailable = group->IsAvailable();
    const bool isAvailable = definition->GetIsAvailable(recipe->GroupIdToSlot);
    tab->SetGroupAvailable(group, isAvailable);
    if (wasAvailable != isAvailable || initiatorGroupDefinition->GetRepopulateActiveTabWhenOptionChanged()) {
      repopulatesActiveTab |= tab->GetIsActive();
    }

    const auto action = GetGroupModificationAction(wasAvailable, isAvailable, definition, initiatorGroupDefinition);
    if (action == GroupModificationAction::DropCharacterRecipeSlot) DropGroup(definition);
    if (action == GroupModificationAction::SetDefaultSlotData) SetDefaultSlotData(tab, group);
  }
  if (!handleDirtyUi) return;

  for (const auto tab : _optionsTabs.Backwards()) {
    const bool isActive = tab->GetIsActive();
    if (isActive && repopulatesActiveTab) {
      tab->RepopulateData();
    } else {
      tab->HandleDirty(!isActive, !isActive);
    }
    // The option that was tapped last in that tab may just have been taken off: its colours would change nothing.
    if (!isActive && tab->GetLastClickedOption()) tab->MoveLastClickedOptionToSelection();
  }
  if (repopulatesActiveTab) _colorVariationsPanel->RestoreOptionReferences();
}

auto CharacterCustomizationState::GetGroupModificationAction(bool wasAvailable, bool isAvailable,
                                                             Ref<CharacterCustomizationGroup> group,
                                                             Ref<CharacterCustomizationGroup> initiatorGroup) const
    -> GroupModificationAction {
  using enum GroupModificationAction;
  if (!isAvailable || initiatorGroup->GetGroupsToDrop().Contains(group)) {
    return wasAvailable && !isAvailable ? DropCharacterRecipeSlot : DoNothing;
  }

  const Shared<CharacterRecipe> recipe = GetUnsavedRecipe();
  const auto groups = CharacterCustomizationStateUtils::GetCatalogs().GetGroupCatalog();
  if (CharacterCustomizationManager::AnyActiveGroupRequiresDrop(groups, recipe->GroupIdToSlot, group)) return DoNothing;
  if (!wasAvailable || !recipe->HasSlot(group)) return GroupModificationAction::SetDefaultSlotData;
  return initiatorGroup->GetRespawnCharacterWhenOptionChanged() ? ReapplyCharacterPreviewChange : DoNothing;
}

void CharacterCustomizationState::DropGroupsReplacedBy(Ref<CharacterCustomizationGroup> definition) {
  for (const auto dropped : definition->GetGroupsToDrop().Backwards()) {
    if (dropped != definition) DropGroup(dropped);
  }
}

void CharacterCustomizationState::DropGroup(Ref<CharacterCustomizationGroup> definition) {
  const auto tab = GetOptionsTabFromGroupDefinition(definition);
  if (const Shared<DisplayableGroup> group = tab->FindGroup(definition)) {
    tab->SetActiveOptionEffectiveCellIndex(group, group->GetEmptyCell());
    tab->ClearColorVariationData(group, tab->GetIsActive());
  }
  GetUnsavedRecipe()->DropSlot(definition);
}

void CharacterCustomizationState::EquipAdditionalOptions(Ref<CharacterOption> option) {
  const Shared<CharacterRecipe> recipe = GetUnsavedRecipe();
  for (const Ref<CharacterSkinPartOption> additional : PresentItems(option->GetAdditionalOptionsToEquip())) {
    // A rented costume brings nothing that is still locked.
    const InventoryItemStatus status =
        ManagerSystem::Instance()->GetInventoryManager()->GetItemStatus(additional->GetId());
    if (!(status.IsAvailable || status.IsRented) || !additional->GetGroup()->GetIsAvailable(recipe->GroupIdToSlot))
      continue;

    DropGroupsReplacedBy(additional->GetGroup());
    GetOptionsTabFromGroupDefinition(additional->GetGroup())->SetActiveOption(additional);
    recipe->Equip(additional, nullptr);
  }
}

void CharacterCustomizationState::SetDefaultSlotData(Shared<CharacterCustomizationOptionsTab> tab,
                                                     Shared<DisplayableGroup> group) {
  const Ref<CharacterCustomizationGroup> definition = group->GetDefinition();
  if (group->GetCellCount() == 0) {
    throw InvalidOperationError(*definition->GetId() +
                                " requires a non-null option choice when defining defaults, but the group contains no "
                                "displayable options!");
  }

  // Of the groups that may be left empty, those with a default option don't begin so: nobody grows up without trousers.
  Shared<DisplayableOption> option = group->FindOptionInCell(0);
  int cell = 0;
  if (!option && definition->GetDefaultOption()) group->TryGetOptionData(definition->GetDefaultOption(), option, cell);

  tab->SetActiveOptionEffectiveCellIndex(group, cell);
  tab->ClearColorVariationData(group, tab->GetIsActive());
  if (option) {
    GetUnsavedRecipe()->Equip(option->GetDefinition(), nullptr);
  } else {
    GetUnsavedRecipe()->Unequip(definition);
  }
}

bool CharacterCustomizationState::AnyGroupWasEditedByUser(Shared<CharacterRecipe> recipe,
                                                          Ref<CharacterCustomizationGroup> groupDefinitionToIgnore) {
  if (!recipe->GroupsEditedByUser) return false;
  for (const auto group : CharacterCustomizationStateUtils::GetCatalogs().GetGroupCatalog()->GetEntries()) {
    if (group != groupDefinitionToIgnore && recipe->GroupsEditedByUser.GetOrDefault(*group->GetId())) return true;
  }
  return false;
}

}  // namespace Corvane::World
