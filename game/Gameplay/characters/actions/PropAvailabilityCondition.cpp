#include "game/Gameplay/characters/actions/PropAvailabilityCondition.h"

#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"
#include "game/Gameplay/surfaces/ChildCountConditionUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/customization/CharacterOption.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/util/LogicalOperatorType.h"

namespace Corvane::World {

bool PropAvailabilityCondition::CanInvoke(Ref<PropComponent> characterProp, Ref<PropComponent> actionHolderProp) const {
  if (_checkCharacterProp && !CanInvoke(characterProp)) return false;
  return !_checkActionHolderProp || !actionHolderProp || CanInvoke(actionHolderProp);
}

// The props' own interactions have conditions with some of these names.
namespace Availability {

/// Of every surface of the prop.
class ChildCountCondition : public PropAvailabilityCondition {
  bool CanInvoke(Ref<PropComponent> prop) const override {
    return ChildCountConditionUtils::Evaluate(prop->GetTags().GetPropParents(), _targetChildCount, _mode);
  }

  ChildCountConditionUtils::Mode _mode = ChildCountConditionUtils::Mode::NoChildren;
  int _targetChildCount = 0;

  FIELDS(PropAvailabilityCondition, _mode, _targetChildCount)
};

REGISTER(ChildCountCondition)

}  // namespace Availability

class EquippedWithOptionCondition : public PropAvailabilityCondition {
  bool CanInvoke(Ref<PropComponent> prop) const override {
    const Ref<CharacterCustomizationComponent> customization = prop->GetCharacterCustomizationComponent();
    Shared<CharacterCustomizationSlot> slot;
    if (!customization || !customization->GetUnsavedCharacterRecipe()->TryGetSlot(_option->GetGroup(), slot))
      return false;
    return slot->Equipped && slot->OptionDefinitionId == _option->GetId();
  }

  Ref<CharacterOption> _option;

  FIELDS(PropAvailabilityCondition, _option)
};

class IsOnStandableSurfaceCondition : public PropAvailabilityCondition {
  bool CanInvoke(Ref<PropComponent> prop) const override {
    const Ref<PropParent> surface = prop ? prop->GetParentSurface() : nullptr;
    return surface && surface->GetProp()->HasLabel(PropLabel::Standable) &&
           surface->GetVisualType() == ParentVisualType::Default;
  }

  FIELDS(PropAvailabilityCondition)
};

/// Combines conditions. Its own fields say at which props all of them look; those of the members don't count.
class LogicalAvailabilityCondition : public PropAvailabilityCondition {
  bool CanInvoke(Ref<PropComponent> prop) const override {
    return EvaluateInOrder(_conditions, _logicalOperatorType,
                           [&](const auto& member) { return member->CanInvoke(prop); });
  }

  List<Shared<PropAvailabilityCondition>> _conditions;
  LogicalOperatorType _logicalOperatorType = LogicalOperatorType::And;

  FIELDS(PropAvailabilityCondition, _conditions, _logicalOperatorType)
};

REGISTER(PropAvailabilityCondition)
REGISTER(EquippedWithOptionCondition)
REGISTER(IsOnStandableSurfaceCondition)
REGISTER(LogicalAvailabilityCondition)

}  // namespace Corvane::World
