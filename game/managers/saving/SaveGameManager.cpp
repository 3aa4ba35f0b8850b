/*
 * Loads and stores the state of maps and keeps it in step with the records of the characters. A
 * character's data lives in Characters; a map's tree names it by id, and LoadCharacters links the
 * two when a map is read. Saving goes the other way: the records are updated from the tree, then
 * the tree is put into the record and searched for characters that occur twice. Where a character
 * is stands both in a tree and in its CurrentMapID, so a move has to change both. A map without a
 * saved state starts from its authored one.
 */
#include "game/managers/saving/SaveGameManager.h"

#include "engine/assets/TextAsset.h"
#include "engine/core/Format.h"
#include "engine/json/Json.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/props/PropCatalog.h"
#include "game/log/CvLog.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/saving/PersistentDataManager.h"
#include "game/managers/saving/PersistentDataMigrator.h"
#include "game/managers/saving/SavedPropTree.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/platform/support/BuildInfo.h"

namespace Corvane::World {

SaveGameManager::SaveGameManager(Shared<DiskSavedUserData> diskSavedUserData)
    : _diskSavedUserData(std::move(diskSavedUserData)) {}

// The list of ids above is empty, because a map's root is not a character.
Shared<SavedGame> SaveGameManager::GetSavedGame(const Text& mapId, const Shared<AssetLoader>& assetLoader) {
  const Shared<SavedGame> game = LoadSavedGameFromDisk(mapId, assetLoader);
  LoadCharacters(game->Map->GetSavedProp(), {});
  return game;
}

// Null when the map has no demo. The demo's characters are linked to the player's own records, and
// those without a record are left out.
Shared<SavedGame> SaveGameManager::GetLockedMapDemo(const Text& mapId, const Shared<AssetLoader>& assetLoader) {
  const auto map = CatalogIndex::Instance()->GetPropCatalog()->GetEntry(mapId);
  if (!map->GetLockedDemoStateTextAssetReference().RuntimeKeyIsValid()) return nullptr;

  const Shared<SavedGame> game = ReadAuthoredState(map->GetLockedDemoStateTextAssetReference(), assetLoader);
  LoadCharacters(game->Map->GetSavedProp(), {});
  return game;
}

// Parsed anew from the asset at each call and neither linked to the records nor stored.
Shared<SavedGame> SaveGameManager::GetDefaultSaveGame(const Text& mapId, const Shared<AssetLoader>& assetLoader) {
  const auto map = CatalogIndex::Instance()->GetPropCatalog()->GetEntry(mapId);
  return ReadAuthoredState(map->GetDefaultStateTextAssetReference(), assetLoader);
}

Shared<SavedGame> SaveGameManager::ReadAuthoredState(const AssetReference& reference,
                                                     const Shared<AssetLoader>& assetLoader) {
  return FromJson<Shared<SavedGame>>(assetLoader->Load<TextAsset>(reference)->GetText());
}

// Leaves the characters unlinked, which GetSavedGame does afterwards. An authored state is not
// stored by reading it, only by a later save.
Shared<SavedGame> SaveGameManager::LoadSavedGameFromDisk(const Text& mapId,
                                                         const Shared<AssetLoader>& assetLoader) const {
  if (const Shared<SavedGame> saved = _diskSavedUserData->FindSavedGame(mapId)) return saved;

  // The map's record may have been dropped as damaged, while people who live there are elsewhere.
  const Shared<SavedGame> authored = GetDefaultSaveGame(mapId, assetLoader);
  SavedPropTree::RemoveAll(authored->Map->GetSavedProp(), [&](const Shared<SavedPropHolder>& holder) {
    const auto character =
        holder->CharacterId ? _diskSavedUserData->Characters.GetOrDefault(*holder->CharacterId) : nullptr;
    // Someone recorded in another map, or in none, would otherwise appear here a second time.
    // Those recorded in this map stay, and so do those without a record.
    return character && character->CharacterCustomization->CurrentMapID != mapId;
  });
  return authored;
}

// The list holds the ids on the way down to this prop, not all that were seen. So A holding B
// holding A is cut at the second A, while the same id in two separate branches is not a loop and
// stays.
void SaveGameManager::LoadCharacters(const Shared<SavedProp>& prop, List<Text> above) {
  for (auto surface : SavedPropTree::GetOccupiedSurfaces(prop)) {
    for (auto child : surface->Children.Backwards()) {
      const Text id = child->CharacterId;
      if (!id) {
        LoadCharacters(child->GetSavedProp(), above);
      } else if (above.Contains(id)) {
        CvLog::Report.NotifyException(KeyNotFoundError("Character is a child of itself: " + *id));
        surface->Children.Remove(child);
      } else if (!_diskSavedUserData->Characters.ContainsKey(*id)) {
        CvLog::Report.NotifyException(KeyNotFoundError("Character not found: " + *id));
        // An unlinked holder would have no SavedProp, and saving the map would then throw.
        surface->Children.Remove(child);
      } else {
        // The record itself and not a copy, so changes in the map's tree reach it at once.
        child->CharacterSavedProp = _diskSavedUserData->Characters[*id];
        above.Add(id);
        LoadCharacters(child->CharacterSavedProp, above);
        // Taken off again, or a sibling with the same id would be taken for a child of itself.
        above.Remove(id);
      }
    }
  }
}

Shared<SavedGame> SaveGameManager::SaveGame(const Text& mapId, const Shared<SavedPropHolder>& mapSavedPropHolder,
                                            float worldCameraPositionX, const Shared<AssetLoader>& assetLoader) {
  return SaveGameInternal(mapId, mapSavedPropHolder, worldCameraPositionX, false, assetLoader);
}

// Differs from SaveGame in that whatever is on a transporter's surface moves on to the map it
// leads to. While the player stays, it must remain in place.
Shared<SavedGame> SaveGameManager::SaveGameForMapExit(const Text& mapId,
                                                      const Shared<SavedPropHolder>& mapSavedPropHolder,
                                                      float worldCameraPositionX,
                                                      const Shared<AssetLoader>& assetLoader) {
  return SaveGameInternal(mapId, mapSavedPropHolder, worldCameraPositionX, true, assetLoader);
}

Shared<SavedGame> SaveGameManager::SaveGameInternal(const Text& mapId,
                                                    const Shared<SavedPropHolder>& mapSavedPropHolder,
                                                    float worldCameraPositionX, bool handleSceneTransporters,
                                                    const Shared<AssetLoader>& assetLoader) {
  if (!mapSavedPropHolder) ThrowArgumentNull("mapSavedPropHolder");
  CvLog::Report.LeaveBreadcrumb("SaveGame " + *mapId);

  // Fetching a character from another map can save that map, which can lead back to this one. The
  // mark keeps TryDeleteCharacterFromCurrentMap from saving this map in the middle of its own
  // save.
  _saveGameInProgress.insert(mapId);
  try {
    SaveCharactersInMap(mapSavedPropHolder, mapId, assetLoader);
    // After the characters are saved, since passengers leave this tree here and their records
    // would no longer be updated from it. Their map id is then changed to that of the target.
    if (handleSceneTransporters) HandleInterSceneTransporters(mapSavedPropHolder->GetSavedProp(), mapId, assetLoader);
  } catch (...) {
    // If the mark stayed after a failure, later removals from this map would no longer be stored.
    _saveGameInProgress.erase(mapId);
    throw;
  }
  _saveGameInProgress.erase(mapId);

  const auto game = MakeShared<SavedGame>();
  game->Map = mapSavedPropHolder;
  game->WorldCameraPositionX = worldCameraPositionX;
  game->AppVersion = AppVersion::Get();
  SaveGameToDisk(mapId, game);

  // After the tree is stored: the repair reads the stored one.
  if (ReportCharactersFoundTwice(mapSavedPropHolder)) {
    PersistentDataMigrator(_diskSavedUserData).DeleteDuplicatedCharacters();
  }
  return game;
}

// Goes depth first, so those in a character's hands are recorded before the character itself.
void SaveGameManager::SaveCharactersInMap(const Shared<SavedPropHolder>& holder, const Text& mapId,
                                          const Shared<AssetLoader>& assetLoader) {
  const Shared<SavedProp> prop = holder->GetSavedProp();
  for (auto child : SavedPropTree::GetChildren(prop)) SaveCharactersInMap(child, mapId, assetLoader);

  const Text id = holder->CharacterId;
  if (!id) return;
  if (!prop) throw InvalidDataError("Character " + *id + " doesn't have SavedProp set: ");

  const Shared<SavedProp> stored = _diskSavedUserData->Characters.GetOrDefault(*id);
  // For example, a character recorded in map A was set down in map B: saving B takes it out of A's
  // tree, so that it isn't in both.
  if (stored && stored->CharacterCustomization->CurrentMapID != mapId) {
    TryDeleteCharacterFromCurrentMap(id, stored, assetLoader, Search::InCharactersToo);
  }
  // Not earlier, because prop may be the stored record itself, and the removal above needs the old
  // map id from it.
  prop->CharacterCustomization->CurrentMapID = mapId;
  _diskSavedUserData->Characters.Set(*id, prop);
  OnCharacterEdited.Raise(id, prop);
}

void SaveGameManager::HandleInterSceneTransporters(const Shared<SavedProp>& origin, const Text& originMapId,
                                                   const Shared<AssetLoader>& assetLoader) {
  if (!origin->InterSceneTransporters) return;

  for (auto transporter : origin->InterSceneTransporters) {
    const Shared<SavedPropParent> from = SavedPropTree::FindSurface(origin, transporter->SurfaceTagId);
    // A transporter that leads to its own map is skipped too: its load would go into the stored
    // tree, which the caller is about to replace with this one, from which it had just been
    // cleared.
    if (!from || from->Children.IsEmpty() || transporter->MapId == originMapId) continue;

    const Shared<SavedGame> target = LoadSavedGameFromDisk(transporter->MapId, assetLoader);
    const Shared<SavedPropParent> to = SavedPropTree::GetSurface(target->Map->GetSavedProp(), from->TagId);
    to->Children.AddRange(from->Children);
    // Must come before the clearing, which empties the list that is walked here.
    for (auto child : from->Children) SetMapIdToCharacters(child, transporter->MapId);
    from->Children.Clear();
    // Stored directly, without SaveGame, because the passengers' records were already set above. A
    // target that was never saved gets its first saved state this way.
    SaveGameToDisk(transporter->MapId, target);
  }
}

void SaveGameManager::SendCharactersToTray(const Text& mapId, const Shared<AssetLoader>& assetLoader) {
  // Over a copy, because sending one character can save the map, which writes to Characters.
  for (const auto& [id, character] : _diskSavedUserData->Characters.Clone()) {
    if (character->CharacterCustomization->CurrentMapID == mapId) SendCharacterToTray(id, assetLoader);
  }
}

void SaveGameManager::SendCharacterToTray(const Text& characterId, const Shared<AssetLoader>& assetLoader) {
  const Shared<SavedProp> character = _diskSavedUserData->Characters[*characterId];
  // With PropsOnly, one whom another character holds is not pulled out of those hands.
  TryDeleteCharacterFromCurrentMap(characterId, character, assetLoader, Search::PropsOnly);
  character->CharacterCustomization->CurrentMapID = nullptr;  // also when someone there holds it
}

// Changes only the records and not the trees, so callers move the holders themselves. A null mapId
// means that they belong to no map.
void SaveGameManager::SetMapIdToCharacters(const Shared<SavedPropHolder>& holder, const Text& mapId) {
  for (auto passenger : SavedPropTree::GetHolders(holder)) {
    if (!passenger->CharacterId) continue;
    CvLog::Report.LeaveBreadcrumb(Format("Transport character {0} to {1}", passenger->CharacterId, mapId));
    passenger->GetSavedProp()->CharacterCustomization->CurrentMapID = mapId;
  }
}

bool SaveGameManager::ReportCharactersFoundTwice(const Shared<SavedPropHolder>& holder) {
  std::unordered_set<Text> ids;
  bool hasFoundAny = false;
  for (auto each : SavedPropTree::GetHolders(holder)) {
    // The insertion fails for an id already seen, so a character found three times is reported
    // twice.
    if (!each->CharacterId || ids.insert(each->CharacterId).second) continue;
    CvLog::Report.NotifyException(Error("Character found in scene 2 times: " + *each->CharacterId));
    hasFoundAny = true;
  }
  return hasFoundAny;
}

// Puts the state into the record in memory, in place of an earlier one for that map. The
// collection may not exist until the first save.
void SaveGameManager::SaveGameToDisk(const Text& mapId, Shared<SavedGame> savedGame) {
  auto& games = _diskSavedUserData->SavedGamePerMap;
  if (!games) games = OrderedMap<std::string, Shared<SavedGame>>();
  games.Set(*mapId, std::move(savedGame));
}

// The list is put under one root, as RemoveAll works on a tree.
void SaveGameManager::LetComeBack(const List<Shared<SavedPropHolder>>& props) {
  SavedPropTree::RemoveAll(SavedPropTree::MakeRoot(props), [](const auto& holder) { return !!holder->CharacterId; });
  _diskSavedUserData->PropsThatNeedRespawning.AddRange(props);
}

// Changes nothing in the game. It attaches the tray, the map and the whole record as they are now,
// so that a later report shows the state around the last save. The record is taken from the
// persistent data manager and not from this object's own pointer.
void SaveGameManager::LeaveSaveBreadcrumb(const Shared<SavedPropHolder>& characterTrayPropHolder,
                                          const Shared<SavedPropHolder>& mapSavedPropHolder) {
  const auto record = ManagerSystem::Instance()->GetPersistentDataManager()->GetDiskSavedUserData();
  CvLog::Report.AddMetadata("Cv", "lastSavedCharacterTray", ToJson(characterTrayPropHolder));
  CvLog::Report.AddMetadata("Cv", "lastSavedMap", ToJson(mapSavedPropHolder));
  CvLog::Report.AddMetadata("Cv", "lastSavedDiskSavedUserData", ToJson(record));
}

}  // namespace Corvane::World
