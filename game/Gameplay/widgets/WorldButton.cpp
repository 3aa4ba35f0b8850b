/*
 * Turns the touches of a receiver group into presses and clicks of one button. A finger going down
 * plays the sound, clears the drag mark and raises the count of holding fingers; a drag sets the
 * mark, which can void the click; lifting lowers the count. The animation follows whether that
 * count is above zero, and Update moves it on.
 */
#include "game/Gameplay/widgets/WorldButton.h"

#include "engine/core/Clock.h"
#include "engine/scene/Transform.h"
#include "game/data/catalog/AnimationCurveCatalog.h"
#include "game/media/audio/AudioEventData.h"
#include "game/media/audio/AudioManager.h"

namespace Corvane::World {

void WorldButton::Enabled() {
  // Set up on the first enabling only, so switching the button off and on keeps the same
  // animation.
  if (_animated && !_pressAnimation.IsInitialized()) {
    _pressAnimation.Initialize(this, _animationRootTransform ? _animationRootTransform : GetTransform(),
                               _customPressAnimationCurve, _customReleaseAnimationCurve);
  }
  PointerEventSet& events = _pointerEventReceiverGroup->Events;
  _pointerEvents = {events.OnPointerDown.Add(this, [this](auto&, auto&) { HandlePointerDown(); }),
                    events.OnDrag.Add(this, [this](auto&, auto&) { _dragOccurred = true; }),
                    events.OnPointerClick.Add(this, [this](auto&, auto&) { HandleClick(); }),
                    events.OnPointerUp.Add(this, [this](auto&, auto&) { HandlePointerUp(); })};
}

void WorldButton::Disabled() {
  _pointerEvents = {};
  // With the connections dropped, the lifting of fingers still down is no longer heard, so the
  // count has to start again from 0.
  _hoveredReceiverCount = 0;
  _pressAnimation.Stop();
}

void WorldButton::Update() {
  _pressAnimation.Update(_useUnscaledDeltaTimeForAnimation ? Clock::GetUnscaledDeltaTime() : Clock::GetDeltaTime());
}

void WorldButton::HandlePointerDown() {
  if (!_interactable) return;
  if (_buttonPressSfx) AudioManager::PlayOneShot(_buttonPressSfx);
  _dragOccurred = false;
  ++_hoveredReceiverCount;
  StartAnimation();
}

void WorldButton::HandleClick() {
  if (_interactable && !(_dragOccurred && _suppressClickAfterDrag)) OnClicked.Raise();
}

/// Also of a button that was locked under the finger.
void WorldButton::HandlePointerUp() {
  // A finger that went down while the button was locked was not counted, so its lifting would take
  // 0 to -1; the clamp keeps it at 0.
  _hoveredReceiverCount = std::max(0, _hoveredReceiverCount - 1);
  StartAnimation();
}

void WorldButton::StartAnimation() {
  if (_animated) _pressAnimation.Play(_hoveredReceiverCount > 0);
}

REGISTER(WorldButton, &WorldButton::SetInteractable)

}  // namespace Corvane::World
