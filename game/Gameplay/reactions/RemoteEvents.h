#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

class InteractionCondition;

/// Hears the remote triggers that name its tag id.
class RemoteEventReceiverComponent : public PropTag {
 public:
  void EventTriggered(Ref<PropComponent> triggerProp);

 private:
  Shared<PropInteractionCondition> _condition;
  AuthoredEvent<> _onEventTriggered;

  FIELDS(PropTag, _condition, _onEventTriggered)
};

/// Signals other props of the place, wherever they are: a bell at the door, a remote control.
class RemoteEventTriggerComponent : public PropTag {
 public:
  void TriggerRemoteEvent();

 private:
  List<std::string> _targetEventReceiverIds;
  Shared<InteractionCondition> _condition;  // asked for each receiver

  FIELDS(PropTag, _targetEventReceiverIds, _condition)
};

}  // namespace Corvane::World
