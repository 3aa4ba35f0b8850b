#pragma once

#include "game/data/saved/CharacterRecipe.h"

namespace Corvane::World {
class ICharacterOption;
}

/// Reads what a recipe says of one group.
namespace Corvane::World::CharacterCustomizationSlotUtils {

/// False when the map has no slot for the group. The index is clamped to the set that shows. Throws for an empty slot
/// of a group that can't be left empty.
bool TryGetSlotData(const GroupIdToSlotMap& groupIdToSlot, Ref<CharacterCustomizationGroup> group, bool& equipped,
                    Ref<CharacterOption>& optionDefinition, Ref<ColorVariationSet>& overrideColorVariationSet,
                    int& colorVariationIndex);
bool TryGetSlotData(const GroupIdToSlotMap& groupIdToSlot, Ref<CharacterCustomizationGroup> group, bool& equipped,
                    Ref<CharacterOption>& optionDefinition);

/// What an equipped slot wears, with the player's own pictures. Whoever puts such a one on has to adopt it.
Ref<ICharacterOption> MakeOption(Shared<CharacterCustomizationSlot> slot);

/// None for an absent id.
Ref<ColorVariationSet> GetColorVariationSetSafe(const Text& colorVariationSetId);

}  // namespace Corvane::World::CharacterCustomizationSlotUtils
