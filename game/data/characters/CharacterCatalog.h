#pragma once

#include "game/data/catalog/Catalog.h"
#include "game/data/catalog/CatalogEntry.h"

namespace Corvane::World {

class CharacterCustomizationGroupSet;
class CharacterRig;
class CharacterSkinPart;
class CharacterSkinPartOption;

/// A kind of character: its rig, its bare skin, and what it must always wear.
class CharacterCatalogEntry : public CatalogEntry {
 public:
  ReadOnlyList<Ref<CharacterSkinPart>> GetSkinParts() const { return _skinParts; }
  Ref<CharacterRig> GetRig() const { return _rig; }
  ReadOnlyList<Shared<CharacterCustomizationGroupSet>> GetRequiredSkinPartGroupSets() const {
    return _requiredSkinPartGroupSets;
  }
  ReadOnlyList<Ref<CharacterSkinPartOption>> GetDefaultSkinPartOptions() const { return _defaultSkinPartOptions; }

 private:
  List<Ref<CharacterSkinPart>> _skinParts;
  Ref<CharacterRig> _rig;
  List<Shared<CharacterCustomizationGroupSet>> _requiredSkinPartGroupSets;
  List<Ref<CharacterSkinPartOption>> _defaultSkinPartOptions;  // for a set of which nothing is worn

  FIELDS(CatalogEntry, _skinParts, _rig, _requiredSkinPartGroupSets, _defaultSkinPartOptions)
};

/// Every kind of character.
class CharacterCatalog : public Catalog<CharacterCatalogEntry> {
  FIELDS(Catalog<CharacterCatalogEntry>)
};

}  // namespace Corvane::World
