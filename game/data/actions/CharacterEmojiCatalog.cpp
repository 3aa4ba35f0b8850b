/*
 * Finds how an emoji is drawn over a given height of body, and registers the emoji types.
 */
#include "game/data/actions/CharacterEmojiCatalog.h"

#include "engine/core/Format.h"
#include "game/data/customization/CharacterBodyOptions.h"

namespace Corvane::World {

Shared<CharacterBodyHeightEmojiOption> CharacterEmojiEntry::GetCharacterBodyHeightEmojiOption(
    Ref<CharacterBodyHeightOption> option) const {
  // The first option for the height wins if the list has two; an empty list ends in the throw
  // below.
  for (const Shared<CharacterBodyHeightEmojiOption>& emojiOption : _characterBodyHeightEmojiOptions) {
    if (emojiOption->_characterBodyHeightOption == option) return emojiOption;
  }
  throw Error(Format("Emoji {0} doesn't have CharacterBodyHeightEmojiOptionsCollection for body height {1}", GetId(),
                     option->GetId()));
}

REGISTER(CharacterBodyHeightEmojiOption)
REGISTER(CharacterEmojiEntry)
REGISTER(CharacterEmojiCatalog)

}  // namespace Corvane::World
