/*
 * Handles what happens in an options tab after its data is built: clicks, selection, colours,
 * badges and the refresh of the UI. Changes are written to the displayable groups at once, while
 * the costly UI work is only marked as pending. HandleDirty later settles what is pending, with
 * either a refresh of the visible cells or a full list reload. The list view and the colour panel
 * come from the state and are shared, so list updates are made only while this tab is active.
 */
#include "game/screens/creator/tabs/CharacterCustomizationOptionsTab.h"

#include "engine/assets/AssetReference.h"
#include "engine/graphics/Sprite.h"
#include "engine/scene/Template.h"
#include "engine/ui/RectTransform.h"
#include "game/data/colors/ColorVariationSet.h"
#include "game/data/customization/CharacterCustomizationCategory.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/customization/CharacterOption.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/presentation/widgets/ListView.h"
#include "game/screens/creator/CharacterCustomizationState.h"
#include "game/screens/creator/CharacterCustomizationStateUtils.h"
#include "game/screens/creator/CharacterCustomizationUiResources.h"
#include "game/screens/creator/colors/ColorVariationsPanel.h"
#include "game/screens/creator/list/CharacterCustomizationCells.h"
#include "game/screens/creator/list/CharacterCustomizationListView.h"
#include "game/screens/creator/list/OptionButton.h"
#include "game/screens/creator/tabs/CharacterCustomizationSubcategoryButtonGroup.h"
#include "game/screens/creator/tabs/CharacterCustomizationTab.h"
#include "game/screens/creator/tabs/Displayables.h"

