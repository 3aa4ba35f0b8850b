#pragma once

#include "engine/assets/Asset.h"
#include "engine/types/Fields.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class CharacterCustomizationGroup;
class CharacterOption;

/// An option with a chance of its own, from 0 to 1.
class OptionEquipProperties : public Record {
 public:
  Ref<CharacterOption> GetOption() const { return _option; }
  float GetEquipChance() const { return _equipChance; }

 private:
  Ref<CharacterOption> _option;
  float _equipChance = 0;

  FIELDS(Record, _option, _equipChance)
};

/// The chance that a group is worn; as an influence, what that chance is multiplied by.
class GroupEquipProperties : public Record {
 public:
  Ref<CharacterCustomizationGroup> GetGroup() const { return _group; }
  float GetEquipChance() const { return _equipChance; }

 private:
  Ref<CharacterCustomizationGroup> _group;
  float _equipChance = 1;

  FIELDS(Record, _group, _equipChance)
};

/// How the dice treat one group. Options and colours that have no chance of their own share what is left.
class GroupEquipPropertiesWithInfluence : public GroupEquipProperties {
 public:
  bool GetRandomizeColor() const { return _randomizeColor; }
  ReadOnlyList<float> GetIndexBasedColorSelectionChances() const { return _indexBasedColorSelectionChances; }
  ReadOnlyList<OptionEquipProperties> GetOptionsWithCustomChance() const { return _optionsWithCustomChance; }
  ReadOnlyList<GroupEquipProperties> GetInfluencesGroups() const { return _influencesGroups; }

 private:
  bool _randomizeColor = false;
  List<float> _indexBasedColorSelectionChances;  // of colour 0, 1, 2 and so on
  List<OptionEquipProperties> _optionsWithCustomChance;
  List<GroupEquipProperties> _influencesGroups;  // while this one is worn

  FIELDS(GroupEquipProperties, _randomizeColor, _indexBasedColorSelectionChances, _optionsWithCustomChance,
         _influencesGroups)
};

/// The groups in the order in which the dice decide them.
class RandomizedCharacterConfig : public Asset {
 public:
  ReadOnlyList<GroupEquipPropertiesWithInfluence> GetEquipChancePerGroup() const { return _equipChancePerGroup; }
  /// Of its last entry, or -1.
  int FindGroupIndex(Ref<CharacterCustomizationGroup> group) const;

 private:
  List<GroupEquipPropertiesWithInfluence> _equipChancePerGroup;

  FIELDS(Asset, _equipChancePerGroup)
};

}  // namespace Corvane::World
