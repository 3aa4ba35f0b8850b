#pragma once

// What an options tab shows. The tab owns all of these and makes them anew at every repopulation: whoever keeps one
// finds it again by its option's id.

#include <optional>

#include "game/data/customization/CharacterCustomizationCategory.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/customization/CharacterOption.h"
#include "game/data/remote/IapListing.h"
#include "game/screens/options/ListSection.h"

namespace Corvane::World {

class CharacterCustomizationOptionsTab;
class DisplayableGroup;
class DisplayableSubcategory;
class WorldIapPack;
struct IapOfferData;

/// One option as it is listed, in the colour in which it would be worn.
class DisplayableOption {
 public:
  DisplayableOption(Ref<CharacterOption> definition, Weak<DisplayableGroup> group, bool isBought, bool isRented)
      : IsBought(isBought), IsRented(isRented), _definition(definition), _group(std::move(group)) {}

  const bool IsBought;
  const bool IsRented;
  bool WasNew = false;  // it bore its badge until the last tap on it

  Ref<CharacterOption> GetDefinition() const { return _definition; }
  /// None once the tab has been repopulated.
  Shared<DisplayableGroup> GetGroup() const { return _group.Lock(); }

  int GetActiveColorVariationIndex() const { return _activeColorVariationIndex; }
  void SetActiveColorVariationIndex(int index, bool markDirty);
  void ClearActiveColorVariationIndex(bool markDirty) { SetActiveColorVariationIndex(0, markDirty); }
  bool IsActiveColorVariationIndexDirty() const { return _activeColorVariationIndexDirty; }
  void ClearActiveColorVariationIndexDirty() { _activeColorVariationIndexDirty = false; }
  /// The group's override, else its own.
  void GetEffectiveColorVariationData(Ref<ColorVariationSet>& set, int& index) const;

 private:
  Ref<CharacterOption> _definition;
  Weak<DisplayableGroup> _group;
  int _activeColorVariationIndex = 0;
  bool _activeColorVariationIndexDirty = false;
};

/// The cells of one group. Where the group may be left empty, cell 0 is "none" and the options follow it.
class DisplayableGroup {
 public:
  DisplayableGroup(Ref<CharacterCustomizationGroup> definition, Weak<DisplayableSubcategory> subcategory)
      : _definition(definition), _subcategory(std::move(subcategory)) {}

  Ref<CharacterCustomizationGroup> GetDefinition() const { return _definition; }
  Shared<DisplayableSubcategory> GetSubcategory() const { return _subcategory.Lock(); }
  List<Shared<DisplayableOption>> GetOptions() const { return _options; }
  /// Whether it is available, and there is something to choose.
  bool IsShown() const { return _available && !_options.IsEmpty(); }
  bool IsAvailable() const { return _available; }
  void SetAvailable(bool available) { _available = available; }

  /// What is selected while nothing is worn: the "none" cell, if it has one.
  std::optional<int> GetEmptyCell() const { return _definition->HasNoneOption() ? std::optional(0) : std::nullopt; }
  int GetCellCount() const { return _options.Count() + GetFirstOptionCell(); }
  /// None for the "none" cell, and beyond the last.
  Shared<DisplayableOption> FindOptionInCell(int cell) const;
  bool TryGetOptionData(Ref<CharacterOption> definition, Shared<DisplayableOption>& option, int& cell) const;
  bool TryGetOptionData(const Text& optionId, Shared<DisplayableOption>& option, int& cell) const;

  // The selection
  std::optional<int> GetActiveOptionEffectiveCellIndex() const { return _activeOptionEffectiveCellIndex; }
  /// None without a selection, and for the "none" cell.
  Shared<DisplayableOption> FindSelectedOption() const {
    return FindOptionInCell(_activeOptionEffectiveCellIndex.value_or(-1));
  }
  void SetActiveOptionEffectiveCellIndex(std::optional<int> index, bool markDirty);
  void ClearActiveOptionEffectiveCellIndex(bool markDirty) { SetActiveOptionEffectiveCellIndex({}, markDirty); }
  bool IsActiveOptionEffectiveCellIndexDirty() const { return _activeOptionEffectiveCellIndexDirty; }
  void ClearActiveOptionEffectiveCellIndexDirty() { _activeOptionEffectiveCellIndexDirty = false; }

  // A colour from another set, in which all its options are shown
  Ref<ColorVariationSet> GetOverrideColorVariationSet() const { return _overrideColorVariationSet; }
  int GetOverrideColorVariationIndex() const { return _overrideColorVariationIndex; }
  void SetOverrideColorVariationData(Ref<ColorVariationSet> set, int index, bool markDirty);
  void ClearOverrideColorVariationData(bool markDirty) { SetOverrideColorVariationData(nullptr, 0, markDirty); }
  /// The override, and the colour of every option.
  void ClearColorVariationData(bool markDirty);
  bool IsOverrideColorVariationDataDirty() const { return _overrideColorVariationDataDirty; }
  void ClearOverrideColorVariationDataDirty() { _overrideColorVariationDataDirty = false; }

 private:
  int GetFirstOptionCell() const { return _definition->HasNoneOption() ? 1 : 0; }

  Ref<CharacterCustomizationGroup> _definition;
  Weak<DisplayableSubcategory> _subcategory;
  List<Shared<DisplayableOption>> _options;
  std::optional<int> _activeOptionEffectiveCellIndex;
  bool _activeOptionEffectiveCellIndexDirty = false;
  Ref<ColorVariationSet> _overrideColorVariationSet;
  int _overrideColorVariationIndex = 0;
  bool _overrideColorVariationDataDirty = false;
  bool _available = false;
};

/// A section of a tab.
class DisplayableSubcategory : public ListSection {
 public:
  DisplayableSubcategory(Ref<CharacterCustomizationSubcategory> definition, Weak<CharacterCustomizationOptionsTab> tab)
      : _definition(definition), _optionsTab(std::move(tab)) {}

  Ref<CharacterCustomizationSubcategory> GetDefinition() const { return _definition; }
  Shared<CharacterCustomizationOptionsTab> GetOptionsTab() const { return _optionsTab.Lock(); }
  List<Shared<DisplayableGroup>> GetGroups() const { return _groups; }
  bool IsAvailable() const { return _available; }
  void SetAvailable(bool available) { _available = available; }

 private:
  Ref<CharacterCustomizationSubcategory> _definition;
  Weak<CharacterCustomizationOptionsTab> _optionsTab;
  List<Shared<DisplayableGroup>> _groups;
  bool _available = false;
};

/// A pack, with those of a tab's options that aren't listed until it is bought.
class DisplayableIapBlock {
 public:
  DisplayableIapBlock(Ref<WorldIapPack> pack, Shared<IapOfferData> offerData)
      : _pack(pack), _offerData(std::move(offerData)) {}

  void Initialize();

  Ref<WorldIapPack> GetPack() const { return _pack; }
  Shared<IapOfferData> GetOfferData() const { return _offerData; }
  List<Ref<CharacterOption>> GetOptionDefinitions() const { return _optionDefinitions; }
  IapStoreListingType GetListingType() const { return _listingType; }

 private:
  Ref<WorldIapPack> _pack;
  Shared<IapOfferData> _offerData;
  List<Ref<CharacterOption>> _optionDefinitions;
  IapStoreListingType _listingType = IapStoreListingType::MainStore;
};

}  // namespace Corvane::World
