#pragma once

#include "game/Gameplay/props/PropTag.h"
#include "game/Gameplay/touch/ITouchHandler.h"

namespace Corvane::World {

/// Decides what a finger on a worn hat means: one that moves at once carries the character, one that holds still takes
/// the hat. It follows one finger at a time.
class WardrobePropHolderTouchLogicComponent : public PropTag, public ITouchHandler {
 public:
  /// Enabled, and something is worn.
  bool IsActive() const;
  /// Seconds.
  static float GetHeadgearHoldTimeBeforeDrag();

  bool CatchesTouches() const override { return IsActive(); }
  void OnPointerDown(Shared<TouchEventData> touch) override;
  void OnDrag(Shared<TouchEventData> touch) override;
  void OnPointerUp(Shared<TouchEventData> touch) override;

 protected:
  void Update() override;

 private:
  bool IsHolding() const { return _isHoldingWardrobe || _isHoldingCharacter; }

  Ref<PropParent> _propParent;

  float _pointerDownStartTime = 0;
  Shared<TouchEventData> _currentTouchData;
  Ref<MovableComponent> _currentHeldMovableComponent;
  bool _isHoldingWardrobe = false;
  bool _isHoldingCharacter = false;

  FIELDS(PropTag, _propParent)
};

}  // namespace Corvane::World
