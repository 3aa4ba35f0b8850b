#include "game/Gameplay/widgets/CameraPanLock.h"

#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/widgets/PointerEventReceiver.h"

namespace Corvane::World {

void CameraPanLock::Enabled() {
  PointerEventSet& events = _pointerEventReceiver->Events;
  _pointerEvents = {events.OnPointerDown.Add(this, &CameraPanLock::HandlePointerDown),
                    events.OnPointerUp.Add(this, [this](auto&, auto&) { _removeAtNextUpdate = true; })};
}

void CameraPanLock::Disabled() {
  _pointerEvents = {};
  Unlock();
}

void CameraPanLock::HandlePointerDown(Ref<PointerEventReceiver>, Shared<TouchEventData>) {
  GetGameplaySession()->GetMap()->GetCameraDragComponent()->AddScrollBlockRequester(this);
  _removeAtNextUpdate = false;
}

void CameraPanLock::Update() {
  if (_removeAtNextUpdate) Unlock();
}

void CameraPanLock::Unlock() {
  _removeAtNextUpdate = false;
  const Ref<MapComponent> map = GetGameplaySession() ? GetGameplaySession()->GetMap() : nullptr;
  if (map) map->GetCameraDragComponent()->RemoveScrollBlockRequester(this);
}

REGISTER(CameraPanLock)

}  // namespace Corvane::World
