#pragma once

#include "engine/math/Curve.h"
#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

/// Shifts the camera over time, as the character tray does to make room for itself. It is enabled while it plays.
class CameraAdditiveAnimatorComponent : public PropTag {
 public:
  void PlayAnimation();

 protected:
  void OnInit(Shared<SavedProp>) override { SetEnabled(false); }
  void Update() override;

 private:
  void Show(float progress) const;

  Curve _animationCurve = Curve::Linear(0, 0, 1, 1);
  float _duration = 0;        // seconds
  Vector2 _additivePosition;  // x is a move from where the camera is, y the height that is added at the end

  float _timer = 0;
  float _startAdditivePositionY = 0;
  float _startPositionX = 0;

  FIELDS(PropTag, _animationCurve, _duration, _additivePosition)
};

}  // namespace Corvane::World