namespace Corvane::World {

// The definition is read for its theme while the base is being built, so it can't be null.
CharacterCustomizationOptionsTab::CharacterCustomizationOptionsTab(Ref<CharacterCustomizationState> state,
                                                                   Shared<IListViewDataAdapter> dataAdapter,
                                                                   Ref<CharacterCustomizationCategory> definition)
    : CharacterCustomizationTab(state, std::move(dataAdapter), definition->GetTabUiTheme()), _definition(definition) {}

void CharacterCustomizationOptionsTab::Initialize(Shared<AssetLoader> assetLoader) {
  CharacterCustomizationTab::Initialize(assetLoader);
  // The tab makes its own button group but parents it to the container that the state provides. It
  // is hidden at the end of this method and appears when Show is called.
  _subcategoryButtonGroup = Instantiate(GetState()->GetUiResources()->GetSubcategoryButtonGroup(),
                                        Ref<Transform>(GetState()->GetSubcategoryButtonsContainer()));
  _subcategoryButtonGroup->GetOwner()->SetName(*GetId() + "Sections");
  const Ref<CharacterCustomizationListView> listView = GetState()->GetListView();
  _subcategoryButtonGroup->Initialize(listView->GetScroller(), this);
  _subcategoryButtonGroup->Hide();
}

void CharacterCustomizationOptionsTab::Show(bool animate) {
  CharacterCustomizationTab::Show(animate);
  _subcategoryButtonGroup->Show();
}

Ref<Sprite> CharacterCustomizationOptionsTab::GetIcon(Shared<AssetLoader> assetLoader) const {
  return assetLoader->Load<Sprite>(_definition->GetIconReference());
}

bool CharacterCustomizationOptionsTab::GetShouldShowSubcategoryButtonsPanel() const {
  // All the blocks together count as one section, however many there are. One available
  // subcategory and three blocks make two sections, so the panel shows, while a single subcategory
  // with no blocks makes one and the panel stays away.
  int sections = _iapBlocks.IsEmpty() ? 0 : 1;
  for (const auto subcategory : _subcategories) sections += subcategory->IsAvailable();
  return sections > 1;
}

Ref<SectionButtonGroup> CharacterCustomizationOptionsTab::GetSectionButtons() const { return _subcategoryButtonGroup; }

// Groups and their selection

Shared<DisplayableGroup> CharacterCustomizationOptionsTab::FindGroup(
    Ref<CharacterCustomizationGroup> definition) const {
  // Gives null for a group that the last rebuild didn't list.
  return _groupDefinitionIdToGroup.GetOrDefault(definition->GetId());
}

bool CharacterCustomizationOptionsTab::TryGetOptionData(Ref<CharacterOption> optionDefinition,
                                                        Shared<DisplayableGroup>& group, int& cell) const {
  // Expects the option's group to be listed in this tab. A false result then means that the group
  // doesn't list the option.
  group = _groupDefinitionIdToGroup[optionDefinition->GetGroup()->GetId()];
  Shared<DisplayableOption> option;
  return group->TryGetOptionData(optionDefinition, option, cell);
}

void CharacterCustomizationOptionsTab::SetGroupAvailable(Shared<DisplayableGroup> group, bool available) {
  // An unchanged value must not mark anything, or each repeated call would cause needless UI work.
  // A real change is only marked here and takes effect at the next HandleDirty.
  if (group->IsAvailable() == available) return;
  group->SetAvailable(available);
  MarkAvailabilityDirty();
}

void CharacterCustomizationOptionsTab::HandleOptionButtonClicked(Ref<OptionButton> optionButton) {
  // Read first: the change may reload the list, and give the button another option.
  const Shared<DisplayableGroup> group = optionButton->GetRow()->GetGroup();
  const Shared<DisplayableOption> option = optionButton->GetOption();
  const int cell = optionButton->GetEffectiveCellIndex();

  _hasLastClickedOption = true;
  _lastClickedOption = option;
  // Comes before the check below, so a click on the option that is already selected still reaches
  // the colour panel.
  GetState()->GetColorVariationsPanel()->HandleOptionClicked(option, true);
  if (group->GetActiveOptionEffectiveCellIndex() == cell) return;

  SetActiveOptionEffectiveCellIndex(group, cell, true);
  // A click on an empty cell has no option, and is reported as the group being cleared.
  if (option) {
    OnGroupOptionChanged.Raise(this, option);
  } else {
    OnGroupOptionCleared.Raise(this, group);
  }
  // Runs after the events, so changes that listeners mark on this tab are settled in the same
  // pass.
  HandleDirty(false, false);
}

void CharacterCustomizationOptionsTab::MoveLastClickedOptionToSelection() {
  // The selection may be empty, and then the flag goes false too. Unlike RestoreLastClickedOption,
  // this also resets the flag left by a click on an empty cell.
  if (_lastClickedOption) _lastClickedOption = _lastClickedOption->GetGroup()->FindSelectedOption();
  _hasLastClickedOption = _lastClickedOption != nullptr;
}

void CharacterCustomizationOptionsTab::SetActiveOption(Ref<CharacterOption> optionDefinition) {
  Shared<DisplayableGroup> group;
  int cell = 0;
  // An option that its group doesn't list leaves the selection unchanged.
  if (TryGetOptionData(optionDefinition, group, cell)) SetActiveOptionEffectiveCellIndex(group, cell);
}

void CharacterCustomizationOptionsTab::SetActiveOptionEffectiveCellIndex(Shared<DisplayableGroup> group,
                                                                         std::optional<int> cell) {
  // An inactive tab has no cells on screen, so its new selection is stored without being marked
  // for a refresh.
  SetActiveOptionEffectiveCellIndex(group, cell, GetIsActive());
}

void CharacterCustomizationOptionsTab::SetActiveOptionEffectiveCellIndex(Shared<DisplayableGroup> group,
                                                                         std::optional<int> cell, bool markDirty) {
  group->SetActiveOptionEffectiveCellIndex(cell, markDirty);
  if (!markDirty) return;
  // The group is remembered so that ClearDirtyGroups can reset its own flag later. MarkDirty is
  // needed as well, because HandleDirty returns at once when the tab isn't dirty.
  _groupsWithDirtyActiveOptionEffectiveCellIndex.Add(group);
  MarkDirty();
}

void CharacterCustomizationOptionsTab::ClearActiveOptionEffectiveCellIndex(Shared<DisplayableGroup> group) {
  // Leaves the group with no active cell at all, which differs from selecting its empty cell by
  // index.
  SetActiveOptionEffectiveCellIndex(group, std::nullopt);
}

// Colours

void CharacterCustomizationOptionsTab::SetColorVariationData(Shared<DisplayableGroup> group,
                                                             Shared<DisplayableOption> option,
                                                             Ref<ColorVariationSet> overrideSet, int index,
                                                             bool markDirty) {
  // A colour comes either from the group's override set or from the option itself. With an
  // override, the option's own index isn't touched. Without one, the old override has to be
  // cleared first, or it would remain beside the option's index. The option may be null, and then
  // just the clearing takes place.
  if (overrideSet) {
    group->SetOverrideColorVariationData(overrideSet, index, markDirty);
  } else {
    group->ClearOverrideColorVariationData(markDirty);
    using CharacterCustomizationStateUtils::StateManipulation::SetActiveColorVariationIndex;
    if (option) SetActiveColorVariationIndex(option, index, this, markDirty);
  }
  if (markDirty) MarkColorDirty(group);
}

void CharacterCustomizationOptionsTab::ClearColorVariationData(Shared<DisplayableGroup> group, bool markDirty) {
  group->ClearColorVariationData(markDirty);
  if (markDirty) MarkColorDirty(group);
}

void CharacterCustomizationOptionsTab::MarkColorDirty(Shared<DisplayableGroup> group) {
  _groupsWithDirtyOverrideColorVariationData.Add(group);
  MarkDirty();
}

void CharacterCustomizationOptionsTab::HandleColorVariationDataChanged(Shared<DisplayableOption> option, int index,
                                                                       bool handleDirty) {
  // Stored by id and not on the option object, so the choice outlives a rebuild and
  // RestoreColorVariationData can apply it again.
  StoreAsLastColorVariationIndexForOption(option->GetDefinition()->GetId(), index);
  // A caller that changes several things can pass false and call HandleDirty once at the end.
  if (handleDirty) HandleDirty(false, false);
}

void CharacterCustomizationOptionsTab::StoreAsLastColorVariationIndexForOption(const Text& optionId, int index) {
  _optionDefinitionIdToLastColorVariationIndex.Set(optionId, index);
}

void CharacterCustomizationOptionsTab::DropLastColorVariationIndexForOption(const Text& optionId) {
  _optionDefinitionIdToLastColorVariationIndex.Remove(optionId);
}

// Pending work

void CharacterCustomizationOptionsTab::HandleDirty(bool skipListViewReload, bool skipActiveCellViewRefresh) {
  if (!_isDirty) return;
  // Availability is brought up to date first, so the buttons and the list below work from current
  // ranges.
  if (_availabilityDataDirty) UpdateAvailabilityAndRanges();

  const bool hasDirtyGroups = !_groupsWithDirtyActiveOptionEffectiveCellIndex.IsEmpty() ||
                              !_groupsWithDirtyOverrideColorVariationData.IsEmpty();
  // A reload redraws the cells anyway, so refreshing them as well would be wasted. In an active
  // tab, a changed selection alone leads to a refresh, and the same change with UI availability
  // pending leads to a reload instead.
  const bool willReload = _uiAvailabilityDirty && !skipListViewReload;
  if (GetIsActive() && hasDirtyGroups && !skipActiveCellViewRefresh && !willReload) {
    GetState()->GetListView()->RefreshActiveCellViews();
  }
  if (_uiAvailabilityDirty) UpdateUiAvailability(skipListViewReload);
  // Comes after the refresh, so the groups still carry their dirty flags while the cells are being
  // updated.
  ClearDirtyGroups();
  _isDirty = false;
}

// The tab's own buttons are updated even when it is inactive. The section panel and the list show
// the active tab, so they are left alone otherwise. The pending flag is cleared even if the reload
// is skipped, so a caller that skips it has to reload the list itself, as RepopulateData does.
void CharacterCustomizationOptionsTab::UpdateUiAvailability(bool skipListViewReload) {
  _subcategoryButtonGroup->UpdateButtonVisibility();
  if (GetIsActive()) {
    UpdateSubcategoryButtonsPanelVisibility();
    if (!skipListViewReload) GetState()->GetListView()->PerformDataReload(true);
  }
  UpdateButtonVisibility();
  _uiAvailabilityDirty = false;
}

void CharacterCustomizationOptionsTab::ClearDirtyGroups() {
  // Each group's flag is reset before the sets are emptied, because the sets are the record of
  // which groups were marked.
  for (const auto group : _groupsWithDirtyActiveOptionEffectiveCellIndex)
    group->ClearActiveOptionEffectiveCellIndexDirty();
  for (const auto group : _groupsWithDirtyOverrideColorVariationData) group->ClearOverrideColorVariationDataDirty();
  _groupsWithDirtyActiveOptionEffectiveCellIndex.Clear();
  _groupsWithDirtyOverrideColorVariationData.Clear();
}

void CharacterCustomizationOptionsTab::PropagateDataReloadToUi() {
  UpdateNotificationBadgeVisibility();
  // An inactive tab gets its badges updated but leaves the list to the tab that is using it.
  if (GetIsActive()) GetState()->GetListView()->PerformDataReload(true);
}

// Badges

void CharacterCustomizationOptionsTab::ClearNotificationBadge(Ref<CharacterOption> optionDefinition) {
  const auto subcategory = GetSubcategory(optionDefinition->GetGroup()->GetSubcategory()->GetId());
  // Both records of the id have to go. If the tab's set held two ids, its badge stays after the
  // first is cleared and goes after the second, while the subcategory's badge depends on its own
  // set.
  _optionDefinitionIdsWithNotificationBadges.Remove(optionDefinition->GetId());
  subcategory->GetOptionDefinitionIdsWithNotificationBadges().Remove(optionDefinition->GetId());
  UpdateTabButtonNotificationBadgeVisibility();
  _subcategoryButtonGroup->UpdateNotificationBadgeVisibility(subcategory);
}

void CharacterCustomizationOptionsTab::UpdateNotificationBadgeVisibility() {
  UpdateTabButtonNotificationBadgeVisibility();
  _subcategoryButtonGroup->UpdateNotificationBadgeVisibility();
}

void CharacterCustomizationOptionsTab::UpdateTabButtonNotificationBadgeVisibility() {
  GetButton()->SetNotificationBadgeVisible(!_optionDefinitionIdsWithNotificationBadges.IsEmpty());
}

// The end of the list

void CharacterCustomizationOptionsTab::HandleHasScrolledToTheBottom() {
  GetState()->SendCharacterCreatorScrollToBottom(this);
}

void CharacterCustomizationOptionsTab::HandleIapBlockDisplayed(Shared<DisplayableIapBlock> block) {
  // The block carries the offer and the listing type, so the event needs no new lookup. This
  // method doesn't filter repeats, and each call sends an event.
  GetState()->SendIapPackShownEvent(block->GetOfferData(), block->GetListingType());
}

}  // namespace Corvane::World
