/*
 * Turns pointer events into clicks. A press begins in OnPointerDown and lasts until the finger
 * lifts, the drag takes over, the button is disabled or the grace timer started by OnPointerExit
 * runs out. A lift that counts is noted in _lastClick, which all buttons share, before the click
 * runs. Other buttons check that note on the next press, to ignore a second tap that was meant for
 * the one before.
 */
#include "game/presentation/widgets/ButtonUI.h"

#include "engine/core/Clock.h"
#include "engine/core/Frame.h"
#include "engine/device/Window.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "engine/ui/controls/PointerEvents.h"
#include "game/data/catalog/AnimationCurveCatalog.h"
#include "game/media/audio/AudioEventData.h"
#include "game/media/audio/AudioManager.h"
#include "game/presentation/PresentationSystem.h"

namespace Corvane::World {

struct ButtonUI::LastClick {
  Ref<ButtonUI> Button;
  Vector2 Place;  // in pixels
  // Lies far enough back that even a tap at time 0 comes 1 second later, beyond the longest pause
  // of a second tap.
  double Time = -1;
};

ButtonUI::LastClick ButtonUI::_lastClick;

void ButtonUI::Reset() { _lastClick = {}; }

Ref<Transform> ButtonUI::GetAnimationRootTransform() const {
  return _animationRootTransform ? _animationRootTransform : GetTransform();
}

void ButtonUI::Started() {
  if (_animated) {
    _pressAnimation.Initialize(this, GetAnimationRootTransform(), _pressDownCurveOverride, _releaseCurveOverride);
  }
  ShowLook();
  _pointerExitGraceTimer.OnComplete.Add(this, [this] { SetPressed(false); }).Keep();
}

void ButtonUI::Update() {
  const float deltaTime = _useUnscaledDeltaTimeForAnimation ? Clock::GetUnscaledDeltaTime() : Clock::GetDeltaTime();
  _pressAnimation.Update(deltaTime);
  _pointerExitGraceTimer.Update(deltaTime);
}

void ButtonUI::Disabled() {
  // The press is cleared below without SetPressed, which would start the release animation that
  // was just stopped.
  _pressAnimation.Stop();
  _pointerExitGraceTimer.Stop();

  // It will not hear the finger lift.
  if (std::exchange(_isPointerOverButton, false)) ShowLook();
}

void ButtonUI::OnPointerDown(const PointerEvent& event) {
  // A quick second tap on the same button passes; the check is for taps that land on a different
  // one.
  if (!_interactable || (_lastClick.Button != this && IsSecondTap(event.Position))) return;

  if (_buttonPressSfx) AudioManager::PlayOneShot(_buttonPressSfx);
  _didDrag = false;
  _pointerExitGraceTimer.Stop();
  SetPressed(true);
}

void ButtonUI::OnPointerExit(const PointerEvent&) {
  // A running timer is left alone, so leaving again doesn't lengthen the grace time.
  if (!_interactable || !_isPointerOverButton || _pointerExitGraceTimer.IsPlaying()) return;
  _pointerExitGraceTimer.Start(ExitPointerGraceTime, false);
}

void ButtonUI::OnPointerUp(const PointerEvent& event) {
  if (!_interactable) {
    // The button may have been switched off during the press, and must still let go of its pressed
    // look.
    if (_isPointerOverButton) SetPressed(false);
    return;
  }
  if (event.IsDragging || event.IsCanceled) {
    _pointerExitGraceTimer.Stop();
    return SetPressed(false);
  }

  const bool isHit = event.Over && event.Over->GetTransform()->IsChildOf(GetTransform());
  // During the grace time the place of the lift doesn't matter. Otherwise the press must still
  // hold and the finger must be over this button or its children.
  if (!_pointerExitGraceTimer.IsPlaying() && !(_isPointerOverButton && isHit)) return;

  SetPressed(false);
  if (_doNotClickAfterDrag && _didDrag) return;
  // Noted before the click, because the action may close this screen and put another button under
  // the finger.
  _lastClick = {this, event.Position, Clock::GetUnscaledTime()};
  Click();
}

bool ButtonUI::IsSecondTap(Vector2 position) {
  constexpr float longestPause = 0.5f, reach = 0.06f;  // seconds; of the screen's height
  // On a screen 1000 pixels high, taps 50 pixels and 0.4 seconds apart can be a pair, while 70
  // pixels or 0.5 seconds is too much.
  if (Clock::GetUnscaledTime() - _lastClick.Time >= longestPause ||
      distance(position, _lastClick.Place) >= reach * Window::GetSize().y)
    return false;

  // While that button is still there, a finger beside it means another, such as the next brush.
  const Ref<SceneObject> there = PointerEvents::FindTopmost(_lastClick.Place);
  // The place of the first tap is tested, not the new one. If the clicked button is gone or
  // something else covers it there, the tap counts as a second one.
  return !there || !_lastClick.Button || !there->GetTransform()->IsChildOf(_lastClick.Button->GetTransform());
}

void ButtonUI::Click() {
  if (_stateAction.IsValid()) PresentationSystem::Instance()->GetStateActionManager()->Invoke(_stateAction, _data);
  OnClicked.Raise();
}

void ButtonUI::SetPressed(bool isPressed) {
  _isPointerOverButton = isPressed;
  if (_animated) _pressAnimation.Play(isPressed);
  ShowLook();
}

void ButtonUI::ShowLook() {
  if (!_hasPointerDownState || !_defaultButtonState || !_pointerDownButtonState) return;
  _defaultButtonState->SetActive(!_isPointerOverButton);
  _pointerDownButtonState->SetActive(_isPointerOverButton);
}

void StarButtonComponent::SetSelected(bool selected) {
  _selectedImage->SetActive(selected);
  _unselectedImage->SetActive(!selected);
}

ON_RESET(Game, &ButtonUI::Reset)

REGISTER(ButtonUI, &ButtonUI::SetInteractable)
REGISTER(StarButtonComponent, &StarButtonComponent::SetSelected)

}  // namespace Corvane::World
