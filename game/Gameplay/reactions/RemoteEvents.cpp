/*
 * A trigger collects the receivers that its ids name, drops those its own condition refuses and
 * calls the rest in turn. Each receiver then asks its own condition before it raises its event, so
 * a signal has to pass on both sides.
 */
#include "game/Gameplay/reactions/RemoteEvents.h"

#include "game/Gameplay/conditions/InteractionCondition.h"
#include "game/Gameplay/session/RemoteTags.h"

namespace Corvane::World {

void RemoteEventReceiverComponent::EventTriggered(Ref<PropComponent> triggerProp) {
  // Asked only when this receiver's turn comes, so what an earlier receiver did can still change
  // the answer here.
  if (Passes(_condition, GetProp(), triggerProp)) _onEventTriggered.Raise();
}

void RemoteEventTriggerComponent::TriggerRemoteEvent() {
  const auto receivers = CollectRemoteTags<RemoteEventReceiverComponent>(*GetGameplaySession(), _targetEventReceiverIds,
                                                                         "RemoteEventReceiveComponent");
  // All are asked before the first one's answer changes anything.
  receivers.RemoveAll([this](const Ref<RemoteEventReceiverComponent>& receiver) {
    // A trigger without a condition removes none of the receivers.
    return _condition && !_condition->CanInvoke(GetProp(), this, receiver->GetProp(), receiver);
  });
  for (const Ref<RemoteEventReceiverComponent>& receiver : receivers) receiver->EventTriggered(GetProp());
}

REGISTER(RemoteEventReceiverComponent, &RemoteEventReceiverComponent::EventTriggered)
REGISTER(RemoteEventTriggerComponent, &RemoteEventTriggerComponent::TriggerRemoteEvent)

}  // namespace Corvane::World
