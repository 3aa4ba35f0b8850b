// Conditions on what a prop rests on, and on what rests on it.

#include "engine/queries/Queries.h"
#include "game/Gameplay/conditions/InteractionCondition.h"
#include "game/Gameplay/surfaces/ChildCountConditionUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/util/CollectionExtensions.h"

namespace Corvane::World {

/// Asks its condition with the prop and the one that it rests on. Fails for a prop that rests on nothing.
class CheckParentCondition : public ThisOtherPropInteractionCondition {
  bool CanInvoke(Ref<PropComponent> prop) const override {
    return _condition && prop->GetParentProp() && _condition->CanInvoke(prop, prop->GetParentProp());
  }

  Shared<PropInteractionCondition> _condition;

  FIELDS(ThisOtherPropInteractionCondition, _condition)
};

/// Fails for a prop that rests on nothing.
class ParentPropCatalogEntryCondition : public ThisOtherPropInteractionCondition {
  bool CanInvoke(Ref<PropComponent> prop) const override {
    const Ref<PropComponent> parent = prop->GetParentProp();
    return parent && (parent->GetPropCatalogEntry() == _propCatalogEntry) == _shouldMatch;
  }

  Ref<PropCatalogEntry> _propCatalogEntry;
  bool _shouldMatch = false;

  FIELDS(ThisOtherPropInteractionCondition, _propCatalogEntry, _shouldMatch)
};

/// Asks its condition with the prop and each of its children. In a hierarchy the whole test is made on each child too,
/// so that there a childless one answers `_shouldPassIfNoChildren`.
class CheckChildrenCondition : public ThisOtherPropInteractionCondition {
  MEMBER_ENUM(Mode, All, Any, AllHierarchy, AnyHierarchy);

  bool CanInvoke(Ref<PropComponent> prop) const override {
    if (prop->GetChildren().IsEmpty()) return _shouldPassIfNoChildren;
    if (!_condition) return false;

    const bool deciding = _mode == Mode::Any || _mode == Mode::AnyHierarchy;
    const bool goesDeeper = _mode == Mode::AllHierarchy || _mode == Mode::AnyHierarchy;
    for (Ref<PropComponent> child : prop->GetChildren().Backwards()) {
      if (_condition->CanInvoke(prop, child) == deciding) return deciding;
      if (goesDeeper && CanInvoke(child) == deciding) return deciding;
    }
    return !deciding;
  }

  Mode _mode = Mode::All;
  bool _shouldPassIfNoChildren = true;
  Shared<PropInteractionCondition> _condition;

  FIELDS(ThisOtherPropInteractionCondition, _mode, _shouldPassIfNoChildren, _condition)
};

/// On each surface of the prop, or on each of those named, whatever the props.
class ChildCountCondition : public ThisOtherPropInteractionCondition {
  bool CanInvoke(Ref<PropComponent> thisProp, Ref<PropComponent> otherProp) const override {
    if (!_checkSpecificSurfaces) return ThisOtherPropInteractionCondition::CanInvoke(thisProp, otherProp);
    return ChildCountConditionUtils::Evaluate(_surfacesToCheck, _targetChildCount, _mode);
  }

  bool CanInvoke(Ref<PropComponent> prop) const override {
    return ChildCountConditionUtils::Evaluate(prop->GetTags().GetPropParents(), _targetChildCount, _mode);
  }

  ChildCountConditionUtils::Mode _mode = ChildCountConditionUtils::Mode::NoChildren;
  int _targetChildCount = 0;
  bool _checkSpecificSurfaces = false;
  List<Ref<PropParent>> _surfacesToCheck;

  FIELDS(ThisOtherPropInteractionCondition, _mode, _targetChildCount, _checkSpecificSurfaces, _surfacesToCheck)
};

/// Tells a drop from the restoring of a saved room.
class ArePropChildrenLoadedCondition : public ThisOtherPropInteractionCondition {
  bool CanInvoke(Ref<PropComponent> prop) const override {
    return prop && prop->HasLoadedChildren() == _shouldChildrenBeLoaded;
  }

  bool _shouldChildrenBeLoaded = true;

  FIELDS(ThisOtherPropInteractionCondition, _shouldChildrenBeLoaded)
};

/// Keeps characters, and whatever holds one, off things that can't bear them. It stands on the surface that would take
/// the other prop, or on the attach point of a prop that would be put on the other.
class CharacterRideablePropCondition : public PropInteractionCondition {
  MEMBER_ENUM(CheckMode, Surface, AttachPoint);

  bool CanInvoke(Ref<PropComponent> thisProp, Ref<PropComponent> otherProp) const override {
    if (!otherProp) return false;
    switch (_checkMode) {
      case CheckMode::Surface:
        return PropHasLabels(thisProp) || !HasAnyCharacterInHierarchy(otherProp);
      case CheckMode::AttachPoint:
        if (!_isHoldable && otherProp->HasLabel(PropLabel::Character)) return false;
        return !HasAnyCharacterInHierarchy(thisProp) || PropHasLabels(otherProp);
    }
    throw OutOfRangeError();
  }

  /// The prop and all that bears it have one of them each.
  bool PropHasLabels(Ref<PropComponent> prop) const {
    for (; prop; prop = prop->GetParentProp()) {
      const List<PropLabel> labels = prop->GetPropCatalogEntry()->GetLabels().GetLabels(LabelsListType::All);
      if (!CollectionExtensions::ContainsAny(labels, _validLabels)) return false;
    }
    return true;
  }

  static bool HasAnyCharacterInHierarchy(Ref<PropComponent> prop) {
    return prop->GetCharacterPropComponent() ||
           CollectionExtensions::FindIndex(prop->GetChildren(), &HasAnyCharacterInHierarchy) >= 0;
  }

  List<PropLabel> _validLabels = {PropLabel::Standable, PropLabel::Seatable};
  CheckMode _checkMode = CheckMode::Surface;
  bool _isHoldable = false;

  FIELDS(PropInteractionCondition, _validLabels, _checkMode, _isHoldable)
};

/// Whether a ray from the prop meets a collider.
class RaycastHitCondition : public ThisOtherPropInteractionCondition {
  bool CanInvoke(Ref<PropComponent> prop) const override {
    if (!_collider) return false;
    List<RayHit> hits;
    const QueryFilter filter = {.Layers = 1 << _collider->GetOwner()->GetLayer(), .WithTriggers = false};
    Queries::RayCast(prop->GetTransform()->GetPosition(), _raycastDirection, _maxDistance, filter, hits);
    return CollectionExtensions::Contains(hits, [&](const RayHit& hit) { return hit.Collider == _collider; });
  }

  Ref<Collider> _collider;
  Vector2 _raycastDirection;
  float _maxDistance = 0;

  FIELDS(ThisOtherPropInteractionCondition, _collider, _raycastDirection, _maxDistance)
};

REGISTER(CheckParentCondition)
REGISTER(ParentPropCatalogEntryCondition)
REGISTER(CheckChildrenCondition)
REGISTER(ChildCountCondition)
REGISTER(ArePropChildrenLoadedCondition)
REGISTER(CharacterRideablePropCondition)
REGISTER(RaycastHitCondition)

}  // namespace Corvane::World
