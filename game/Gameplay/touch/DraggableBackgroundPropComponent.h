#pragma once

#include "engine/math/Curve.h"
#include "game/Gameplay/touch/DraggableComponent.h"
#include "game/Gameplay/touch/FingerClaim.h"

namespace Engine {
class Collider;
class ParticleSystem;
}  // namespace Engine

namespace Corvane::World {

/// A piece of scenery that chases the finger within an area, and may drift on when it is let go: a duck in the bath.
class DraggableBackgroundPropComponent : public DraggableComponent {
 public:
  bool IsSilentInBuilder() const override { return true; }

 protected:
  void HandlePointerDown(Shared<TouchEventData> touch) override;
  void HandleBeginDrag(Shared<TouchEventData> touch) override;
  void HandleDrag(Shared<TouchEventData> touch) override;
  void HandleEndDrag(Shared<TouchEventData> touch) override;
  void OnUpdate() override;
  void Disabled() override;

 private:
  Vector2 GetWayToTarget() const { return _targetPosition - Vector2(GetTransform()->GetPosition()); }
  /// `eagerness` runs from 0, about to stop, to 1.
  void Move(float eagerness, float maxSpeed);
  void ComeToRest();

  Ref<Collider> _moveArea;
  float _maxSpeed = 0;                // units a second
  float _stoppingSquareDistance = 0;  // within it, it slows down
  Curve _speedCurveAfterStoppingDistance = Curve::EaseInOut(0, 1, 1, 0);
  float _rotationSpeed = 0;            // degrees a second; with 0 it never turns
  float _driftTimeAfterDragStop = -1;  // seconds
  // Both play while it moves, and may be left out.
  Ref<ParticleSystem> _trailParticles;
  Ref<TimelineDirector> _timelineDirector;

  FingerClaim _fingers{this};
  Vector2 _targetPosition;
  float _lastSpeed = 0;
  float _driftTime = 0;
  float _driftMaxSpeed = 0;
  bool _isChasing = false;

  FIELDS(DraggableComponent, _moveArea, _maxSpeed, _stoppingSquareDistance, _speedCurveAfterStoppingDistance,
         _rotationSpeed, _driftTimeAfterDragStop, _trailParticles, _timelineDirector)
};

}  // namespace Corvane::World
