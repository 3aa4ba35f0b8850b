#pragma once

#include "game/Gameplay/surfaces/SnapPoint.h"

namespace Corvane::World {

/// Several snap points that take a drop as one surface, when one of them can. A child rests on its point, and is
/// saved under it; the container lists it too, and raises the point's events again. Its object needs a RaycastTarget,
/// and of several each asks it.
class SnapContainerBase : public PropParent {
 public:
  const ReadOnlyList<Ref<SnapPoint>>& GetSnapPoints() const { return _snapPoints; }
  void AddSnapPoint(Ref<SnapPoint> point);
  bool CanInvokeAnySnapPointCondition(Ref<PropComponent> thisProp, Ref<PropComponent> otherProp) const;
  /// Throws ArgumentError when no point can take it.
  FallTarget GetPropParentWithFallPosition(Ref<PropComponent> childProp, Vector3 worldPosition) override;

 protected:
  SnapContainerBase() = default;

  void Enabled() override;
  void Disabled() override;
  void OnPropInitialized(Shared<SavedProp> savedProp) override;

  virtual bool Accepts(Ref<SnapPoint> point, Ref<PropComponent> thisProp, Ref<PropComponent> otherProp) const;
  virtual Ref<SnapPoint> ChooseSnapPoint(Ref<PropComponent> childProp, Vector3 worldPosition) = 0;
  virtual void Follow(Ref<SnapPoint> point);

  List<Ref<SnapPoint>> _snapPoints;  // left out, the bake takes those of the direct children

 private:
  /// Lets fall what no longer fits, in a world that was stored when more did.
  void LetMisfitsDown();

  Shared<PropInteractionCondition> _fits;  // all else no point takes, whatever its own condition
  bool _followsPoints = false;
  std::vector<Connection> _dropConditions;  // one for each target of its object

  FIELDS(PropParent, _snapPoints, _fits)
};

/// Gives a prop to the nearest of its points that is enabled and accepts it. One of a stack, such as a layer of a
/// burger, leaves what it has no room for to the next.
class SnapContainer : public SnapContainerBase {
 public:
  /// Of two that are as near, the later one. None when no point qualifies.
  Ref<SnapPoint> GetClosestSnapPointForProp(Ref<PropComponent> childProp, Vector3 worldPosition) const;

 protected:
  bool Accepts(Ref<SnapPoint> point, Ref<PropComponent> thisProp, Ref<PropComponent> otherProp) const override;
  Ref<SnapPoint> ChooseSnapPoint(Ref<PropComponent> childProp, Vector3 worldPosition) override;
  void Follow(Ref<SnapPoint> point) override;

 private:
  Ref<SnapContainer> FindNextOfStack(Ref<SnapPoint> fullPoint, Ref<PropComponent> childProp) const;

  bool _isOfStack = false;

  FIELDS(SnapContainerBase, _isOfStack)
};

/// Gives a prop to any of its points that accepts it.
class RandomSnapContainer : public SnapContainerBase {
 public:
  Ref<SnapPoint> GetRandomSnapPointForProp(Ref<PropComponent> childProp);
  void RandomizeSnapPoints();

 protected:
  Ref<SnapPoint> ChooseSnapPoint(Ref<PropComponent> childProp, Vector3 worldPosition) override;

  FIELDS(SnapContainerBase)
};

}  // namespace Corvane::World
