/*
 * Keeps one gesture for each finger, found by its pointer id, and turns raw touches into one begin
 * and one end for the subclass. The begin comes with the first drag or after a long enough hold,
 * whichever is earlier. A movable that was pulled out of the prop gets the same finger's drags and
 * lift ahead of the subclass.
 */
#include "game/Gameplay/touch/DraggableComponent.h"

#include "engine/core/Clock.h"
#include "game/Gameplay/session/GameplaySettings.h"
#include "game/Gameplay/touch/MovableComponent.h"

namespace Corvane::World {

bool DraggableComponent::IsDragActive() const {
  for (const Shared<Gesture>& gesture : _gestures) {
    if (gesture->HasBegun) return true;
  }
  return false;
}

void DraggableComponent::TryHandleBeginDrag(Shared<TouchEventData> touch) {
  const Shared<Gesture> gesture = FindGesture(touch);
  // The flag is set before the handler runs, so a begin comes once, whether OnDrag or Update gets
  // here first.
  if (gesture && !std::exchange(gesture->HasBegun, true)) HandleBeginDrag(touch);
}

void DraggableComponent::OnPointerDown(Shared<TouchEventData> touch) {
  if (FindGesture(touch)) return;  // through a second collider
  _gestures.Add(MakeShared<Gesture>(touch));
  HandlePointerDown(touch);
}

void DraggableComponent::OnDrag(Shared<TouchEventData> touch) {
  const Shared<Gesture> gesture = FindGesture(touch);
  if (!gesture) return;
  if (const Ref<MovableComponent> pulledOut = FindPulledOut(*gesture)) pulledOut->OnDrag(touch);
  HandleDrag(touch);
  TryHandleBeginDrag(touch);
}

void DraggableComponent::OnPointerUp(Shared<TouchEventData> touch) {
  const Shared<Gesture> gesture = FindGesture(touch);
  // Removed before the handlers run, so that IsDragActive in HandleEndDrag speaks of the other
  // fingers only. A second lift of the same finger finds nothing and stops here.
  if (!_gestures.Remove(gesture)) return;
  if (const Ref<MovableComponent> pulledOut = FindPulledOut(*gesture)) pulledOut->OnPointerUp(touch);
  HandleEndDrag(touch);
}

void DraggableComponent::HandOn(Shared<TouchEventData> touch, Ref<MovableComponent> pulledOut) {
  if (const Shared<Gesture> gesture = FindGesture(touch)) gesture->PulledOut = pulledOut;
}

Ref<MovableComponent> DraggableComponent::FindPulledOut(const Gesture& gesture) {
  return gesture.PulledOut && !gesture.PulledOut->GetProp()->IsDespawning() ? gesture.PulledOut : nullptr;
}

void DraggableComponent::Update() {
  for (const Shared<Gesture>& gesture : _gestures.Backwards()) {
    gesture->SecondsHeld += Clock::GetDeltaTime();
    // Stays true for the rest of the hold; TryHandleBeginDrag ignores the repeated calls.
    if (gesture->SecondsHeld >= GameplaySettings::Current.MovableSettings.StartDragFromTouchDelay) {
      TryHandleBeginDrag(gesture->Touch);
    }
  }
  OnUpdate();
}

auto DraggableComponent::FindGesture(Shared<TouchEventData> touch) const -> Shared<Gesture> {
  for (const Shared<Gesture>& gesture : _gestures) {
    if (gesture->Touch->GetPointerId() == touch->GetPointerId()) return gesture;
  }
  return nullptr;
}

void DraggableComponent::EndAllGestures() {
  // Each call removes its gesture from the list. Going from the end, that shifts none of those
  // still to come.
  for (const Shared<Gesture>& gesture : _gestures.Backwards()) OnPointerUp(gesture->Touch);
}

REGISTER(DraggableComponent)

}  // namespace Corvane::World
