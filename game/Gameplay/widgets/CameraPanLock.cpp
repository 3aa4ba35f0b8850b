/*
 * Blocks the camera's scrolling while a finger that pressed the receiver stays down without
 * carrying a movable. A press adds the touch and the request; lifting the finger only removes the
 * touch, and Update withdraws the request once no touch is left.
 */
#include "game/Gameplay/widgets/CameraPanLock.h"

#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/Gameplay/widgets/PointerEventReceiver.h"

namespace Corvane::World {

void CameraPanLock::Enabled() {
  PointerEventSet& events = _pointerEventReceiver->Events;
  _pointerEvents = {events.OnPointerDown.Add(this, &CameraPanLock::Lock),
                    events.OnPointerUp.Add(this, [this](auto&, auto& touch) { _touches.Remove(touch); })};
}

void CameraPanLock::Disabled() {
  _pointerEvents = {};
  Unlock();
}

void CameraPanLock::Lock(Ref<PointerEventReceiver>, Shared<TouchEventData> touch) {
  _touches.Add(touch);
  _isLocked = true;
  GetGameplaySession()->GetMap()->GetCameraDragComponent()->AddScrollBlockRequester(this);
}

void CameraPanLock::Update() {
  // The flag, not the touches, says that a request is out: lifting the last finger empties the
  // list and leaves the flag set.
  if (!_isLocked) return;
  _touches.RemoveAll([this](const auto& touch) { return IsCarrying(touch); });
  if (_touches.IsEmpty()) Unlock();
}

bool CameraPanLock::IsCarrying(const Shared<TouchEventData>& touch) const {
  for (Ref<MovableComponent> drag : GetGameplaySession()->GetActiveDrags()) {
    if (drag->IsCarriedBy(touch->GetPointerId())) return true;
  }
  return false;
}

void CameraPanLock::Unlock() {
  _isLocked = false;
  _touches.Clear();
  // Disabled may come when the session or its map is gone; then there is no camera to release.
  const Ref<MapComponent> map = GetGameplaySession() ? GetGameplaySession()->GetMap() : nullptr;
  if (map) map->GetCameraDragComponent()->RemoveScrollBlockRequester(this);
}

REGISTER(CameraPanLock)

}  // namespace Corvane::World
