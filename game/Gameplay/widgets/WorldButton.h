/*
 * Declares a button that listens to a receiver group, so that many colliders act as one, and that
 * offers itself to other code as an IButton. Its settings are fields filled from outside, while
 * the count of fingers, the drag mark and the connections live only while it runs.
 */
#pragma once

#include <array>

#include "engine/scene/Component.h"
#include "game/Gameplay/widgets/PointerEventReceiver.h"
#include "game/presentation/widgets/IButton.h"
#include "game/presentation/widgets/PressAnimation.h"

namespace Corvane::World {

class AudioEventData;

/// A button that stands in the world, with any number of colliders.
class WorldButton : public Component, public IButton {
 public:
  bool GetInteractable() const override { return _interactable; }
  // Changes the flag alone: a press already under way stays pressed until its finger lifts, but
  // its click is no longer raised.
  void SetInteractable(bool interactable) override { _interactable = interactable; }

 protected:
  void Enabled() override;
  void Disabled() override;
  void Update() override;

 private:
  void HandlePointerDown();
  void HandleClick();
  void HandlePointerUp();
  void StartAnimation();

  Ref<Transform> _animationRootTransform;  // unless set, its own
  // Has to be set, as enabling uses it without a check.
  Ref<PointerEventReceiverGroup> _pointerEventReceiverGroup;
  bool _suppressClickAfterDrag = true;
  bool _animated = true;
  bool _interactable = true;
  bool _useUnscaledDeltaTimeForAnimation = false;
  Ref<AnimationCurveCatalogEntry> _customPressAnimationCurve;
  Ref<AnimationCurveCatalogEntry> _customReleaseAnimationCurve;
  Ref<AudioEventData> _buttonPressSfx;

  PressAnimation _pressAnimation;
  // Shared by all fingers: a drag of one counts for the click of another, and the next accepted
  // press clears it.
  bool _dragOccurred = false;
  int _hoveredReceiverCount = 0;  // fingers that hold it down
  std::array<Connection, 4> _pointerEvents;

  FIELDS(Component, _animationRootTransform, _pointerEventReceiverGroup, _suppressClickAfterDrag, _animated,
         _interactable, _useUnscaledDeltaTimeForAnimation, _customPressAnimationCurve, _customReleaseAnimationCurve,
         _buttonPressSfx, OnClicked)
};

}  // namespace Corvane::World
