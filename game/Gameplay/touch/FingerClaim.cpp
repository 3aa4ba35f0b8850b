/*
 * Keeps the fingers that hold a component, and has the session know each as a potential drag. The
 * listeners are connected with the first finger and go with the last. Lift, disabling and
 * despawning all end in LetGo, which takes back the session's id and tells the owner.
 */
#include "game/Gameplay/touch/FingerClaim.h"

#include "engine/scene/UpdateLoop.h"
#include "game/Gameplay/props/PropComponent.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/touch/PlayerTouchManager.h"

namespace Corvane::World {

void FingerClaim::Claim(Shared<TouchEventData> touch, Shared<GameplaySession> session) {
  if (Has(touch)) return;
  _session = session;
  // Must come before the finger is added, as only an empty list tells that nobody listens yet, and
  // after the session is set, which Listen uses.
  if (IsEmpty()) Listen();
  _touches.Add(touch);
  session->AddPotentialDragId(touch->GetPointerId());
}

void FingerClaim::Listen() {
  Component* owner = &*_owner;
  _disabled = UpdateLoop::OnStopped.Add(owner, [this](Ref<Component> component) {
    if (component == _owner) LetGoOfAll();
  });
  _despawned = _session->GetGameEventBus()->OnPropWillDespawn.Add(owner, [this](Ref<PropComponent> prop) {
    if (prop == _owner->GetComponentInParent<PropComponent>()) LetGoOfAll();
  });
  if (const Ref<PlayerTouchManager> touches = _session->GetTouchManager()) {
    _lifted = touches->OnPointerUp.Add(
        owner, [this](Ref<PlayerTouchManager>, Shared<TouchEventData> touch) { LetGo(touch->GetPointerId()); });
  }
}

bool FingerClaim::Has(int pointerId) const {
  for (const Shared<TouchEventData>& touch : _touches) {
    if (touch->GetPointerId() == pointerId) return true;
  }
  return false;
}

void FingerClaim::LetGo(int pointerId) {
  for (const Shared<TouchEventData>& touch : _touches.Backwards()) {
    if (touch->GetPointerId() != pointerId) continue;
    _touches.Remove(touch);
    _session->RemovePotentialDragId(pointerId);
    if (IsEmpty()) {
      _lifted.Disconnect();
      _disabled.Disconnect();
      _despawned.Disconnect();
    }
    // Comes last, so that the callback finds the finger gone already and can ask IsEmpty about the
    // others.
    if (_onLetGo) _onLetGo(touch);
    return;
  }
}

// Looks at the list anew in each round, since a callback may let go of further fingers.
void FingerClaim::LetGoOfAll() {
  while (!IsEmpty()) LetGo(_touches.Last()->GetPointerId());
}

}  // namespace Corvane::World
