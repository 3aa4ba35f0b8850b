#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

class MessageBroadcasterCharacterAction;

/// What a prop does at any of these actions. Its argument is the character.
struct ActionReactionPairs : Record {
  List<Ref<MessageBroadcasterCharacterAction>> _actions;
  AuthoredEvent<Ref<PropComponent>> _propReaction;

  FIELDS(Record, _actions, _propReaction)
};

/// Lets a prop answer a spell, from however far. The action finds all that are enabled when it starts.
class ActionMessageBroadcastReceiver : public PropTag {
 public:
  /// Where the action's effect aims.
  Ref<Transform> GetVfxTargetTransform() const { return _vfxTargetTransform; }

  /// The action has begun.
  void OnActionTriggered(Ref<MessageBroadcasterCharacterAction> action, Ref<CharacterPropComponent> character);
  /// Its delay is over.
  void ReceiveMessage(Ref<MessageBroadcasterCharacterAction> action, Ref<CharacterPropComponent> character);

 private:
  static void React(std::vector<ActionReactionPairs>& pairs, Ref<MessageBroadcasterCharacterAction> action,
                    Ref<CharacterPropComponent> character);

  std::vector<ActionReactionPairs> _actionTriggerReactionPairs;
  std::vector<ActionReactionPairs> _actionReactionPairs;
  Ref<Transform> _vfxTargetTransform;

  FIELDS(PropTag, _actionTriggerReactionPairs, _actionReactionPairs, _vfxTargetTransform)
};

}  // namespace Corvane::World
