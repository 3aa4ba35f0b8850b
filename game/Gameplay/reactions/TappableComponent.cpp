/*
 * Clicks go through one shared filter of condition, builder mode and drag state, and those that
 * pass reach the HandleTap of the derived tag, which raises its events. The button and the
 * quick-tap tag add a test of their own there.
 */
#include "game/Gameplay/reactions/TappableComponent.h"

#include "engine/core/Clock.h"
#include "engine/graphics/SpriteRenderer.h"
#include "game/Gameplay/conditions/InteractionCondition.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/log/CvLog.h"

namespace Corvane::World {

void TappableComponent::OnPointerClick(Shared<TouchEventData> touch) {
  CvLog::Report.LeaveBreadcrumb("OnPointerClick: " + GetProp()->GetId().ToString());
  if (!Passes(_condition, GetProp())) return;
  if (GetGameplaySession()->IsBuilderModeActive() && !_interactiveWhileInBuilderMode) return;

  const Ref<MovableComponent> movable = GetProp()->GetMovableComponent();
  // A prop without a movable component is judged by the touch alone.
  if ((movable && movable->IsDragActive()) || touch->IsDragging()) return;
  HandleTap(touch);
}

void TappableActionComponent::HandleTap(Shared<TouchEventData> touch) {
  _onTap.Raise();
  _onTapWithEventData.Raise(touch);
}

void TappableButtonComponent::SetButtonEnabled(bool isEnabled) {
  _isButtonEnabled = isEnabled;
  // Searched only while the list is empty, so children added after a successful search keep their
  // colour. Inactive ones are included so that they have the right colour when they are shown
  // later.
  if (_spriteRenderers.IsEmpty()) _spriteRenderers = GetComponentsInChildren<SpriteRenderer>(Inactive::Include);
  for (const Ref<SpriteRenderer>& renderer : _spriteRenderers) {
    renderer->SetColor(isEnabled ? _enabledColor : _disabledColor);
  }
}

void TappableButtonComponent::HandleTap(Shared<TouchEventData>) {
  if (_isButtonEnabled) _onTap.Raise();
}

void TappableLandComponent::HandleTap(Shared<TouchEventData> touch) {
  // The spot moves first, so that the calls of _onTap find it under the finger.
  _spot->SetPosition(touch->GetCurrentWorldPosition());
  _onTap.Raise();
}

void SpamTappableEventComponent::HandleTap(Shared<TouchEventData>) {
  const double now = Clock::GetTime();
  // Each gap is measured from the tap before, not from the first of the row. With 0.5 seconds and
  // 3 taps, taps at 10.0, 10.4 and 10.8 trigger at the third, while a gap of exactly 0.5 starts
  // again at one.
  if (now - std::exchange(_timeOfLastTap, now) >= _maxDelayBetweenTaps) _currentNumberOfTaps = 0;
  if (++_currentNumberOfTaps < _minNumberOfTaps) return;

  // Without the reset, 3 goes back to 2, so the next tap in time makes 3 again and triggers.
  _currentNumberOfTaps = _resetOnTrigger ? 0 : _currentNumberOfTaps - 1;
  OnTrigger.Raise();
  _onTrigger.Raise();
}

REGISTER(TappableComponent)
REGISTER(TappableActionComponent)
REGISTER(TappableButtonComponent, &TappableButtonComponent::SetButtonEnabled)
REGISTER(TappableLandComponent)
REGISTER(TappableEventComponent)
REGISTER(SpamTappableEventComponent)

}  // namespace Corvane::World
