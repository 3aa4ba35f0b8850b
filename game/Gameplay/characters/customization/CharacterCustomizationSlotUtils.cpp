/*
 * Turns the saved slot of one group into things that can be put on: the option's definition, the
 * colour set that overrides its own, and an index into whichever set shows. Ids are looked up in
 * the catalogs at each call, and nothing is kept between calls. TryGetSlotData gives the plain
 * definition, while MakeOption also runs the definition's conversion strategy on the slot.
 */
#include "game/Gameplay/characters/customization/CharacterCustomizationSlotUtils.h"

#include <algorithm>

#include "game/data/catalog/CatalogIndex.h"
#include "game/data/colors/ColorVariationSet.h"
#include "game/data/customization/CharacterCustomizationGroup.h"

namespace Corvane::World::CharacterCustomizationSlotUtils {

bool TryGetSlotData(const GroupIdToSlotMap& groupIdToSlot, Ref<CharacterCustomizationGroup> group, bool& equipped,
                    Ref<CharacterOption>& optionDefinition, Ref<ColorVariationSet>& overrideColorVariationSet,
                    int& colorVariationIndex) {
  // Reset before any return, so a caller that gets false holds no values from an earlier call.
  equipped = false;
  optionDefinition = nullptr;
  overrideColorVariationSet = nullptr;
  colorVariationIndex = 0;
  const auto slot = groupIdToSlot ? groupIdToSlot.GetOrDefault(*group->GetId()) : nullptr;
  if (!slot) return false;

  equipped = slot->Equipped;
  if (equipped) {
    // An unequipped slot skips this: the result is true with no option, though its override set is
    // still read below.
    optionDefinition = CharacterRecipe::GetOptionDefinition(slot->OptionDefinitionId);
  } else if (!group->HasNoneOption()) {
    throw Error("Slot for group " + *group->GetId() +
                " which does not have a none option is marked as unequipped. The slot should have been dropped using "
                "CharacterRecipe's DropSlot method instead.");
  }

  overrideColorVariationSet = GetColorVariationSetSafe(slot->OverrideColorVariationSetId);
  Ref<ColorVariationSet> shown = overrideColorVariationSet;
  if (!shown && optionDefinition) shown = optionDefinition->GetColorVariationSet();
  // With three variations a saved index of 5 becomes 2 and -1 becomes 0; an empty set also gives
  // 0. When no set shows, the saved index is ignored.
  if (shown) colorVariationIndex = std::max(0, std::min(slot->ColorVariationIndex, shown->GetVariations().Count() - 1));
  return true;
}

bool TryGetSlotData(const GroupIdToSlotMap& groupIdToSlot, Ref<CharacterCustomizationGroup> group, bool& equipped,
                    Ref<CharacterOption>& optionDefinition) {
  Ref<ColorVariationSet> set;
  int index = 0;
  return TryGetSlotData(groupIdToSlot, group, equipped, optionDefinition, set, index);
}

Ref<ICharacterOption> MakeOption(Shared<CharacterCustomizationSlot> slot) {
  const Ref<CharacterOption> definition = CharacterRecipe::GetOptionDefinition(slot->OptionDefinitionId);
  // Without a strategy the shared definition itself is worn. The slot's id must resolve, since the
  // definition is used straight away.
  const auto strategy = definition->GetSlotOptionConversionStrategy();
  return strategy ? strategy->ConvertToOption(definition, slot) : Ref<ICharacterOption>(definition);
}

Ref<ColorVariationSet> GetColorVariationSetSafe(const Text& colorVariationSetId) {
  if (!colorVariationSetId) return nullptr;
  return CatalogIndex::Instance()->GetColorVariationSetCatalog()->GetEntry(colorVariationSetId);
}

}  // namespace Corvane::World::CharacterCustomizationSlotUtils
