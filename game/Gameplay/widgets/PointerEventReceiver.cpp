/*
 * Passes fingers on from colliders to listeners: a receiver raises what it is told as events, and
 * a group raises the events of its receivers again as its own. The receiver keeps a list of the
 * fingers that are down, so that it can lift them itself when it is switched off.
 */
#include "game/Gameplay/widgets/PointerEventReceiver.h"

namespace Corvane::World {

void PointerEventReceiver::OnPointerDown(Shared<TouchEventData> touch) {
  _touches.Add(touch);
  Events.OnPointerDown.Raise(this, touch);
}

void PointerEventReceiver::OnPointerUp(Shared<TouchEventData> touch) {
  // Taken off the list before the event is raised; the loop in Disabled ends only because each
  // call shortens the list.
  _touches.Remove(touch);
  Events.OnPointerUp.Raise(this, touch);
}

void PointerEventReceiver::Disabled() {
  while (!_touches.IsEmpty()) OnPointerUp(_touches.Last());
}

void PointerEventReceiverGroup::Created() {
  if (_pointerEventReceivers.IsEmpty()) {
    _pointerEventReceivers = GetComponentsInChildren<PointerEventReceiver>(Inactive::Include);
  }
}

void PointerEventReceiverGroup::Enabled() {
  const auto passOn = [this](PointerEventSet::PointerEvent& from, PointerEventSet::PointerEvent& to) {
    // The reference is to a member of this group, so it outlives this function. Listeners get the
    // receiver that felt the finger, not the group.
    _connections.push_back(from.Add(
        this, [&to](Ref<PointerEventReceiver> receiver, Shared<TouchEventData> touch) { to.Raise(receiver, touch); }));
  };
  for (Ref<PointerEventReceiver> receiver : _pointerEventReceivers.Backwards()) {
    passOn(receiver->Events.OnPointerDown, Events.OnPointerDown);
    passOn(receiver->Events.OnPointerClick, Events.OnPointerClick);
    passOn(receiver->Events.OnPointerUp, Events.OnPointerUp);
    passOn(receiver->Events.OnDrag, Events.OnDrag);
  }
}

REGISTER(PointerEventReceiver)
REGISTER(PointerEventReceiverGroup)

}  // namespace Corvane::World
