/*
 * Dresses the character at random, one configured group after another. Each group's turn first
 * decides by chance whether it is worn, then draws an owned option and perhaps a colour, and
 * writes the result to the working recipe and the group's tab. The turns share _groupEquipChances:
 * a group that is worn changes the chances of others, which matters only for those whose turn is
 * still to come. A turn may replace the recipe and the tab's options, so both are asked for again
 * after such a step.
 */
#include "game/screens/creator/CharacterRandomizer.h"

#include "engine/assets/AssetReference.h"
#include "engine/math/Random.h"
#include "game/data/colors/ColorVariationSet.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/customization/CharacterOption.h"
#include "game/data/saved/CharacterRecipe.h"
#include "game/screens/creator/CharacterCustomizationState.h"
#include "game/screens/creator/CharacterPreview.h"
#include "game/screens/creator/RandomizedCharacterConfig.h"
#include "game/screens/creator/colors/ColorVariationsListView.h"
#include "game/screens/creator/colors/ColorVariationsPanel.h"
#include "game/screens/creator/tabs/CharacterCustomizationOptionsTab.h"
#include "game/screens/creator/tabs/Displayables.h"

namespace Corvane::World {

void CharacterRandomizer::EquipWithRandomOptions(Ref<CharacterCustomizationState> state) {
  // Filled anew for each throw, or the influences of the last one would carry over.
  _groupEquipChances.clear();
  for (const auto& entry : _config->GetEquipChancePerGroup()) _groupEquipChances.push_back(entry.GetEquipChance());
  for (int i = 0; i < std::ssize(_groupEquipChances); ++i) TakeTurn(state, i);
}

void CharacterRandomizer::TakeTurn(Ref<CharacterCustomizationState> state, int groupIndex) {
  const GroupEquipPropertiesWithInfluence entry = _config->GetEquipChancePerGroup()[groupIndex];
  const Ref<CharacterCustomizationGroup> definition = entry.GetGroup();
  const Shared<CharacterCustomizationOptionsTab> tab = state->GetOptionsTabFromGroupDefinition(definition);
  const Shared<DisplayableGroup> group = tab->FindGroup(definition);
  // A group that its tab doesn't have changes nothing and influences no one.
  if (!group) return;

  const Shared<CharacterRecipe> recipe = state->GetCharacterPreview()->GetUnsavedCharacterRecipe();
  const float chance = _groupEquipChances[groupIndex];
  // A chance of 0.5 that an earlier group multiplied by 0.4 is 0.2 here, and a draw of 0.15 has
  // the group worn. The test for more than 0 keeps a ruled-out group off even when the draw is
  // exactly 0.
  const bool isWanted = definition->GetIsAvailable(recipe->GroupIdToSlot) && chance > 0 && Random::Value() <= chance;
  const Shared<DisplayableOption> drawn = isWanted ? GetRandomOption(recipe, group, entry, Random::Value()) : nullptr;

  // Also null for a wanted group of which nothing is owned; it is then treated as not worn.
  if (drawn) {
    InfluenceOtherGroups(entry);
    Equip(state, tab, drawn->GetDefinition(), entry);
  } else if (definition->HasNoneOption()) {
    recipe->Unequip(definition);
    tab->SetActiveOptionEffectiveCellIndex(group, 0);
  } else {
    tab->ClearActiveOptionEffectiveCellIndex(group);
  }

  if (tab->GetIsActive() && tab->GetIsAvailable()) tab->HandleDirty(false, false);
  // Looked up again by id, because Equip may have repopulated the tab and left the drawn object
  // out of date.
  if (drawn) FollowWithColorPanel(state, tab->FindOption(drawn->GetDefinition()->GetId()));
}

void CharacterRandomizer::InfluenceOtherGroups(const GroupEquipPropertiesWithInfluence& entry) {
  const auto multiply = [this](Ref<CharacterCustomizationGroup> group, float factor) {
    const int index = _config->FindGroupIndex(group);
    // Groups without an entry are passed over. For a group with several entries, only the last one
    // is changed.
    if (index >= 0) _groupEquipChances[index] *= factor;
  };
  for (const GroupEquipProperties& other : entry.GetInfluencesGroups())
    multiply(other.GetGroup(), other.GetEquipChance());
  // A factor of 0 is final, since no later influence can raise the chance again.
  for (const auto dropped : entry.GetGroup()->GetGroupsToDrop()) multiply(dropped, 0);
}

void CharacterRandomizer::Equip(Ref<CharacterCustomizationState> state, Shared<CharacterCustomizationOptionsTab> tab,
                                Ref<CharacterOption> option, const GroupEquipPropertiesWithInfluence& entry) {
  const Ref<CharacterPreview> preview = state->GetCharacterPreview();
  const Ref<CharacterCustomizationGroup> group = entry.GetGroup();
  preview->GetUnsavedCharacterRecipe()->Equip(option, nullptr);
  state->ModifyOtherGroups(group, option, false);

  // After these two, neither the tab's options nor the recipe are the objects that they were.
  if (group->GetRepopulateActiveTabWhenOptionChanged()) {
    tab->RepopulateData();
    // The panel would otherwise hold on to options from before the repopulation.
    if (tab->GetIsActive()) state->GetColorVariationsPanel()->RestoreOptionReferences();
  }
  if (group->GetRespawnCharacterWhenOptionChanged()) preview->ApplyRecipeChanges(group, true, false);

  if (option->GetColorVariationSet() && entry.GetRandomizeColor()) {
    const int index = GetRandomColorIndexForOption(option, entry, Random::Value());
    // The recipe is asked for again here, and the option below is found by id, because the steps
    // above may have replaced both.
    preview->GetUnsavedCharacterRecipe()->ApplyColorVariationDataSafe(option, nullptr, index);
    tab->SetColorVariationData(tab->FindGroup(group), tab->FindOption(option->GetId()), nullptr, index, true);
  }
  tab->SetActiveOption(option);
}

void CharacterRandomizer::FollowWithColorPanel(Ref<CharacterCustomizationState> state,
                                               Shared<DisplayableOption> option) {
  const Ref<ColorVariationsPanel> panel = state->GetColorVariationsPanel();
  const Shared<DisplayableOption> inspected = panel->GetCurrentlySelectedOption();
  // The panel follows only while it shows an option of the same group.
  if (!option || !inspected || inspected->GetDefinition()->GetGroup() != option->GetDefinition()->GetGroup()) return;

  if (inspected != option) return panel->HandleOptionClicked(option, true);
  if (!option->GetDefinition()->GetColorVariationSet()) return;
  // The option is the same but its colour may not be, so the list of colours is refreshed at once.
  panel->GetListView()->MarkDirty();
  panel->GetListView()->HandleDirty();
}

// The draws

Shared<DisplayableOption> CharacterRandomizer::GetRandomOption(Shared<CharacterRecipe> recipe,
                                                               Shared<DisplayableGroup> group,
                                                               const GroupEquipPropertiesWithInfluence& entry,
                                                               float value) {
  // A copy, so that removing unowned options leaves the group's own list whole.
  List<Shared<DisplayableOption>> owned = group->GetOptions().Clone();
  owned.RemoveAll([](const Shared<DisplayableOption>& option) { return !option->IsBought; });
  if (owned.IsEmpty()) return nullptr;

  List<Shared<DisplayableOption>> plain = owned.Clone();
  float sum = 0;
  int counted = 0;
  for (const OptionEquipProperties& custom : entry.GetOptionsWithCustomChance()) {
    Shared<DisplayableOption> option;
    int cell = 0;
    if (!group->TryGetOptionData(custom.GetOption(), option, cell)) continue;
    // Taken out before the check below, so an option with a chance of its own never gets a plain
    // share as well.
    plain.Remove(option);
    if (!option->IsBought || !custom.GetOption()->GetIsDisplayable(recipe->GroupIdToSlot)) continue;

    ++counted;
    sum += custom.GetEquipChance();
    if (value < sum) return option;
  }

  // Four owned options, one with a chance of 0.4, leave 0.6 / 3 = 0.2 for each of the others. A
  // value of 0.7 passes 0.4 and 0.6 and stops at 0.8, the second plain option.
  const float share = counted < owned.Count() ? (1 - sum) / static_cast<float>(owned.Count() - counted) : 0;
  for (int i = 0; share > 0 && i < plain.Count(); ++i) {
    sum += share;
    if (value < sum) return plain[i];
  }
  // Reached when the chances don't cover the value, as with two owned options at 0.3 each and a
  // value of 0.8. All owned options are then equally likely.
  return owned[Random::Below(owned.Count())];
}

int CharacterRandomizer::GetRandomColorIndexForOption(Ref<CharacterOption> option,
                                                      const GroupEquipPropertiesWithInfluence& entry, float value) {
  // The option must have a colour set.
  const int count = option->GetColorVariationSet()->GetVariations().Count();
  const ReadOnlyList<float> chances = entry.GetIndexBasedColorSelectionChances();
  float sum = 0;
  for (int i = 0; i < chances.Count(); ++i) {
    sum += chances[i];
    // Chances beyond the last colour count for the last one: index 4 of 3 colours becomes 2.
    if (value < sum) return std::max(0, std::min(i, count - 1));
  }

  const float left = 1 - sum;
  for (int i = chances.Count(); i < count; ++i) {
    // Four colours with chances 0.5 and 0.3 leave 0.2, so 0.1 for each of the other two; a value
    // of 0.85 gives index 2. The loop doesn't run when no colour is left, so nothing is divided by
    // zero.
    sum += left / static_cast<float>(count - chances.Count());
    if (value < sum) return i;
  }
  return 0;
}

}  // namespace Corvane::World
