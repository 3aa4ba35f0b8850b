#include "game/Gameplay/session/GameEventBus.h"

#include "engine/queries/Collider.h"
#include "game/Gameplay/props/PropComponent.h"
#include "game/Gameplay/touch/PlayerTouchManager.h"
#include "game/Gameplay/touch/TouchEventData.h"

namespace Corvane::World {

void GameEventBus::RegisterToPropPointerEvents(Ref<PlayerTouchManager> touchManager) {
  using Sender = Ref<PlayerTouchManager>;
  using Touch = Shared<TouchEventData>;
  _pointerDown =
      touchManager->OnPointerDown.Add(this, [this](Sender, Touch touch) { Translate(OnPropPointerDown, touch); });
  _pointerUp = touchManager->OnPointerUp.Add(this, [this](Sender, Touch touch) { Translate(OnPropPointerUp, touch); });
  _pointerClick = touchManager->OnPointerClick.Add(this, [this](Sender, Touch touch) {
    if (!touch->IsDragging()) Translate(OnPropPointerClick, touch);
  });
}

void GameEventBus::UnregisterFromPropPointerEvents() {
  _pointerDown.Disconnect();
  _pointerUp.Disconnect();
  _pointerClick.Disconnect();
}

void GameEventBus::Translate(const PointerEvent& event, Shared<TouchEventData> touch) {
  // A touch of a higher order is one of the handlers that lie behind the first.
  const Ref<Collider> collider = touch->GetInitialCollider2D();
  if (touch->GetSortingOrder() > 0 || !collider) return;
  if (const Ref<PropComponent> prop = collider->GetComponentInParent<PropComponent>()) event.Raise(prop, touch);
}

}  // namespace Corvane::World
