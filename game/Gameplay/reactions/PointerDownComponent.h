#pragma once

#include "game/Gameplay/props/PropTag.h"
#include "game/Gameplay/touch/ITouchHandler.h"

namespace Corvane::World {

/// Base of the tags that answer a press. As the game is set, they do so when the finger lifts inside them: unlike a
/// tap, also after a drag. Never in the builder.
class PointerDownComponent : public PropTag, public ITouchHandler {
 public:
  bool IsSilentInBuilder() const override { return true; }
  void OnPointerDown(Shared<TouchEventData> touch) override;
  void OnPointerClick(Shared<TouchEventData> touch) override;

 protected:
  virtual void HandlePointerDown(Shared<TouchEventData> touch) = 0;

 private:
  void TryHandlePointerDown(Shared<TouchEventData> touch);

  Shared<PropInteractionCondition> _condition;

  FIELDS(PropTag, _condition)
};

/// Makes the calls that content sets.
class PointerDownActionComponent : public PointerDownComponent {
 protected:
  void HandlePointerDown(Shared<TouchEventData>) override { _onPointerDown.Raise(); }

 private:
  AuthoredEvent<> _onPointerDown;

  FIELDS(PointerDownComponent, _onPointerDown)
};

/// Answers every click, also after a drag.
class PointerClickEventListener : public PropTag, public ITouchHandler {
 public:
  bool IsSilentInBuilder() const override { return true; }
  void OnPointerClick(Shared<TouchEventData>) override { _onClick.Raise(); }

 private:
  AuthoredEvent<> _onClick;

  FIELDS(PropTag, _onClick)
};

/// Notices a finger that makes several long moves with the prop.
class ShakeActionComponent : public PropTag, public ITouchHandler {
 public:
  void HandleShakeDetected() { _onShakeDetected.Raise(); }

  void OnPointerDown(Shared<TouchEventData> touch) override;
  void OnDrag(Shared<TouchEventData> touch) override;

 private:
  AuthoredEvent<> _onShakeDetected;
  float _shakeDetectionDistanceThreshold = 2;  // units
  int _shakeDetectionCount = 3;
  float _shakeDetectionCooldownInSeconds = 1;

  int _shakeCount = 0;
  double _lastShakeTime = 0;
  Vector2 _previousPosition;

  FIELDS(PropTag, _onShakeDetected, _shakeDetectionDistanceThreshold, _shakeDetectionCount,
         _shakeDetectionCooldownInSeconds)
};

}  // namespace Corvane::World
