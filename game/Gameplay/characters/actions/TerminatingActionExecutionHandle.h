#pragma once

#include "engine/core/List.h"
#include "engine/core/Ref.h"
#include "game/Gameplay/characters/actions/IActionExecutionHandle.h"

namespace Corvane::World {

class ActionMessageBroadcastReceiver;
class CharacterActionBase;
class CharacterPropComponent;
class MessageBroadcasterCharacterAction;
class StateHelperBehaviour;

/// Plays an animation once, and completes when its state has been left.
class TerminatingActionExecutionHandle : public IAsyncActionExecutionHandle {
 public:
  TerminatingActionExecutionHandle(Ref<CharacterPropComponent> characterProp, Ref<CharacterActionBase> action);

  Ref<CharacterPropComponent> GetCharacterPropComponent() const { return _character; }
  Ref<CharacterActionBase> GetAction() const { return _action; }

  void Execute() override;
  void Abort() override;

 private:
  Ref<CharacterPropComponent> _character;
  Ref<CharacterActionBase> _action;
  Shared<StateHelperBehaviour> _stateHelper;
  Connection _stateExit;
};

/// Also tells all enabled receivers of the location: at once that it has begun, and its message after a delay.
class MessageBroadcasterActionExecutionHandle : public TerminatingActionExecutionHandle {
 public:
  /// In the first update, after the receivers have heard of it.
  Event<List<Ref<ActionMessageBroadcastReceiver>>> OnActionTriggered;

  MessageBroadcasterActionExecutionHandle(Ref<CharacterPropComponent> characterProp,
                                          Ref<MessageBroadcasterCharacterAction> action);

  Ref<MessageBroadcasterCharacterAction> GetBroadcasterCharacterAction() const { return _broadcasterAction; }

  void Update() override;

 private:
  Ref<MessageBroadcasterCharacterAction> _broadcasterAction;
  List<Ref<ActionMessageBroadcastReceiver>> _receivers;
  float _elapsedTime = 0;
  bool _hasBroadcastTrigger = false;
  bool _hasBroadcastMessage = false;
};

}  // namespace Corvane::World
