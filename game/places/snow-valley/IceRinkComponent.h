#pragma once

#include <optional>

#include "engine/math/Bounds.h"
#include "engine/math/Curve.h"
#include "game/Gameplay/props/PropTag.h"

namespace Engine {
class Collider;
}

namespace Corvane::World {

class AudioEventData;

/// Lets what rests on the surface of its object skate: all over its collider, or from side to side. The object's origin
/// is the middle of the rink's lower edge.
class IceRinkComponent : public PropTag {
 protected:
  void OnPropInitialized(Shared<SavedProp> savedProp) override;
  void OnPropLoaded() override;
  void OnDespawn() override { _watches.clear(); }
  void Update() override;

 private:
  struct SkatingProp {
    Ref<PropComponent> Prop;
    Vector2 TargetLocalPos;
    Vector2 Offset;  // of its path from side to side
    float SkatingSpeed = 0;
    bool HorizontalOnly = false;
  };

  /// For the children of something on the ice, which may decide whether it skates.
  struct Watch {
    Ref<PropComponent> Prop;
    Connection ChildrenChanged;
  };

  void Admit(Ref<PropComponent> prop, std::optional<Vector2> offset);
  void OnChildRemoved(Ref<PropComponent> prop);
  void OnChildrenOfSkaterChanged();
  std::optional<size_t> FindSkater(Ref<PropComponent> prop) const;
  void AddSkater(Ref<PropComponent> prop, std::optional<Vector2> offset);
  void RemoveSkater(size_t index);
  void Park(size_t index);

  void SkateFreely(SkatingProp& skater);
  void SkateFromSideToSide(SkatingProp& skater);
  Vector2 ChooseTarget();
  /// From 0 at the left end of the path to 1 at the right.
  float GetProgress(float x) const;
  float GetPathHeight(float x) const;
  float GetPathAngle(float x) const;
  const Bounds& GetColliderBounds();
  static void SetLean(Ref<PropComponent> prop, float degrees);

  float _sqrDistanceReachedThreshold = 0;  // from side to side it counts as a plain distance
  Vector2 _minMaxSkatingSpeed;             // parts of the way a second; y is also the top speed in units
  Vector2 _horizontalSkatingMinMaxSpeed;   // factors at the ends and in the middle; y is also the top speed
  int _animationActionIndex = -1;
  Shared<PropInteractionCondition> _condition;                        // none: all skate
  Shared<PropInteractionCondition> _horizontalOnlyMovementCondition;  // none: all skate freely
  float _horizontalMovementExtent = 0;                                // half the path's width
  float _verticalMovementExtent = 0;
  Curve _horizontalMovementCurve = Curve::EaseInOut(0, 0, 1, 0);
  Ref<AudioEventData> _sfxOnHorizontalDirectionChange;

  Ref<PropParent> _surface;
  Ref<Collider> _collider;
  std::optional<Bounds> _colliderBounds;  // from the first frame on, when the rink has its place
  std::vector<SkatingProp> _skatingProps;
  std::vector<Watch> _watches;

  FIELDS(PropTag, _sqrDistanceReachedThreshold, _minMaxSkatingSpeed, _horizontalSkatingMinMaxSpeed,
         _animationActionIndex, _condition, _horizontalOnlyMovementCondition, _horizontalMovementExtent,
         _verticalMovementExtent, _horizontalMovementCurve, _sfxOnHorizontalDirectionChange)
};

}  // namespace Corvane::World
