/*
 * Turns touches on props into tap events for the screens that derive from it. A pointer down is
 * posted at once and its object remembered; a click is posted only if its object differs from the
 * remembered one. PostTap, supplied by the derived class, makes the event itself.
 */
#include "game/screens/trackers/PlayStateTracker.h"

#include "game/Gameplay/props/PropComponent.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/touch/TouchEventData.h"

namespace Corvane::World {

PlayStateTracker::PlayStateTracker(Ref<BaseState> state, Shared<GameplaySession> session)
    : _gameplaySession(std::move(session)), _state(state) {}

void PlayStateTracker::Enable() {
  const Shared<GameEventBus> bus = _gameplaySession->GetGameEventBus();
  UntilDisabled(bus->OnPropPointerDown.Add(this, [this](Ref<PropComponent>, Shared<TouchEventData> touch) {
    OnTouched(touch);
    _lastPointerDownObject = touch->GetInitialObject();
  }));
  UntilDisabled(bus->OnPropPointerClick.Add(this, [this](Ref<PropComponent>, Shared<TouchEventData> touch) {
    // Down and click on A alone tell of A once. Down on A, down on B, then the click of A tell of
    // A twice.
    if (touch->GetInitialObject() != _lastPointerDownObject) OnTouched(touch);
  }));
}

void PlayStateTracker::OnTouched(Shared<TouchEventData> touch) {
  const Ref<SceneObject> touched = touch->GetInitialObject();
  if (touched && touched->GetComponentInParent<PropComponent>()) PostObjectTapEvent(touch);
}

void PlayStateTracker::PostObjectTapEvent(Shared<TouchEventData> touch) {
  if (!touch->GetInitialObject()) return;
  const Ref<PropComponent> prop = touch->GetInitialObject()->GetComponentInParent<PropComponent>();
  if (!prop) throw ArgumentError("Unable to get prop from pointerEventData");
  // A drag counts as a tap only on a prop with a map component.
  if (!touch->IsDragging() || prop->GetMapComponent()) PostTap(prop, touch->GetCurrentWorldPosition());
}

}  // namespace Corvane::World
