#pragma once

#include "game/Gameplay/surfaces/PropParent.h"

namespace Corvane::World {

/// A place for one prop, or a few: a hook, a seat, an egg cup.
class SnapPoint : public PropParent {
 public:
  /// Negative for any number.
  int GetMaxChildren() const { return _maxChildren; }
  bool HasRoom() const { return _maxChildren < 0 || GetChildren().Count() < _maxChildren; }
  /// Whether it has room, and wants the other prop. This prop is the point's own.
  bool CheckCondition(Ref<PropComponent> thisProp, Ref<PropComponent> otherProp) const;
  /// Whether it wants the other prop, without asking for room: that may be there already.
  bool Wants(Ref<PropComponent> thisProp, Ref<PropComponent> otherProp) const;
  /// Where a prop comes to rest that is dropped at that place.
  virtual Vector3 GetFallPosition(Vector3 worldPosition) const;
  FallTarget GetPropParentWithFallPosition(Ref<PropComponent> childProp, Vector3 worldPosition) override;

 private:
  int _maxChildren = 1;
  Shared<PropInteractionCondition> _condition;

  FIELDS(PropParent, _maxChildren, _condition)
};

/// A snap point that is stretched to both sides: a rail, a washing line, a belt.
class SnapLine : public SnapPoint {
 public:
  struct Ends {
    Vector3 Start;
    Vector3 End;
  };

  float GetLineLength() const { return _lineLength; }
  float GetLineRotation() const { return _lineRotation; }
  /// In the world.
  Ends GetStartEndPositions() const;
  Vector3 GetFallPosition(Vector3 worldPosition) const override;

 private:
  float _lineLength = 1;    // units of the world, whatever the scale
  float _lineRotation = 0;  // degrees

  FIELDS(SnapPoint, _lineLength, _lineRotation)
};

}  // namespace Corvane::World
