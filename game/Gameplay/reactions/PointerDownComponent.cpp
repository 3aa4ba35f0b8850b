/*
 * A session switch, UsePointerClickInteractionsOnly, decides whether the press or the click leads
 * on to HandlePointerDown, so one gesture is not answered by both. Either way the condition and
 * the builder mode are asked at that moment. The shake tag keeps its own state: a press sets the
 * starting point and clears the count, and drags then count long moves until there are enough to
 * raise the event.
 */
#include "game/Gameplay/reactions/PointerDownComponent.h"

#include "engine/core/Clock.h"
#include "game/Gameplay/conditions/InteractionCondition.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/log/CvLog.h"

namespace Corvane::World {

void PointerDownComponent::OnPointerDown(Shared<TouchEventData> touch) {
  CvLog::Report.LeaveBreadcrumb("OnPointerDown: " + GetProp()->GetId().ToString());
  if (!GameplaySession::UsePointerClickInteractionsOnly) TryHandlePointerDown(touch);
}

void PointerDownComponent::OnPointerClick(Shared<TouchEventData> touch) {
  if (!GameplaySession::UsePointerClickInteractionsOnly) return;
  CvLog::Report.LeaveBreadcrumb("OnPointerClick: " + GetProp()->GetId().ToString());
  TryHandlePointerDown(touch);
}

void PointerDownComponent::TryHandlePointerDown(Shared<TouchEventData> touch) {
  if (Passes(_condition, GetProp()) && !GetGameplaySession()->IsBuilderModeActive()) HandlePointerDown(touch);
}

void ShakeActionComponent::OnPointerDown(Shared<TouchEventData> touch) {
  _shakeCount = 0;
  _previousPosition = touch->GetCurrentWorldPosition();
}

void ShakeActionComponent::OnDrag(Shared<TouchEventData> touch) {
  const Vector2 position = touch->GetCurrentWorldPosition();
  // Measured from the last counted point, not from the last event, so short steps add up: with a
  // threshold of 2, straight steps of 0.5 count at the fifth, as exactly 2 is not yet enough.
  if (glm::distance(position, _previousPosition) <= _shakeDetectionDistanceThreshold) return;

  _previousPosition = position;
  if (++_shakeCount < _shakeDetectionCount) return;
  // The count is kept when the cooldown refuses, so the next long move after it fires without
  // three new ones.
  if (Clock::GetTime() - _lastShakeTime <= _shakeDetectionCooldownInSeconds) return;

  _lastShakeTime = Clock::GetTime();
  _shakeCount = 0;
  HandleShakeDetected();
}

REGISTER(PointerDownComponent)
REGISTER(PointerDownActionComponent)
REGISTER(PointerClickEventListener)
REGISTER(ShakeActionComponent, &ShakeActionComponent::HandleShakeDetected)

}  // namespace Corvane::World
