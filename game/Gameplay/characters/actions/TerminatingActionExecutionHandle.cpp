#include "game/Gameplay/characters/actions/TerminatingActionExecutionHandle.h"

#include "engine/core/Clock.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/actions/ActionMessageBroadcastReceiver.h"
#include "game/Gameplay/characters/actions/ActionUtils.h"
#include "game/Gameplay/characters/animation/CharacterAnimatorController.h"
#include "game/Gameplay/characters/animation/StateHelperBehaviour.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/GlobalPropTagCollection.h"
#include "game/data/actions/StandaloneCharacterAction.h"

namespace Corvane::World {

TerminatingActionExecutionHandle::TerminatingActionExecutionHandle(Ref<CharacterPropComponent> characterProp,
                                                                   Ref<CharacterActionBase> action)
    : _character(characterProp), _action(action) {
  _stateHelper = ActionUtils::RequireStateHelper(_character, *this, action);
}

void TerminatingActionExecutionHandle::Execute() {
  _character->GetCharacterAnimatorController()->SetActionIndex(_action->GetActionAnimationIndex());
  _stateExit = _stateHelper->WhenLeft(this, [this] {
    _stateExit.Disconnect();
    OnComplete.Raise(this);
  });
}

void TerminatingActionExecutionHandle::Abort() {
  OnAbort.Raise(this);
  _stateExit.Disconnect();
}

MessageBroadcasterActionExecutionHandle::MessageBroadcasterActionExecutionHandle(
    Ref<CharacterPropComponent> characterProp, Ref<MessageBroadcasterCharacterAction> action)
    : TerminatingActionExecutionHandle(characterProp, action), _broadcasterAction(action) {
  const Shared<GlobalPropTagCollection> tags = characterProp->GetGameplaySession()->GetGlobalPropTagCollection();
  for (Ref<ActionMessageBroadcastReceiver> receiver : tags->FindAll<ActionMessageBroadcastReceiver>()) {
    if (receiver->IsEnabled()) _receivers.Add(receiver);
  }
}

void MessageBroadcasterActionExecutionHandle::Update() {
  if (_hasBroadcastMessage) return;

  _receivers.RemoveAll([](Ref<ActionMessageBroadcastReceiver> receiver) { return !receiver; });
  if (!std::exchange(_hasBroadcastTrigger, true)) {
    for (auto receiver : _receivers) receiver->OnActionTriggered(_broadcasterAction, GetCharacterPropComponent());
    OnActionTriggered.Raise(_receivers);
  }

  _elapsedTime += Clock::GetDeltaTime();
  if (_elapsedTime < _broadcasterAction->GetMessageDelay()) return;
  _hasBroadcastMessage = true;
  for (auto receiver : _receivers) receiver->ReceiveMessage(_broadcasterAction, GetCharacterPropComponent());
}

/// Marks the state of an action that plays once.
class TerminatingActionStateHelperIdentifier : public IStateHelperBehaviourIdentifier {
  bool Identify(const IAsyncActionExecutionHandle& identifier) const override {
    const auto* handle = dynamic_cast<const TerminatingActionExecutionHandle*>(&identifier);
    return handle && _action && handle->GetAction() == _action;
  }

  Ref<CharacterActionBase> _action;

  FIELDS(IStateHelperBehaviourIdentifier, _action)
};

REGISTER(TerminatingActionStateHelperIdentifier)

}  // namespace Corvane::World
