// The tray is never stored. It is made of the characters' records, and saving it changes those.

#include "game/managers/saving/SaveGameManager.h"

#include "game/data/customization/CharacterBodyOptions.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/managers/saving/SavedPropTree.h"

namespace Corvane::World {

// The holders point to the records themselves, not to copies, so a change made to a character in
// this tray is a change to its record.
Shared<SavedProp> SaveGameManager::GetCharacterTray(const Text& mapId) {
  const auto tray = MakeShared<SavedProp>();
  const Shared<SavedPropParent> surface = SavedPropTree::AddSurface(tray, CharacterTrayTagId, {});

  for (const auto& [id, character] : _diskSavedUserData->Characters) {
    if (!ShouldCharacterBeShownAtTrayRoot(id, character, mapId)) continue;
    surface->Children.Add(MakeShared<SavedPropHolder>(SavedPropHolder{nullptr, id, character}));
    // If A and B hold one another, A is shown and loading it removes A from B's hands. B's turn
    // then finds only A above it, and B is seen in A's hands instead of at the root.
    LoadCharacters(character, {id});
  }
  return tray;
}

// Walks up from holder to holder. One whom somebody in the tray carries, directly or further up,
// is seen in those hands and not at the root. If no holder can be in the tray, as with a side
// character at home elsewhere, it gets its own place.
bool SaveGameManager::ShouldCharacterBeShownAtTrayRoot(const Text& characterId, const Shared<SavedProp>& savedProp,
                                                       const Text& mapId) const {
  if (!CanBeInTray(savedProp, mapId)) return false;

  List<Text> holders;
  bool travelsInHands = false;
  // The list of holders ends the walk when it runs into a loop that this character isn't part of:
  // C held by A, while A and B hold one another, gives A, B and then stops.
  for (Text id = GetParentCharacter(characterId); id && !holders.Contains(id); id = GetParentCharacter(id)) {
    if (id == characterId) return true;  // of those who hold one another, one must be shown; loading it parts them
    holders.Add(id);
    travelsInHands |= CanBeInTray(_diskSavedUserData->Characters[*id], mapId);
  }
  return !travelsInHands;
}

// Who is on the open map is seen there already. A lead character recorded in map A is thus in the
// tray of map B, but not in that of A.
bool SaveGameManager::CanBeInTray(const Shared<SavedProp>& character, const Text& mapId) {
  const Shared<SavedCharacterCustomizationTag> tag = character->CharacterCustomization;
  if (tag->CurrentMapID == mapId) return false;
  // Side characters are seen only where they live.
  return !tag->CurrentMapID || tag->CharacterRecipe->CreatedByUser || tag->CharacterRecipe->IsLeadCharacter();
}

// Searches the records in their order and takes the first that has the character; null means that
// nobody holds it.
Text SaveGameManager::GetParentCharacter(const Text& characterId) const {
  for (const auto& [id, character] : _diskSavedUserData->Characters) {
    for (auto child : SavedPropTree::GetCharacters(character)) {
      if (child->CharacterId == characterId) return id;
    }
  }
  return nullptr;
}

// Two passes, because the first compares the tray with the stored records, and the second
// overwrites them.
void SaveGameManager::SaveCharacterTray(const Shared<SavedPropHolder>& characterTrayPropHolder, const Text& mapId,
                                        const Shared<AssetLoader>& assetLoader) {
  if (!characterTrayPropHolder) ThrowArgumentNull("characterTrayPropHolder");
  if (!mapId) ThrowArgumentNull("mapId");
  PrepareCharactersInTrayForSaving(characterTrayPropHolder, mapId, assetLoader);
  SaveCharactersInTray(characterTrayPropHolder);
}

// Parents come before their children, so a child can take over the map id that its holder has just
// been given. At the root of the tray parentId is null.
void SaveGameManager::PrepareCharactersInTrayForSaving(const Shared<SavedPropHolder>& holder, const Text& mapId,
                                                       const Shared<AssetLoader>& assetLoader) {
  const Text parentId = holder->CharacterId;
  for (auto child : SavedPropTree::GetCharacters(holder->GetSavedProp())) {
    const Text id = child->CharacterId;
    const Shared<SavedProp> stored = _diskSavedUserData->Characters[*id];
    const Shared<SavedProp> inTray = child->GetSavedProp();
    if (!parentId) inTray->LocalPosition = stored->LocalPosition;  // where it stands in its map

    // Being shown at the root takes nobody out of another map. Only being put into someone's hands
    // does, as the character can't stand there any longer.
    if (parentId && stored->CharacterCustomization->CurrentMapID != mapId) {
      TryDeleteCharacterFromCurrentMap(id, stored, assetLoader, Search::PropsOnly);
    }
    const bool wasTakenOutOfHands = TryDeleteCharacterFromParentCharacter(id, parentId, mapId);

    Text newMapId = stored->CharacterCustomization->CurrentMapID;
    if (parentId) {
      // Who is carried belongs to the map of its holder, or to none if the holder has none.
      newMapId = holder->GetSavedProp()->CharacterCustomization->CurrentMapID;
    } else if (newMapId == mapId || wasTakenOutOfHands) {
      // It was on the open map or in somebody's hands and now stands free in the tray, so it
      // belongs nowhere. One recorded in a third map keeps that id.
      newMapId = nullptr;
    }
    inTray->CharacterCustomization->CurrentMapID = newMapId;

    PrepareCharactersInTrayForSaving(child, mapId, assetLoader);
  }
}

// Relies on the map ids set by the preparing pass. The stored record is replaced as a whole by
// what the tray has.
void SaveGameManager::SaveCharactersInTray(const Shared<SavedPropHolder>& holder) {
  for (auto child : SavedPropTree::GetCharacters(holder->GetSavedProp())) {
    _diskSavedUserData->Characters.Set(*child->CharacterId, child->GetSavedProp());
    OnCharacterEdited.Raise(child->CharacterId, child->GetSavedProp());
    SaveCharactersInTray(child);
  }
}

// The new parent is skipped, since its record may rightly hold the character already. True means
// that another one held it until now.
bool SaveGameManager::TryDeleteCharacterFromParentCharacter(const Text& characterId, const Text& newParentId,
                                                            const Text& mapId) {
  for (const auto& [id, character] : _diskSavedUserData->Characters) {
    if (Text(id) == newParentId) continue;
    // Somebody who isn't here keeps the character, unless another one holds it now.
    const bool isHere = character->CharacterCustomization->CurrentMapID == mapId || CanBeInTray(character, mapId);
    if (!newParentId && !isHere) continue;
    // PropsOnly is enough, as those whom this character holds have records of their own and get
    // their own turn in the loop.
    if (FindAndDeleteCharacter(character, characterId, Search::PropsOnly)) return true;
  }
  return false;
}

}  // namespace Corvane::World
