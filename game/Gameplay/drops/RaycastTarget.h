#pragma once

#include <functional>

#include "game/Gameplay/drops/RaycastSource.h"

namespace Engine {
class Collider;
}

namespace Corvane::World {

/// A place of its prop that can receive others. With a surface on its object they land there; without one it hears
/// of them hovering over it, as a mouth does.
class RaycastTarget : public PropTag {
 public:
  MEMBER_ENUM(Face, BackFace, FrontFace);
  using DynamicCondition = std::function<bool(Ref<PropComponent> thisProp, Ref<PropComponent> otherProp)>;

  /// Left out in content, the nearest one on its object or above, within the prop.
  Ref<Collider> GetCollider() const;
  /// That of its object, or none.
  Ref<PropParent> GetSurface() const { return _surface; }
  /// Of a target to hover over: the surface that takes whatever is let go meanwhile, or none.
  Ref<PropParent> GetReceiver() const { return _receiver; }
  /// Without it only a source inside the collider finds it.
  bool CanBeHitFromAbove() const { return _canBeHitFromAbove; }
  /// That of the face of its prop that stands for it among hits at one distance.
  int GetSortingOrder() const;

  /// Both with its own prop and the source's.
  bool CheckCondition(Ref<PropComponent> thisProp, Ref<PropComponent> otherProp, Ref<RaycastSource> source) const;
  /// Whether, having refused, it hides what lies behind it.
  bool CanBeAddedToFallDownAreas(Ref<PropComponent> thisProp, Ref<PropComponent> otherProp) const;
  /// For other tags. Of several, the last one's answer counts.
  Connection AddDynamicCondition(DynamicCondition condition);

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void OnDespawn() override;

 private:
  Ref<Collider> _collider;
  Shared<PropInteractionCondition> _condition;
  RaycastTargetType _raycastTargetType = RaycastTargetType::Default;
  Face _sortingOrderSource = Face::BackFace;
  bool _canBeHitFromAbove = true;
  Shared<PropInteractionCondition> _addToFallDownAreasCondition;
  Ref<PropParent> _receiver;

  Ref<PropParent> _surface;
  Event<Ref<PropComponent>, Ref<PropComponent>> _dynamicConditions;  // each writes the answer
  mutable bool _dynamicAnswer = true;

  FIELDS(PropTag, _collider, _condition, _raycastTargetType, _sortingOrderSource, _canBeHitFromAbove,
         _addToFallDownAreasCondition, _receiver)
};

}  // namespace Corvane::World
