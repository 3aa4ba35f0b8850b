/*
 * Registers ReactionCharacterAction; the include completes the emoji type that its header only
 * declares.
 */
#include "game/data/actions/ReactionCharacterAction.h"

#include "game/data/actions/CharacterEmojiCatalog.h"

namespace Corvane::World {

REGISTER(ReactionCharacterAction)

}  // namespace Corvane::World
