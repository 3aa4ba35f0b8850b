/*
 * Mends a damaged world's record in place. Run sets the defaults, drops maps that have lost too
 * much, gives characters the map where they are found, and at last clears map ids that lead
 * nowhere. The order matters, as each step relies on the maps that the one before has left.
 * _placed isn't emptied, so an object is good for one run.
 */
#include "game/managers/saving/DamageRepair.h"

#include "game/data/catalog/CatalogIndex.h"
#include "game/data/props/PropCatalog.h"
#include "game/managers/saving/PersistentDataMigrator.h"
#include "game/managers/saving/SaveGameManager.h"
#include "game/managers/saving/SavedPropTree.h"
#include "game/platform/assets/AssetLoader.h"

namespace Corvane::World {

DamageRepair::DamageRepair(Shared<DiskSavedUserData> record, Shared<AssetLoader> assetLoader)
    : _record(std::move(record)), _assetLoader(std::move(assetLoader)) {}

void DamageRepair::Run() {
  PersistentDataMigrator(_record).SetDefaults();
  if (_record->SavedGamePerMap) {
    // Goes by the keys, because ForgetIfBare takes entries out of the map.
    for (const std::string& mapId : _record->SavedGamePerMap.Keys()) ForgetIfBare(mapId);
    for (const auto& [mapId, game] : _record->SavedGamePerMap) PlaceCharacters(game->Map->PersistentSavedProp, mapId);
  }
  for (const auto& [id, character] : _record->Characters) {
    Text& mapId = character->CharacterCustomization->CurrentMapID;
    // A map without a saved game begins as authored, so the id may stay only if the character is
    // there then.
    if (mapId && !_record->FindSavedGame(mapId) && !IsAuthoredThere(id, mapId)) mapId = nullptr;
  }
}

Shared<SavedProp> DamageRepair::ReadAuthoredMap(const Text& mapId) const {
  const auto entry = CatalogIndex::Instance()->GetPropCatalog()->FindEntry(mapId);
  if (!entry || !entry->GetDefaultStateTextAssetReference().RuntimeKeyIsValid()) return nullptr;
  return SaveGameManager::GetDefaultSaveGame(mapId, _assetLoader)->Map->PersistentSavedProp;
}

void DamageRepair::ForgetIfBare(const Text& mapId) {
  const auto countProps = [](const Shared<SavedProp>& root) { return SavedPropTree::GetStoredProps(root).Count(); };
  const Shared<SavedProp> stored = _record->FindSavedGame(mapId)->Map->PersistentSavedProp;
  // Of 10 authored props, 5 stored ones are too few and 6 are enough.
  if (2 * countProps(stored) <= countProps(ReadAuthoredMap(mapId))) _record->SavedGamePerMap.Remove(*mapId);
}

void DamageRepair::PlaceCharacters(const Shared<SavedProp>& root, const Text& mapId) {
  for (const Shared<SavedPropHolder> child : SavedPropTree::GetCharacters(root)) {
    const Text id = child->CharacterId;
    const Shared<SavedProp> character = _record->Characters.GetOrDefault(*id);
    // The first holder found decides the map. This also ends the walk when two characters hold
    // each other.
    if (!character || !_placed.insert(id).second) continue;
    character->CharacterCustomization->CurrentMapID = mapId;
    PlaceCharacters(character, mapId);
  }
}

bool DamageRepair::IsAuthoredThere(const Text& characterId, const Text& mapId) const {
  for (const Shared<SavedPropHolder> child : SavedPropTree::GetCharacters(ReadAuthoredMap(mapId))) {
    if (child->CharacterId == characterId) return true;
  }
  return false;
}

}  // namespace Corvane::World
