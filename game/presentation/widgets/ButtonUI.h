#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/controls/PointerHandlers.h"
#include "game/presentation/widgets/IButton.h"
#include "game/presentation/widgets/PressAnimation.h"
#include "game/states/StateAction.h"
#include "game/util/SimpleTimer.h"

namespace Corvane::World {

class AudioEventData;

/// The button of every screen. It shrinks under a finger and springs back; a click runs its state action and then
/// raises OnClicked.
class ButtonUI : public Component, public IButton, public IPressHandler {
 public:
  /// Small fingers slip: for so many seconds after one has left the button, lifting it anywhere still clicks.
  static constexpr float ExitPointerGraceTime = 0.2f;

  /// Whether it counts as pressed.
  bool IsPointerOverButton() const { return _isPointerOverButton; }
  bool GetInteractable() const override { return _interactable; }
  void SetInteractable(bool interactable) override { _interactable = interactable; }
  bool GetAnimated() const { return _animated; }
  void SetAnimated(bool animated) { _animated = animated; }
  const StateAction& GetStateAction() const { return _stateAction; }
  void SetStateAction(StateAction action) { _stateAction = std::move(action); }
  /// What the state action is given.
  void SetData(ActionData data) { _data = std::move(data); }
  Ref<Transform> GetAnimationRootTransform() const;

  /// A child taps twice: whether a finger that goes down there, in pixels, still means a button that was clicked just
  /// before, and may have closed its screen.
  static bool IsSecondTap(Vector2 position);
  static void Reset();

  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
  void OnPointerMove(const PointerEvent&) override { _didDrag = true; }
  void OnPointerExit(const PointerEvent& event) override;

 protected:
  void Started() override;
  void Update() override;
  void Disabled() override;

 private:
  struct LastClick;
  static LastClick _lastClick;

  void SetPressed(bool isPressed);
  void ShowLook();
  void Click();

  bool _interactable = true;
  bool _animated = true;
  bool _useUnscaledDeltaTimeForAnimation = false;
  Ref<Transform> _animationRootTransform;  // unless set, its own
  Ref<AnimationCurveCatalogEntry> _pressDownCurveOverride;
  Ref<AnimationCurveCatalogEntry> _releaseCurveOverride;
  bool _hasPointerDownState = false;
  Ref<SceneObject> _defaultButtonState;
  Ref<SceneObject> _pointerDownButtonState;
  StateAction _stateAction;
  ActionData _data;
  Ref<AudioEventData> _buttonPressSfx;
  bool _doNotClickAfterDrag = false;  // however little the finger moved

  PressAnimation _pressAnimation;
  SimpleTimer _pointerExitGraceTimer;
  bool _isPointerOverButton = false;
  bool _didDrag = false;

  FIELDS(Component, _interactable, _animated, _useUnscaledDeltaTimeForAnimation, _animationRootTransform,
         _pressDownCurveOverride, _releaseCurveOverride, _hasPointerDownState, _defaultButtonState,
         _pointerDownButtonState, _stateAction, _data, _buttonPressSfx, _doNotClickAfterDrag, OnClicked)
};

/// One star of a rating.
class StarButtonComponent : public ButtonUI {
 public:
  void SetSelected(bool selected);

 private:
  Ref<SceneObject> _unselectedImage;
  Ref<SceneObject> _selectedImage;

  FIELDS(ButtonUI, _unselectedImage, _selectedImage)
};

}  // namespace Corvane::World
