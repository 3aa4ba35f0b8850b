#pragma once

#include "game/data/catalog/Catalog.h"
#include "game/data/catalog/CatalogEntry.h"

namespace Corvane::World {

class CharacterSkinPart;
class CharacterSkinPartOption;

/// The shapes that one mouth takes while a character talks back.
class TalkbackMouthShapesEntry : public CatalogEntry {
 public:
  Ref<CharacterSkinPartOption> SkinPartOption;
  List<Ref<CharacterSkinPart>> MouthsWithWeightsGeneric;
  List<Ref<CharacterSkinPart>> MouthsWithWeightsMini;  // empty: the generic ones serve

  FIELDS(CatalogEntry, SkinPartOption, MouthsWithWeightsGeneric, MouthsWithWeightsMini)
};

/// Every mouth that a character can wear needs an entry.
class TalkbackMouthShapesCatalog : public Catalog<TalkbackMouthShapesEntry> {
 private:
  bool _info = false;  // for authors; the game doesn't read it

  FIELDS(Catalog<TalkbackMouthShapesEntry>, _info)
};

}  // namespace Corvane::World
