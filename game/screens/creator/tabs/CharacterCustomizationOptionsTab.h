#pragma once

#include "game/screens/creator/tabs/CharacterCustomizationTab.h"
#include "game/screens/creator/tabs/Displayables.h"

namespace Corvane::World {

class CharacterCustomizationSubcategoryButtonGroup;
class OptionButton;

/// One category of the creator: what of it the player may see, and what is selected. Changes only mark it; HandleDirty
/// then brings the views up to date in one pass. Look-ups throw KeyNotFoundError for what belongs to another tab.
class CharacterCustomizationOptionsTab : public CharacterCustomizationTab {
 public:
  Event<Shared<CharacterCustomizationOptionsTab>, Shared<DisplayableOption>> OnGroupOptionChanged;
  /// The player has picked the "none" cell.
  Event<Shared<CharacterCustomizationOptionsTab>, Shared<DisplayableGroup>> OnGroupOptionCleared;

  CharacterCustomizationOptionsTab(Ref<CharacterCustomizationState> state, Shared<IListViewDataAdapter> dataAdapter,
                                   Ref<CharacterCustomizationCategory> definition);

  void Initialize(Shared<AssetLoader> assetLoader) override;
  void Show(bool animate) override;
  Text GetId() const override { return _definition->GetId(); }
  Ref<Sprite> GetIcon(Shared<AssetLoader> assetLoader) const override;
  bool GetIsAvailable() const override { return _available; }
  bool GetShouldShowSubcategoryButtonsPanel() const override;
  Ref<SectionButtonGroup> GetSectionButtons() const override;

  Ref<CharacterCustomizationCategory> GetDefinition() const { return _definition; }
  Ref<CharacterCustomizationSubcategoryButtonGroup> GetSubcategoryButtonGroup() const {
    return _subcategoryButtonGroup;
  }

  // What it shows

  /// From the preview's working recipe, and on the screen at once.
  void RepopulateData();
  void PerformDataRepopulation(const GroupIdToSlotMap& groupIdToSlot);

  ReadOnlyList<Shared<DisplayableSubcategory>> GetSubcategories() const { return _subcategories; }
  ReadOnlyList<Shared<DisplayableGroup>> GetGroups() const { return _groups; }
  Shared<DisplayableSubcategory> GetSubcategory(const Text& id) const {
    return _subcategoryDefinitionIdToSubcategory[id];
  }
  /// None for a group that has no options at all.
  Shared<DisplayableGroup> FindGroup(Ref<CharacterCustomizationGroup> definition) const;
  /// None for one that isn't listed.
  Shared<DisplayableOption> FindOption(const Text& id) const { return _optionDefinitionIdToOption.GetOrDefault(id); }
  bool TryGetOptionData(Ref<CharacterOption> optionDefinition, Shared<DisplayableGroup>& group, int& cell) const;
  void SetGroupAvailable(Shared<DisplayableGroup> group, bool available);

  // The selection. Where nothing says whether to mark, only the active tab does.

  void HandleOptionButtonClicked(Ref<OptionButton> optionButton);
  /// The last clicked option is none after a tap on a "none" cell.
  bool HasLastClickedOption() const { return _hasLastClickedOption; }
  Shared<DisplayableOption> GetLastClickedOption() const { return _lastClickedOption; }
  /// After a change from elsewhere: what its group has selected counts as clicked last; where that is no option,
  /// nothing does.
  void MoveLastClickedOptionToSelection();
  void SetActiveOption(Ref<CharacterOption> optionDefinition);
  void SetActiveOptionEffectiveCellIndex(Shared<DisplayableGroup> group, std::optional<int> cell);
  void SetActiveOptionEffectiveCellIndex(Shared<DisplayableGroup> group, std::optional<int> cell, bool markDirty);
  void ClearActiveOptionEffectiveCellIndex(Shared<DisplayableGroup> group);

  // Colours

  /// With an override set for the whole group; else for the option, which may be none, and its siblings.
  void SetColorVariationData(Shared<DisplayableGroup> group, Shared<DisplayableOption> option,
                             Ref<ColorVariationSet> overrideSet, int index, bool markDirty);
  void ClearColorVariationData(Shared<DisplayableGroup> group, bool markDirty);
  void HandleColorVariationDataChanged(Shared<DisplayableOption> option, int index, bool handleDirty);
  /// The colours of options that aren't worn are in no recipe: this keeps them over a repopulation.
  void StoreAsLastColorVariationIndexForOption(const Text& optionId, int index);
  void DropLastColorVariationIndexForOption(const Text& optionId);

