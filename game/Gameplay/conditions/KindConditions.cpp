// Conditions on what a prop is.

#include "game/Gameplay/combining/CombinerManager.h"
#include "game/Gameplay/conditions/InteractionCondition.h"
#include "game/Gameplay/eating/FoodPropComponent.h"
#include "game/Gameplay/props/SerializedType.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/data/props/PropCatalogEntry.h"

namespace Corvane::World {

class IsPropCondition : public ThisOtherPropInteractionCondition {
  bool CanInvoke(Ref<PropComponent> prop) const override { return prop->GetPropCatalogEntry() == _propCatalogEntry; }

  Ref<PropCatalogEntry> _propCatalogEntry;

  FIELDS(ThisOtherPropInteractionCondition, _propCatalogEntry)
};

/// `None` asks for a prop without labels.
class PropHasLabelCondition : public ThisOtherPropInteractionCondition {
  bool CanInvoke(Ref<PropComponent> prop) const override {
    if (_propLabel != PropLabel::None) return prop->HasLabel(_propLabel);
    return prop->GetPropCatalogEntry()->GetLabels().Count(LabelsListType::All) == 0;
  }

  PropLabel _propLabel = PropLabel::None;

  FIELDS(ThisOtherPropInteractionCondition, _propLabel)
};

/// Food without a tag that says how it tastes is `Normal`.
class FoodTypeCondition : public ThisOtherPropInteractionCondition {
  bool CanInvoke(Ref<PropComponent> prop) const override {
    const bool isFood = prop->GetFoodPropComponent() || prop->HasLabel(PropLabel::Food);
    return isFood && FoodPropComponent::GetFoodTypeOf(prop) == _foodType;
  }

  FoodType _foodType = FoodType::Normal;

  FIELDS(ThisOtherPropInteractionCondition, _foodType)
};

class IsPropSizeCondition : public ThisOtherPropInteractionCondition {
  bool CanInvoke(Ref<PropComponent> prop) const override {
    return prop->GetPropCatalogEntry()->GetSize() == _targetSize;
  }

  PropSize _targetSize = PropSize::Auto;

  FIELDS(ThisOtherPropInteractionCondition, _targetSize)
};

/// Whether furniture has room for the other prop: for people and small things, but not for what is as large as itself,
/// such as a wheelchair or a horse, nor for a small thing that carries somebody large. What only the builder moves has
/// its own rules.
class FitsOnFurnitureCondition : public PropInteractionCondition {
  bool CanInvoke(Ref<PropComponent> thisProp, Ref<PropComponent> otherProp) const override {
    if (!otherProp) return true;
    if (!_takesAnybody && IsOrCarries(otherProp, &IsAlive)) return false;
    if (otherProp->GetCharacterPropComponent() || !otherProp->IsMovableByUser()) return true;
    const bool isThere = otherProp->GetParentProp() == thisProp;  // somebody may have sat down on it since
    return isThere ? !IsLarge(otherProp) : !IsOrCarries(otherProp, &IsLarge);
  }

  static bool IsOrCarries(Ref<PropComponent> prop, const PropPredicate& predicate) {
    return predicate(prop) || prop->GetChildrenCount(predicate) > 0;
  }
  static bool IsAlive(Ref<PropComponent> prop) {
    return prop->GetCharacterPropComponent() || prop->HasLabel(PropLabel::Pet);
  }
  static bool IsLarge(Ref<PropComponent> prop) { return prop->GetPropCatalogEntry()->GetSize() == PropSize::Large; }

  bool _takesAnybody = true;  // people and pets

  FIELDS(PropInteractionCondition, _takesAnybody)
};

class PropHasTagCondition : public ThisOtherPropInteractionCondition {
  bool CanInvoke(Ref<PropComponent> prop) const override {
    const Type& type = _tagType.GetType();
    return (_includeDerivedTag ? prop->HasTagOrDerived(type) : prop->HasTag(type)) == _shouldHaveTag;
  }

  SerializedType<PropTag> _tagType;
  bool _shouldHaveTag = true;
  bool _includeDerivedTag = false;

  FIELDS(ThisOtherPropInteractionCondition, _tagType, _shouldHaveTag, _includeDerivedTag)
};

class IsMapPropCondition : public ThisOtherPropInteractionCondition {
  bool CanInvoke(Ref<PropComponent> prop) const override { return prop->GetMapComponent() != nullptr; }

  FIELDS(ThisOtherPropInteractionCondition)
};

/// By all of those named.
class MovableByCondition : public ThisOtherPropInteractionCondition {
  bool CanInvoke(Ref<PropComponent> prop) const override {
    return prop->GetMovableComponent() && HasFlag(prop->GetMovableComponent()->GetMovableBy(), _movableBy);
  }

  UserType _movableBy = {};

  FIELDS(ThisOtherPropInteractionCondition, _movableBy)
};

/// Whether a finger carries the prop, or is letting it go right now. What falls by itself fails.
class IsDraggedCondition : public ThisOtherPropInteractionCondition {
  bool CanInvoke(Ref<PropComponent> prop) const override {
    return prop->GetGameplaySession()->GetActiveDrags().Contains(prop->GetMovableComponent());
  }

  FIELDS(ThisOtherPropInteractionCondition)
};

/// Of the other prop only; passes without one.
class IsCharacterCondition : public PropInteractionCondition {
  bool CanInvoke(Ref<PropComponent>, Ref<PropComponent> otherProp) const override {
    return !otherProp || (otherProp->GetCharacterPropComponent() != nullptr) == _shouldBeCharacter;
  }

  bool _shouldBeCharacter = false;

  FIELDS(PropInteractionCondition, _shouldBeCharacter)
};

class IsCombinableCondition : public PropInteractionCondition {
  bool CanInvoke(Ref<PropComponent> thisProp, Ref<PropComponent> otherProp) const override {
    return otherProp && thisProp->GetGameplaySession()->GetCombinerManager()->AreItemsCombinable(thisProp, otherProp);
  }

  FIELDS(PropInteractionCondition)
};

class IsMirroredCondition : public ThisOtherInteractionCondition {
  bool CanInvoke(Ref<PropTag> tag) const override { return tag->GetProp()->IsMirrored() == _shouldBeMirrored; }

  bool _shouldBeMirrored = false;

  FIELDS(ThisOtherInteractionCondition, _shouldBeMirrored)
};

/// Fails for a tag that is no surface.
class ParentVisualTypeCondition : public ThisOtherInteractionCondition {
  bool CanInvoke(Ref<PropTag> tag) const override {
    const Ref<PropParent> surface = tag.As<PropParent>();
    return surface && surface->GetVisualType() == _parentVisualType;
  }

  ParentVisualType _parentVisualType = ParentVisualType::Default;

  FIELDS(ThisOtherInteractionCondition, _parentVisualType)
};

REGISTER(IsPropCondition)
REGISTER(PropHasLabelCondition)
REGISTER(FoodTypeCondition)
REGISTER(IsPropSizeCondition)
REGISTER(FitsOnFurnitureCondition)
REGISTER(PropHasTagCondition)
REGISTER(IsMapPropCondition)
REGISTER(MovableByCondition)
REGISTER(IsDraggedCondition)
REGISTER(IsCharacterCondition)
REGISTER(IsCombinableCondition)
REGISTER(IsMirroredCondition)
REGISTER(ParentVisualTypeCondition)

}  // namespace Corvane::World
