#pragma once

#include "game/data/catalog/Catalog.h"
#include "game/data/catalog/CatalogEntry.h"

namespace Corvane::World {

/// More room for characters, which the player can come to own.
class CharacterSlotsCatalogEntry : public CatalogEntry {
 public:
  int _numberOfCharacterSlots = 0;

  FIELDS(CatalogEntry, _numberOfCharacterSlots)
};

/// How many characters the selector has room for.
class CharacterSlotsCatalog : public Catalog<CharacterSlotsCatalogEntry> {
 public:
  int GetDefaultAmountForCharacterSlots() const { return _defaultAmountOfCharacterSlots; }

 private:
  int _defaultAmountOfCharacterSlots = 8;

  FIELDS(Catalog<CharacterSlotsCatalogEntry>, _defaultAmountOfCharacterSlots)
};

}  // namespace Corvane::World