  // Pending work

  void MarkDirty() { _isDirty = true; }
  void MarkUiAvailabilityDirty() { _isDirty = _uiAvailabilityDirty = true; }
  void MarkAvailabilityDirty() { _isDirty = _uiAvailabilityDirty = _availabilityDataDirty = true; }
  void HandleDirty(bool skipListViewReload, bool skipActiveCellViewRefresh);

  // Badges

  void ClearNotificationBadge(Ref<CharacterOption> optionDefinition);
  void UpdateNotificationBadgeVisibility();

  // The end of the list

  bool HasScrolledToTheBottom() const { return _hasScrolledToTheBottom; }
  void SetHasScrolledToTheBottom(bool value) { _hasScrolledToTheBottom = value; }
  void HandleHasScrolledToTheBottom();

  /// Empty unless the player's test group is shown them.
  ReadOnlyList<Shared<DisplayableIapBlock>> GetIapBlocks() const { return _iapBlocks; }
  void HandleIapBlockDisplayed(Shared<DisplayableIapBlock> block);
  const ListSection& GetIapSection() const { return _iapSection; }
  float GetIapSectionMinY() const { return _iapSection.GetMinY(); }
  float GetIapSectionMaxY() const { return _iapSection.GetMaxY(); }
  int GetIapSectionMinDataIndex() const { return _iapSection.GetMinDataIndex(); }
  void SetIapSectionDisplayRangeData(float minY, float maxY, int minDataIndex) {
    _iapSection.SetDisplayRangeData(minY, maxY, minDataIndex);
  }

 private:
  using Options = List<Shared<DisplayableOption>>;

  void UpdateDisplayableData(const GroupIdToSlotMap& groupIdToSlot);
  void ListOptions(Shared<DisplayableGroup> group, const List<Ref<CatalogEntry>>& entries,
                   const GroupIdToSlotMap& groupIdToSlot);
  static void MergeBoughtAndLockedSortedLists(const Options& bought, const Options& locked, const Options& merged);
  void IncludeOptionInDisplayableIapBlock(Ref<CharacterOption> optionDefinition);
  void UpdateAvailabilityAndRanges();
  void PropagateGroupAvailabilityDataChangesUpwards();
  void RestoreSelection(const GroupIdToSlotMap& groupIdToSlot);
  void RestoreLastClickedOption();
  void RestoreColorVariationData(const GroupIdToSlotMap& groupIdToSlot);

  void PropagateDataReloadToUi();
  void MarkColorDirty(Shared<DisplayableGroup> group);
  void UpdateUiAvailability(bool skipListViewReload);
  void ClearDirtyGroups();
  void UpdateTabButtonNotificationBadgeVisibility();

  Ref<CharacterCustomizationCategory> _definition;
  Ref<CharacterCustomizationSubcategoryButtonGroup> _subcategoryButtonGroup;
  bool _hasLastClickedOption = false;
  Shared<DisplayableOption> _lastClickedOption;
  bool _hasScrolledToTheBottom = false;

  bool _isDirty = false;
  bool _availabilityDataDirty = false;
  bool _uiAvailabilityDirty = false;
  List<Shared<DisplayableGroup>> _groupsWithDirtyActiveOptionEffectiveCellIndex;
  List<Shared<DisplayableGroup>> _groupsWithDirtyOverrideColorVariationData;

  bool _available = false;
  List<Shared<DisplayableSubcategory>> _subcategories;
  List<Shared<DisplayableGroup>> _groups;
  OrderedMap<Text, Shared<DisplayableSubcategory>> _subcategoryDefinitionIdToSubcategory;
  OrderedMap<Text, Shared<DisplayableGroup>> _groupDefinitionIdToGroup;
  OrderedMap<Text, Shared<DisplayableOption>> _optionDefinitionIdToOption;
  List<Text> _optionDefinitionIdsWithNotificationBadges;
  OrderedMap<Text, int> _optionDefinitionIdToLastColorVariationIndex;

  List<Shared<DisplayableIapBlock>> _iapBlocks;
  OrderedMap<Text, Shared<DisplayableIapBlock>> _iapPackIdToBlock;
  ListSection _iapSection;
};

}  // namespace Corvane::World
