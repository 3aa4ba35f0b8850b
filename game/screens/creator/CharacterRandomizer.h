#pragma once

#include <vector>

#include "game/screens/creator/RandomizedCharacterConfig.h"

namespace Corvane::World {

class CharacterCustomizationOptionsTab;
class CharacterCustomizationState;
class DisplayableGroup;
class DisplayableOption;
struct CharacterRecipe;

/// The dice: dresses the creator's character by chance, in what the player owns.
class CharacterRandomizer {
 public:
  /// For a value from 0 to 1. None when nothing of the group is owned.
  static Shared<DisplayableOption> GetRandomOption(Shared<CharacterRecipe> recipe, Shared<DisplayableGroup> group,
                                                   const GroupEquipPropertiesWithInfluence& entry, float value);
  /// For a value from 0 to 1; always one of the option's colours.
  static int GetRandomColorIndexForOption(Ref<CharacterOption> option, const GroupEquipPropertiesWithInfluence& entry,
                                          float value);

  explicit CharacterRandomizer(Ref<RandomizedCharacterConfig> config) : _config(config) {}

  /// Changes the working recipe and the tabs. The caller lets the preview show it.
  void EquipWithRandomOptions(Ref<CharacterCustomizationState> state);

 private:
  void TakeTurn(Ref<CharacterCustomizationState> state, int groupIndex);
  void InfluenceOtherGroups(const GroupEquipPropertiesWithInfluence& entry);
  static void Equip(Ref<CharacterCustomizationState> state, Shared<CharacterCustomizationOptionsTab> tab,
                    Ref<CharacterOption> option, const GroupEquipPropertiesWithInfluence& entry);
  static void FollowWithColorPanel(Ref<CharacterCustomizationState> state, Shared<DisplayableOption> option);

  Ref<RandomizedCharacterConfig> _config;
  std::vector<float> _groupEquipChances;  // of this throw, one for each entry
};

}  // namespace Corvane::World
