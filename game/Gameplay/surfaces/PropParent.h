#pragma once

#include <functional>

#include "game/Gameplay/props/PropTag.h"
#include "game/Gameplay/rendering/RenderFollowTarget.h"
#include "game/data/props/ParentVisualType.h"

namespace Corvane::World {

/// The surface that takes a dropped prop, and where in the world.
struct FallTarget {
  Ref<PropParent> Surface;
  Vector3 Position;
};

/// Base of everything that props rest on: a floor, a shelf, a seat, a hook. Of each event the calls that content sets
/// come first.
class PropParent : public PropTag {
 public:
  /// Below zero when the first is drawn behind the second.
  using Comparison = std::function<int(Ref<PropComponent> first, Ref<PropComponent> second)>;

  /// At the start of its fall already.
  Event<Ref<PropComponent>> OnChildAdded;
  /// After OnChildAdded, when it was put there directly, as by restoring.
  Event<Ref<PropComponent>> OnChildAddedWithoutFalling;
  /// At the end of an animated fall.
  Event<Ref<PropComponent>> OnChildLanded;
  Event<Ref<PropComponent>> OnChildRemoved;

  /// In the order of arrival.
  const ReadOnlyList<Ref<PropComponent>>& GetChildren() const { return _children; }

  /// Takes the child, whatever the conditions say, and lets it fall to `worldPosition - offset`. The offset is that of
  /// its attach point.
  void ForceAddChild(Ref<PropComponent> child, Vector3 worldPosition, bool animate, Vector3 offset = {});
  /// Takes it where it is. Throws InvalidOperationError for one that is here already.
  void ForceAddChildWithoutFalling(Ref<PropComponent> child);
  /// For the child, which calls it when it leaves.
  void RemoveChild(Ref<PropComponent> child);
  /// Where a prop goes that is dropped here: to just that point, unless a container chooses one of its own.
  virtual FallTarget GetPropParentWithFallPosition(Ref<PropComponent> childProp, Vector3 worldPosition);

  void InvokeOnChildAddedEvents(Ref<PropComponent> child);
  void InvokeOnChildAddedWithoutFallingEvents(Ref<PropComponent> child);
  void InvokeOnChildLandedEvents(Ref<PropComponent> child);
  void InvokeOnChildRemovedEvents(Ref<PropComponent> child);

  /// The beds of a mirrored prop face the other way.
  ParentVisualType GetVisualType() const;
  RenderFollowTarget GetRenderFollowTarget() const { return _renderFollowTarget; }
  void SetRenderFollowTarget(RenderFollowTarget target) { _renderFollowTarget = target; }
  bool GetBounceAnimationEnabled() const { return _bounceAnimationEnabled; }
  void SetBounceAnimationEnabled(bool isEnabled) { _bounceAnimationEnabled = isEnabled; }
  /// Keeps the children upright. A surface that follows a joint, as a hand does, turns with it while this is off.
  bool GetLockChildRotation() const { return _lockChildRotation; }
  void SetLockChildRotation(bool isLocked);
  /// Pins their attach points to the surface's position. It starts as the lock of their rotation.
  bool GetLockChildPosition() const { return _lockChildPosition; }
  void SetLockChildPosition(bool isLocked) { _lockChildPosition = isLocked; }
  /// Orders the children for drawing in place of their heights. Usually none.
  const Comparison& GetCustomSortingOrderComparison() const { return _customSortingOrderComparison; }
  void SetCustomSortingOrderComparison(Comparison comparison) { _customSortingOrderComparison = std::move(comparison); }

 protected:
  PropParent() = default;

  void OnInit(Shared<SavedProp> savedProp) override;
  void OnPropLoaded() override;

  /// Counts one that rests on another surface as a child of this one too.
  void ListChild(Ref<PropComponent> child);

 private:
  /// False when the child is despawning, or whoever heard of its new parent has taken it elsewhere.
  bool TakeChild(Ref<PropComponent> child);

  AuthoredEvent<> _onChildAdded;
  RenderFollowTarget _renderFollowTarget = RenderFollowTarget::BackFace;
  bool _lockChildRotation = false;
  AuthoredEvent<Ref<PropComponent>> _onPropChildLoaded;  // for each child, when the prop has been restored
  AuthoredEvent<Ref<PropComponent>> _onChildAddedWithProp;
  AuthoredEvent<Ref<PropComponent>> _onChildAddedWithoutFalling;
  AuthoredEvent<Ref<PropComponent>> _onChildLanded;
  AuthoredEvent<Ref<PropComponent>> _onChildRemoved;
  ParentVisualType _visualType = ParentVisualType::Default;
  bool _neverAnimate = false;

  List<Ref<PropComponent>> _children;
  bool _bounceAnimationEnabled = true;
  bool _lockChildPosition = false;
  Comparison _customSortingOrderComparison;

  FIELDS(PropTag, _onChildAdded, _renderFollowTarget, _lockChildRotation, _onPropChildLoaded, _onChildAddedWithProp,
         _onChildAddedWithoutFalling, _onChildLanded, _onChildRemoved, _visualType, _neverAnimate)
};

/// An area on which props stay where they come down.
class Surface : public PropParent {
  FIELDS(PropParent)
};

}  // namespace Corvane::World
