#pragma once

#include "engine/assets/Asset.h"
#include "engine/assets/AssetReference.h"
#include "game/data/catalog/Catalog.h"
#include "game/data/catalog/CatalogEntry.h"

namespace Corvane::World {

/// A group of effects. It holds no data: others refer to it.
class VfxGroupIdentifier : public Asset {
  FIELDS(Asset)
};

/// One form of an effect. Its kinds say on which props it may be placed.
class VfxPrefabDefinition : public Record {
 public:
  AssetReference GetPrefabReference() const { return _prefabReference; }

 protected:
  VfxPrefabDefinition() = default;

 private:
  AssetReference _prefabReference;

  FIELDS(Record, _prefabReference)
};

/// An effect that stays on a prop, as mud does.
class VfxCatalogEntry : public CatalogEntry {
 public:
  ReadOnlyList<Shared<VfxPrefabDefinition>> GetPrefabs() const { return _prefabs; }
  ReadOnlyList<Ref<VfxGroupIdentifier>> GetGroups() const { return _groups; }
  bool GetSaveEnabled() const { return _saveEnabled; }

 private:
  List<Shared<VfxPrefabDefinition>> _prefabs;  // tried in order
  List<Ref<VfxGroupIdentifier>> _groups;
  bool _saveEnabled = false;

  FIELDS(CatalogEntry, _prefabs, _groups, _saveEnabled)
};

/// The effects that stay on props.
class VfxCatalog : public Catalog<VfxCatalogEntry> {
  FIELDS(Catalog<VfxCatalogEntry>)
};

}  // namespace Corvane::World
