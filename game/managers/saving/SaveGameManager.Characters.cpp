// Making, changing and deleting characters, and taking them out of where they are.

#include "game/managers/saving/SaveGameManager.h"

#include "engine/core/Format.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/customization/CharacterBodyOptions.h"
#include "game/data/props/PropCatalog.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/log/CvLog.h"
#include "game/managers/saving/SavedPropTree.h"

namespace Corvane::World {

// An unknown id is simply added. For a known one the stored object stays, as map trees and hands
// may point to it, and takes over only the recipe and the catalog id; whatever else newSavedProp
// has, such as things in its hands, is dropped.
void SaveGameManager::CreateOrEditCharacter(const Text& characterId, const Shared<SavedProp>& newSavedProp,
                                            const Shared<AssetLoader>& assetLoader) {
  if (_diskSavedUserData->Characters.TryAdd(*characterId, newSavedProp)) {
    return OnCharacterCreated.Raise(characterId, newSavedProp);
  }

  const Shared<SavedProp> stored = _diskSavedUserData->Characters[*characterId];
  const Shared<CharacterRecipe> recipe = newSavedProp->CharacterCustomization->CharacterRecipe;
  const Shared<CharacterRecipe> before = stored->CharacterCustomization->CharacterRecipe;
  // Another body height takes the character out of its map and out of others' hands. With the same
  // height it stays where it is and loses only its worn props.
  if (recipe->GetBodyHeightOptionDefinition() != before->GetBodyHeightOptionDefinition()) {
    ResetCharacterAndRemoveFromMap(stored, characterId, assetLoader);
  } else {
    RemoveWornProps(stored);
  }
  // Needs the old recipe, so it comes before the assignment below. It also comes after the reset,
  // which leaves belongings in the map, so clothes taken off now stay in the character's hands.
  TakeThingsOff(stored, recipe);
  stored->CharacterCustomization->CharacterRecipe = recipe;
  stored->PropCatalogEntryId = newSavedProp->PropCatalogEntryId;
  OnCharacterEdited.Raise(characterId, stored);
}

// Clothes go into the hands first, then the character leaves its map, others' hands and the
// records, and at last its belongings find a place. In the other order the clothes would be lost
// with the recipe.
void SaveGameManager::DeleteCharacter(const Text& characterId, const Shared<AssetLoader>& assetLoader) {
  CvLog::Report.LeaveBreadcrumb("DeleteCharacter " + *characterId);
  const Shared<SavedProp> character = _diskSavedUserData->Characters[*characterId];
  // Links those in its hands to their records. Its own id counts as above them, so that a loop
  // leading back to it is cut.
  LoadCharacters(character, {characterId});
  RemoveWornProps(character);
  // No slot of an empty recipe matches, so everything user-made that it wears goes into its hands
  // and is left behind with the rest.
  TakeThingsOff(character, MakeShared<CharacterRecipe>());

  // Kept now, because the removal below sets CurrentMapID to null, and the passengers may need it
  // again.
  const Text mapId = character->CharacterCustomization->CurrentMapID;
  const auto stoodOn = TryDeleteCharacterFromCurrentMap(characterId, character, assetLoader, Search::InCharactersToo);
  RemoveBabyCharacterFromAnyCharacterHoldingIt(characterId);
  _diskSavedUserData->Characters.Remove(*characterId);

  // Whom it carried belongs to no map at first. Whoever no open place takes then stays where it stood.
  const auto all = MakeShared<SavedPropHolder>(SavedPropHolder{nullptr, characterId, character});
  SetMapIdToCharacters(all, nullptr);
  OnCharacterDeleted.Raise(characterId, character);
  // It stood on no surface that was found, so its things have no spot to stay on and are put on
  // the list for respawning.
  if (!stoodOn) return LetComeBack(SavedPropTree::GetChildren(character));
  SetMapIdToCharacters(all, mapId);
  LeaveBelongings(character, stoodOn);
}

void SaveGameManager::ResetCharacterAndRemoveFromMap(const Shared<SavedProp>& characterSavedProp,
                                                     const Text& characterId, const Shared<AssetLoader>& assetLoader) {
  // Before LeaveBelongings, which would otherwise set the babies down in the map together with the
  // toys.
  RemoveHeldBabiesFromCharacterSavedProp(characterSavedProp);
  RemoveWornProps(characterSavedProp);
  if (const auto stoodOn =
          TryDeleteCharacterFromCurrentMap(characterId, characterSavedProp, assetLoader, Search::InCharactersToo)) {
    LeaveBelongings(characterSavedProp, stoodOn);
  }
  RemoveBabyCharacterFromAnyCharacterHoldingIt(characterId);
}

// Gives the surface the character stood on, or null if it has no map, the map is unknown or it
// isn't found there. CurrentMapID is cleared only on success, so a caller who wants it cleared
// anyway must do that itself.
Shared<SavedPropParent> SaveGameManager::TryDeleteCharacterFromCurrentMap(const Text& characterId,
                                                                          const Shared<SavedProp>& character,
                                                                          const Shared<AssetLoader>& assetLoader,
                                                                          Search search) {
  const Text mapId = character->CharacterCustomization->CurrentMapID;
  if (mapId.IsNullOrEmpty()) return nullptr;
  const Ref<PropCatalog> catalog = CatalogIndex::Instance()->GetPropCatalog();
  // A map with neither a saved state nor a catalog entry has nothing to load from.
  if (!_diskSavedUserData->FindSavedGame(mapId) && !catalog->DoesCatalogContainEntryWithId(mapId)) return nullptr;

  CvLog::Report.LeaveBreadcrumb(Format("Delete character {0} from map {1}", characterId, mapId));
  const Shared<SavedGame> game = GetSavedGame(mapId, assetLoader);
  const Shared<SavedPropParent> stoodOn = FindAndDeleteCharacter(game->Map->GetSavedProp(), characterId, search);
  if (!stoodOn) return nullptr;

  // A map that is being saved stores its own tree at the end. Saving it here as well could go
  // round without end, when two maps each hold someone recorded in the other. Otherwise the
  // returned surface belongs to the tree just stored, so what a caller puts on it later is kept.
  if (!_saveGameInProgress.contains(mapId)) SaveGame(mapId, game->Map, game->WorldCameraPositionX, assetLoader);
  character->CharacterCustomization->CurrentMapID = nullptr;
  return stoodOn;
}

// Depth first and from the back, ending at the first match, so a second holder with the same id
// would remain.
Shared<SavedPropParent> SaveGameManager::FindAndDeleteCharacter(const Shared<SavedProp>& prop, const Text& characterId,
                                                                Search search) {
  const List<Shared<SavedPropParent>> surfaces = SavedPropTree::GetOccupiedSurfaces(prop);
  for (auto surface : surfaces.Backwards()) {
    for (auto child : surface->Children.Backwards()) {
      if (child->CharacterId == characterId) {
        surface->Children.Remove(child);
        return surface;
      }
      // The id was compared before this, so PropsOnly still finds a character standing on a prop,
      // but not one in another character's hands.
      if (child->CharacterId && search == Search::PropsOnly) continue;
      if (const auto stoodOn = FindAndDeleteCharacter(child->GetSavedProp(), characterId, search)) return stoodOn;
    }
  }
  return nullptr;
}

// Frees the characters that lie directly on its surfaces. Ids without a record are left alone.
void SaveGameManager::RemoveHeldBabiesFromCharacterSavedProp(const Shared<SavedProp>& character) {
  for (auto surface : SavedPropTree::GetOccupiedSurfaces(character)) {
    // Backwards, as removing a child then moves only those already visited.
    for (auto child : surface->Children.Backwards()) {
      const auto baby = child->CharacterId ? _diskSavedUserData->Characters.GetOrDefault(*child->CharacterId) : nullptr;
      if (!baby) continue;
      baby->CharacterCustomization->CurrentMapID = nullptr;
      surface->Children.Remove(child);
      OnCharacterEdited.Raise(child->CharacterId, baby);
    }
  }
}

// Goes through the records and not the maps, so it also reaches holders who are in the tray, and
// it doesn't stop at the first one.
void SaveGameManager::RemoveBabyCharacterFromAnyCharacterHoldingIt(const Text& babyCharacterId) {
  for (const auto& [id, character] : _diskSavedUserData->Characters) {
    SavedPropTree::RemoveAll(character, [&](const auto& holder) { return holder->CharacterId == babyCharacterId; });
  }
}

}  // namespace Corvane::World
