/*
 * Works out which cell an option lies in and in which colour it appears, and records changes for
 * the views. A setter stores its value at once and can raise a dirty flag, which stays up until
 * its own clearing call. In a group with a "none" cell, cells run one ahead of option indices, and
 * the look-ups convert between the two.
 */
#include "game/screens/creator/tabs/Displayables.h"

#include "game/screens/creator/CharacterCustomizationStateUtils.h"

namespace Corvane::World {

void DisplayableOption::SetActiveColorVariationIndex(int index, bool markDirty) {
  _activeColorVariationIndex = index;
  // Or-ed, so that an unmarked change following a marked one doesn't lose the pending update.
  _activeColorVariationIndexDirty |= markDirty;
}

void DisplayableOption::GetEffectiveColorVariationData(Ref<ColorVariationSet>& set, int& index) const {
  const Shared<DisplayableGroup> group = GetGroup();
  // Set and index are taken from the same source, as an index only has meaning within its set. An
  // option whose group is gone falls back to its own colour.
  const bool isOverridden = group && group->GetOverrideColorVariationSet();
  set = isOverridden ? group->GetOverrideColorVariationSet() : _definition->GetColorVariationSet();
  index = isOverridden ? group->GetOverrideColorVariationIndex() : _activeColorVariationIndex;
}

Shared<DisplayableOption> DisplayableGroup::FindOptionInCell(int cell) const {
  // With a "none" cell, cell 3 is option 2, and cell 0 becomes -1 and so gives none. The -1 that
  // FindSelectedOption passes without a selection also ends below zero.
  const int index = cell - GetFirstOptionCell();
  return index >= 0 && index < _options.Count() ? _options[index] : nullptr;
}

bool DisplayableGroup::TryGetOptionData(Ref<CharacterOption> definition, Shared<DisplayableOption>& option,
                                        int& cell) const {
  return TryGetOptionData(definition->GetId(), option, cell);
}

// The reverse of FindOptionInCell: option 2 lies in cell 3 behind a "none" cell, else in cell 2.
// Where the id isn't found, both outputs are left untouched.
bool DisplayableGroup::TryGetOptionData(const Text& optionId, Shared<DisplayableOption>& option, int& cell) const {
  for (int i = 0; i < _options.Count(); ++i) {
    if (_options[i]->GetDefinition()->GetId() != optionId) continue;
    option = _options[i];
    cell = i + GetFirstOptionCell();
    return true;
  }
  return false;
}

void DisplayableGroup::SetActiveOptionEffectiveCellIndex(std::optional<int> index, bool markDirty) {
  _activeOptionEffectiveCellIndex = index;
  _activeOptionEffectiveCellIndexDirty |= markDirty;
}

void DisplayableGroup::SetOverrideColorVariationData(Ref<ColorVariationSet> set, int index, bool markDirty) {
  _overrideColorVariationSet = set;
  _overrideColorVariationIndex = index;
  _overrideColorVariationDataDirty |= markDirty;
}

void DisplayableGroup::ClearColorVariationData(bool markDirty) {
  ClearOverrideColorVariationData(markDirty);
  // Without this, each option would show its own earlier colour again as soon as the override is
  // gone.
  for (const auto option : _options) option->ClearActiveColorVariationIndex(markDirty);
}

// Until this has run, the listing type is the default, MainStore.
void DisplayableIapBlock::Initialize() { _listingType = CharacterCustomizationStateUtils::Iap::FindListingType(_pack); }

}  // namespace Corvane::World
