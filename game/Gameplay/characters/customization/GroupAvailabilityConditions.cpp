// What decides whether the creator offers a group or an option. Content names the two classes whose names other
// conditions have too in full: "Corvane.World.Customization.LogicalOperatorCondition".

#include "game/Gameplay/characters/customization/CharacterCustomizationSlotUtils.h"
#include "game/Gameplay/maps/LevelEditorHelper.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/customization/CharacterBodyOptions.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/util/LogicalOperatorType.h"

namespace Corvane::World::Customization {

// Evaluate never reads the slots it is given, so no change of clothes can turn the answer to true.
class AlwaysFalseCondition : public GroupAvailabilityCondition {
  bool Evaluate(const GroupIdToSlotMap&) const override { return false; }

  FIELDS(GroupAvailabilityCondition)
};

class LevelEditorCondition : public GroupAvailabilityCondition {
  // Both sides are flags, so one class covers two cases. Left at false, _shouldBeActive makes this
  // hold while the level editor is inactive; set to true, it holds only while the editor is
  // active.
  bool Evaluate(const GroupIdToSlotMap&) const override { return _shouldBeActive == LevelEditorHelper::IsActive(); }

  bool _shouldBeActive = false;

  FIELDS(GroupAvailabilityCondition, _shouldBeActive)
};

class LogicalOperatorCondition : public GroupAvailabilityCondition {
  bool Evaluate(const GroupIdToSlotMap& groupIdToSlot) const override {
    // A member may be a LogicalOperatorCondition too, so content can nest them to any depth. The
    // members all get the same map, and none may be left unset, as each is called without a check.
    return EvaluateBackwards(_conditions, _logicalOperatorType,
                             [&](const auto& member) { return member->Evaluate(groupIdToSlot); });
  }

  List<Shared<GroupAvailabilityCondition>> _conditions;
  LogicalOperatorType _logicalOperatorType = LogicalOperatorType::And;

  FIELDS(GroupAvailabilityCondition, _conditions, _logicalOperatorType)
};

/// Base of the conditions that look at what is worn.
class CharacterCustomizationGroupToSlotCondition : public GroupAvailabilityCondition {
 protected:
  /// None without a slot, and for an empty one.
  static Ref<CharacterOption> FindWorn(const GroupIdToSlotMap& groupIdToSlot, Ref<CharacterCustomizationGroup> group) {
    // TryGetSlotData answers three things: whether there is a slot, whether something is equipped
    // in it, and what that is. An option counts as worn only when the first two are both true.
    bool equipped = false;
    Ref<CharacterOption> option;
    const bool hasSlot = CharacterCustomizationSlotUtils::TryGetSlotData(groupIdToSlot, group, equipped, option);
    return hasSlot && equipped ? option : nullptr;
  }

  static Ref<CharacterBodyHeightOption> FindBodyHeight(const GroupIdToSlotMap& groupIdToSlot) {
    const auto& catalogs = CatalogIndex::Instance()->GetCharacterCustomization();
    // The catalogs name the group that holds the body height, and the option worn in it describes
    // the body. Callers have to check for none before they ask it anything.
    return FindWorn(groupIdToSlot, catalogs.GetBodyHeightGroup()).As<CharacterBodyHeightOption>();
  }

  FIELDS(GroupAvailabilityCondition)
};

class BodyTypeCondition : public CharacterCustomizationGroupToSlotCondition {
  bool Evaluate(const GroupIdToSlotMap& groupIdToSlot) const override {
    const Ref<CharacterBodyHeightOption> body = FindBodyHeight(groupIdToSlot);
    // A character without a body height counts as no match, not as an error. With _shouldMatch
    // false the condition then holds, because false == false; with true it fails.
    return (body && _bodyTypes.Contains(body->GetBodyType())) == _shouldMatch;
  }

  List<BodyType> _bodyTypes;
  bool _shouldMatch = false;

  FIELDS(CharacterCustomizationGroupToSlotCondition, _bodyTypes, _shouldMatch)
};

class HasOptionCondition : public CharacterCustomizationGroupToSlotCondition {
  bool Evaluate(const GroupIdToSlotMap& groupIdToSlot) const override {
    const Ref<CharacterOption> worn = FindWorn(groupIdToSlot, _group);
    // With the default of true, one of _options has to be worn in _group. Set to false, it asks
    // that none of them is, which an empty slot fulfils as well.
    return (worn && _options.Contains(worn)) == _shouldHaveOption;
  }

  List<Ref<CharacterOption>> _options;
  Ref<CharacterCustomizationGroup> _group;
  bool _shouldHaveOption = true;

  FIELDS(CharacterCustomizationGroupToSlotCondition, _options, _group, _shouldHaveOption)
};

class IsKlwCharacterCondition : public CharacterCustomizationGroupToSlotCondition {
  bool Evaluate(const GroupIdToSlotMap& groupIdToSlot) const override {
    const Ref<CharacterBodyHeightOption> body = FindBodyHeight(groupIdToSlot);
    // The check for a body comes first, so without one the left side is false and the answer is
    // the opposite of _shouldBeKlwCharacter.
    return (body && body->IsKlwCharacter()) == _shouldBeKlwCharacter;
  }

  bool _shouldBeKlwCharacter = false;

  FIELDS(CharacterCustomizationGroupToSlotCondition, _shouldBeKlwCharacter)
};

class IsSpecificKlwCharacterCondition : public CharacterCustomizationGroupToSlotCondition {
  bool Evaluate(const GroupIdToSlotMap& groupIdToSlot) const override {
    const Ref<CharacterBodyHeightOption> body = FindBodyHeight(groupIdToSlot);
    // There is no flag to reverse this one. An option whose IsKlwCharacter is false never matches,
    // even when it is the one named in _specificKLWCharacter, and a missing body fails before the
    // comparison.
    return body && body->IsKlwCharacter() && body == _specificKLWCharacter;
  }

  Ref<CharacterBodyHeightOption> _specificKLWCharacter;

  FIELDS(CharacterCustomizationGroupToSlotCondition, _specificKLWCharacter)
};

REGISTER(AlwaysFalseCondition)
REGISTER(LevelEditorCondition)
REGISTER(LogicalOperatorCondition)
REGISTER(CharacterCustomizationGroupToSlotCondition)
REGISTER(BodyTypeCondition)
REGISTER(HasOptionCondition)
REGISTER(IsKlwCharacterCondition)
REGISTER(IsSpecificKlwCharacterCondition)

}  // namespace Corvane::World::Customization
