/*
 * Searches the group list from its end, so the last entry for a group wins and the index runs down
 * to -1 when none matches, and registers the configuration's types.
 */
#include "game/screens/creator/RandomizedCharacterConfig.h"

#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/customization/CharacterOption.h"

namespace Corvane::World {

int RandomizedCharacterConfig::FindGroupIndex(Ref<CharacterCustomizationGroup> group) const {
  int index = _equipChancePerGroup.Count() - 1;
  while (index >= 0 && _equipChancePerGroup[index].GetGroup() != group) --index;
  return index;
}

REGISTER(OptionEquipProperties)
REGISTER(GroupEquipProperties)
REGISTER(GroupEquipPropertiesWithInfluence)
REGISTER(RandomizedCharacterConfig)

}  // namespace Corvane::World
