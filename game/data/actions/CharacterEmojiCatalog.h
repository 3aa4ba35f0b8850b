#pragma once

#include "engine/assets/AssetReference.h"
#include "engine/math/Vector.h"
#include "game/data/catalog/Catalog.h"
#include "game/data/catalog/CatalogEntry.h"

namespace Corvane::World {

class CharacterBodyHeightOption;

/// How an emoji is drawn over one height of body.
struct CharacterBodyHeightEmojiOption : Record {
  Ref<CharacterBodyHeightOption> _characterBodyHeightOption;
  Vector3 _emojiSpriteOffset{0, 0.9f, 0};
  AssetReference _emojiSpriteReference;
  bool _useSecondarySprite = false;
  AssetReference _emojiSecondarySpriteReference;
  AssetReference _emojiSecondarySpriteMaterialReference;

  FIELDS(Record, _characterBodyHeightOption, _emojiSpriteOffset, _emojiSpriteReference, _useSecondarySprite,
         _emojiSecondarySpriteReference, _emojiSecondarySpriteMaterialReference)
};

/// A feeling that a character can show.
class CharacterEmojiEntry : public CatalogEntry {
 public:
  AssetReference _uiEmojiSpriteReference;
  List<Shared<CharacterBodyHeightEmojiOption>> _characterBodyHeightEmojiOptions;

  /// Throws when the emoji isn't drawn for this body.
  Shared<CharacterBodyHeightEmojiOption> GetCharacterBodyHeightEmojiOption(Ref<CharacterBodyHeightOption> option) const;

  FIELDS(CatalogEntry, _uiEmojiSpriteReference, _characterBodyHeightEmojiOptions)
};

/// Every emoji. Characters save an emoji by its place here: entries are appended, never moved or removed.
class CharacterEmojiCatalog : public Catalog<CharacterEmojiEntry> {
 public:
  Ref<CharacterEmojiEntry> _noneEmoji;

  FIELDS(Catalog<CharacterEmojiEntry>, _noneEmoji)
};

}  // namespace Corvane::World
