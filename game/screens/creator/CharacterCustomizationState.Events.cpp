// What the creator tells the analytics.

#include "game/screens/creator/CharacterCustomizationState.h"

#include "engine/assets/AssetReference.h"
#include "game/Gameplay/characters/customization/CharacterCustomizationSlotUtils.h"
#include "game/analytics/events/CreatorEvents.h"
#include "game/data/colors/ColorVariationSet.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/saved/CharacterRecipe.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/PlayTime.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/screens/creator/CharacterCustomizationStateUtils.h"
#include "game/screens/creator/CharacterCustomizationUiResources.h"
#include "game/screens/creator/CharacterPreview.h"
#include "game/screens/creator/list/CharacterCustomizationCells.h"
#include "game/screens/creator/list/CharacterCustomizationOptionsListViewDataAdapter.h"
#include "game/screens/creator/store/CharacterCustomizationIapTab.h"
#include "game/screens/creator/tabs/CharacterCustomizationOptionsTab.h"
#include "game/screens/creator/tabs/CharacterCustomizationTab.h"
#include "game/screens/creator/tabs/Displayables.h"

namespace Corvane::World {
namespace {

Text GetCreatorColorId(Ref<ColorVariationSet> set, int index) {
  if (!set) return "NoColorOptions";
  // A slot keeps its index when it gets an option with fewer colours; the last one is shown then.
  return set->GetVariations()[std::max(0, std::min(index, set->GetVariations().Count() - 1))]->GetDisplayName();
}

Text GetCreatorItemId(Shared<CharacterRecipe> recipe, Ref<CharacterCustomizationGroup> group) {
  Shared<CharacterCustomizationSlot> slot;
  return recipe->TryGetSlot(group, slot) && slot->Equipped ? slot->OptionDefinitionId : Text("None");
}

Text GetCreatorCategoryId(Ref<CharacterCustomizationGroup> group) {
  return group->GetSubcategory()->GetCategory()->GetId();
}

}  // namespace

Shared<CharacterDescriptionData> CharacterCustomizationState::GetCharacterDescriptionData() const {
  const auto description = MakeShared<CharacterDescriptionData>();
  description->CharacterId = _stateData->Id;
  description->EquippedItems = List<Shared<EquippedItemsData>>();

  for (const auto group : CharacterCustomizationStateUtils::GetCatalogs().GetGroupCatalog()->GetEntries()) {
    const auto item = MakeShared<EquippedItemsData>();
    *item = {GetCreatorCategoryId(group), group->GetSubcategory()->GetId(), GetCreatorItemId(_stateData->Recipe, group),
             "None"};
    if (Shared<CharacterCustomizationSlot> slot; _stateData->Recipe->TryGetSlot(group, slot)) {
      auto set = CharacterCustomizationSlotUtils::GetColorVariationSetSafe(slot->OverrideColorVariationSetId);
      if (!set && slot->Equipped)
        set = CharacterRecipe::GetOptionDefinition(slot->OptionDefinitionId)->GetColorVariationSet();
      item->ColorId = GetCreatorColorId(set, slot->ColorVariationIndex);
    }
    description->EquippedItems.Add(item);
  }
  return description;
}

/// The cell's place in a grid of all groups of its subcategory.
Shared<CharacterCreatorItemData> CharacterCustomizationState::GetItemData(Shared<DisplayableGroup> group,
                                                                          Shared<DisplayableOption> option) const {
  const Ref<CharacterCustomizationGroup> chosen = group->GetDefinition();
  const auto tab = GetOptionsTabFromGroupDefinition(chosen);
  const int columns = std::max(1, _uiResources->GetOptionsRow()->GetColumnCount());
  int rows = 0;
  int cell = group->GetActiveOptionEffectiveCellIndex().value_or(0);
  for (const auto other : tab->GetSubcategory(chosen->GetSubcategory()->GetId())->GetGroups()) {
    if (other->GetDefinition() == chosen) cell += rows * columns;
    rows += CharacterCustomizationOptionsListViewDataAdapter::GetRowCount(other, _uiResources);
  }

  const auto data = MakeShared<CharacterCreatorItemData>();
  data->CharacterId = _stateData->Id;
  data->SubcategoryId = chosen->GetSubcategory()->GetId();
  data->IsNew = option && option->WasNew;
  data->ItemPosition = MakeShared<ItemPositionData>(ItemPositionData{cell % columns, cell / columns});
  data->GridDimension = MakeShared<GridDimensionData>(GridDimensionData{columns, rows});
  return data;
}

void CharacterCustomizationState::SendEnterEvent() {
  using enum CharacterCreatorEnter::TypeOfEnterEnum;
  CharacterCreatorEnter::Create(GetTimeSinceFirstStartAppMs(), "CharacterSelectorState",
                                _stateData->IsNewCharacter ? Create : Edit, _stateData->Id,
                                GetCharacterDescriptionData())
      .Post();
}

void CharacterCustomizationState::SendExitEvent() {
  const int64_t time = GetTimeSinceFirstStartAppMs() - _timeStateEntered;
  const int taps = _characterPreview->GetNumberOfTaps();
  if (_stateData->IsNewCharacter) {
    CharacterCreatorCreate::Create(time, _stateData->Id, taps, GetCharacterDescriptionData()).Post();
  } else {
    CharacterCreatorEdit::Create(time, _stateData->Id, _stateData->Recipe->EditCount, taps,
                                 GetCharacterDescriptionData())
        .Post();
  }
}

void CharacterCustomizationState::SendTabSwitchEvent(Shared<CharacterCustomizationTab> previous,
                                                     Shared<CharacterCustomizationTab> tab) {
  if (tab.As<CharacterCustomizationOptionsTab>()) {
    const int position = tab->GetButton()->GetTransform()->GetSiblingIndex();
    return CharacterCreatorSelectCategory::Create(tab->GetId(), position, _stateData->Id).Post();
  }
  if (!tab.As<CharacterCustomizationIapTab>()) {
    const CharacterCustomizationTab& unknown = *tab;
    throw ArgumentError("Tab of type " + ShortNameOf(typeid(unknown)) + " is not supported!");
  }
  if (!previous) return;

  const bool hasPaid = ManagerSystem::Instance()->GetGamePurchaseManager()->IsPaidUser();
  CharacterCreatorStoreEnter::Create(GetTimeSinceFirstStartAppMs(), previous->GetId(),
                                     hasPaid ? "paying" : "non-paying")
      .Post();
}

void CharacterCustomizationState::SendSelectItemEvent(Shared<DisplayableGroup> group, Shared<DisplayableOption> option,
                                                      Ref<ColorVariationSet> set, int index) {
  CharacterCreatorSelectItem::Create(option ? option->GetDefinition()->GetId() : Text("None"),
                                     GetCreatorColorId(set, index), GetCreatorCategoryId(group->GetDefinition()),
                                     GetItemData(group, option))
      .Post();
}

void CharacterCustomizationState::SendSelectColorEvent(Shared<DisplayableOption> option, int index) {
  const Ref<CharacterCustomizationGroup> group = option->GetDefinition()->GetGroup();
  CharacterCreatorSelectColor::Create(GetCreatorColorId(option->GetDefinition()->GetColorVariationSet(), index),
                                      option->GetDefinition()->GetId(), index, GetCreatorCategoryId(group))
      .Post();
}

void CharacterCustomizationState::SendRandomGeneratorEvent() {
  CharacterCreatorRandomGenerator::Create(_stateData->Id, GetCharacterDescriptionData()).Post();
}

void CharacterCustomizationState::SendSubcategoryButtonClickedEvent(const Text& subcategoryId, const Text& categoryId) {
  CharacterCreatorSelectSubcategory::Create(subcategoryId, categoryId, _stateData->Id).Post();
}

void CharacterCustomizationState::SendCharacterCreatorScrollToBottom(
    Shared<CharacterCustomizationOptionsTab> optionsTab) {
  CharacterCreatorScrollToBottom::Create(optionsTab->GetId()).Post();
}

}  // namespace Corvane::World
