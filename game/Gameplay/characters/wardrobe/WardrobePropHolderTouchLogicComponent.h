#pragma once

#include "game/Gameplay/props/PropTag.h"
#include "game/Gameplay/touch/ITouchHandler.h"

namespace Corvane::World {

class CharacterCustomizationGroup;

/// Decides what a finger on a worn hat means: one that moves at once carries the character, one that holds still takes
/// the hat. It follows one finger at a time.
///
/// A hat is either a prop on the holder, or drawn on the character as an option of `_drawnGroup`. Putting on one of
/// either sort makes the other fall off.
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
  void OnInit(Shared<SavedProp> savedProp) override;
  void Update() override;

 private:
  bool IsHolding() const { return _isHoldingWardrobe || _isHoldingCharacter; }
  bool WearsDrawnItem() const;
  void MakeRoomFor(Ref<PropComponent> child);
  void DropHeldItemsBut(Ref<PropComponent> kept);
  void HandleItemEquipped(Ref<PropComponent> item, Ref<CharacterPropComponent> character);

  Ref<PropParent> _propParent;
  Ref<CharacterCustomizationGroup> _drawnGroup;  // may be none

  double _pointerDownStartTime = 0;
  Shared<TouchEventData> _currentTouchData;
  Ref<MovableComponent> _currentHeldMovableComponent;
  bool _isHoldingWardrobe = false;
  bool _isHoldingCharacter = false;

  FIELDS(PropTag, _propParent, _drawnGroup)
};

}  // namespace Corvane::World
