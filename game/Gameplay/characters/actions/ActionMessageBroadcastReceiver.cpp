/*
 * Passes an action on to the reactions authored for it, with one list of pairs for the moment it
 * is triggered and another for its message, both searched in the same way.
 */
#include "game/Gameplay/characters/actions/ActionMessageBroadcastReceiver.h"

#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/data/actions/StandaloneCharacterAction.h"

namespace Corvane::World {

void ActionMessageBroadcastReceiver::OnActionTriggered(Ref<MessageBroadcasterCharacterAction> action,
                                                       Ref<CharacterPropComponent> character) {
  React(_actionTriggerReactionPairs, action, character);
}

void ActionMessageBroadcastReceiver::ReceiveMessage(Ref<MessageBroadcasterCharacterAction> action,
                                                    Ref<CharacterPropComponent> character) {
  React(_actionReactionPairs, action, character);
}

void ActionMessageBroadcastReceiver::React(std::vector<ActionReactionPairs>& pairs,
                                           Ref<MessageBroadcasterCharacterAction> action,
                                           Ref<CharacterPropComponent> character) {
  for (ActionReactionPairs& pair : pairs) {
    // The search goes on after a match, so an action listed in several pairs raises each of them,
    // in list order. An action in no pair does nothing.
    if (pair._actions.Contains(action)) pair._propReaction.Raise(character->GetProp());
  }
}

REGISTER(ActionReactionPairs)
REGISTER(ActionMessageBroadcastReceiver)

}  // namespace Corvane::World
