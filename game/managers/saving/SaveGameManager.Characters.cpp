// Making, changing and deleting characters, and taking them out of where they are.

#include "game/managers/saving/SaveGameManager.h"

#include "engine/core/Format.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/customization/CharacterBodyOptions.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/customization/CharacterSkinPartOption.h"
#include "game/data/props/PropCatalog.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/managers/saving/SavedPropTree.h"
#include "game/shell/log/CvLog.h"

namespace Corvane::World {

void SaveGameManager::CreateOrEditCharacter(const Text& characterId, const Shared<SavedProp>& newSavedProp,
                                            const Shared<AssetLoader>& assetLoader) {
  if (_diskSavedUserData->Characters.TryAdd(*characterId, newSavedProp)) {
    return OnCharacterCreated.Raise(characterId, newSavedProp);
  }

  const Shared<SavedProp> stored = _diskSavedUserData->Characters[*characterId];
  const Shared<CharacterRecipe> recipe = newSavedProp->CharacterCustomization->CharacterRecipe;
  const Shared<CharacterRecipe> before = stored->CharacterCustomization->CharacterRecipe;
  if (recipe->GetBodyHeightOptionDefinition() != before->GetBodyHeightOptionDefinition()) {
    ResetCharacterAndRemoveFromMap(stored, characterId, assetLoader);
  } else {
    RemoveWornProps(stored);
  }
  KeepPaintedClothes(stored, recipe);
  stored->CharacterCustomization->CharacterRecipe = recipe;
  stored->PropCatalogEntryId = newSavedProp->PropCatalogEntryId;
  OnCharacterEdited.Raise(characterId, stored);
}

void SaveGameManager::DeleteCharacter(const Text& characterId, const Shared<AssetLoader>& assetLoader) {
  CvLog::Report.LeaveBreadcrumb("DeleteCharacter " + *characterId);
  const Shared<SavedProp> character = _diskSavedUserData->Characters[*characterId];
  LoadCharacters(character, {characterId});

  if (!character->CharacterCustomization->CurrentMapID) LetComeBack(TakePets(character));
  TryDeleteCharacterFromCurrentMap(characterId, character, assetLoader, HeldProps::Drop, Search::InCharactersToo);
  RemoveBabyCharacterFromAnyCharacterHoldingIt(characterId);
  _diskSavedUserData->Characters.Remove(*characterId);
  OnCharacterDeleted.Raise(characterId, character);
}

void SaveGameManager::ResetCharacterAndRemoveFromMap(const Shared<SavedProp>& characterSavedProp,
                                                     const Text& characterId, const Shared<AssetLoader>& assetLoader) {
  RemoveHeldBabiesFromCharacterSavedProp(characterSavedProp);
  RemoveWornProps(characterSavedProp);
  if (TryDeleteCharacterFromCurrentMap(characterId, characterSavedProp, assetLoader, HeldProps::Drop,
                                       Search::InCharactersToo)) {
    for (auto surface : SavedPropTree::GetOccupiedSurfaces(characterSavedProp)) surface->Children.Clear();
  }
  RemoveBabyCharacterFromAnyCharacterHoldingIt(characterId);
}

bool SaveGameManager::TryDeleteCharacterFromCurrentMap(const Text& characterId, const Shared<SavedProp>& character,
                                                       const Shared<AssetLoader>& assetLoader, HeldProps heldProps,
                                                       Search search) {
  const Text mapId = character->CharacterCustomization->CurrentMapID;
  if (mapId.IsNullOrEmpty()) return false;
  const Ref<PropCatalog> catalog = CatalogIndex::Instance()->GetPropCatalog();
  if (!_diskSavedUserData->FindSavedGame(mapId) && !catalog->DoesCatalogContainEntryWithId(mapId)) return false;

  CvLog::Report.LeaveBreadcrumb(Format("Delete character {0} from map {1}", characterId, mapId));
  const Shared<SavedGame> game = GetSavedGame(mapId, assetLoader);
  if (!FindAndDeleteCharacter(game->Map->GetSavedProp(), characterId, heldProps, search)) return false;

  if (!_saveGameInProgress.contains(mapId)) SaveGame(mapId, game->Map, game->WorldCameraPositionX, assetLoader);
  character->CharacterCustomization->CurrentMapID = nullptr;
  return true;
}

bool SaveGameManager::FindAndDeleteCharacter(const Shared<SavedProp>& prop, const Text& characterId,
                                             HeldProps heldProps, Search search) {
  const List<Shared<SavedPropParent>> surfaces = SavedPropTree::GetOccupiedSurfaces(prop);
  for (auto surface : surfaces.Backwards()) {
    for (auto child : surface->Children.Backwards()) {
      if (child->CharacterId == characterId) {
        if (heldProps == HeldProps::Drop) MoveChildSavedPropsToParent(child->GetSavedProp(), surface);
        return surface->Children.Remove(child);
      }
      if (child->CharacterId && search == Search::PropsOnly) continue;
      if (FindAndDeleteCharacter(child->GetSavedProp(), characterId, heldProps, search)) return true;
    }
  }
  return false;
}

void SaveGameManager::MoveChildSavedPropsToParent(const Shared<SavedProp>& character,
                                                  const Shared<SavedPropParent>& parent) {
  const List<Shared<SavedPropHolder>> held = SavedPropTree::GetChildren(character);
  for (auto holder : held.Backwards()) {
    holder->GetSavedProp()->LocalPosition += character->LocalPosition;
    parent->Children.Add(holder);
  }
}

void SaveGameManager::RemoveWornProps(const Shared<SavedProp>& character) {
  const auto& catalogs = CatalogIndex::Instance()->GetCharacterCustomization();
  for (const auto group : catalogs.GetGroupCatalog()->GetEntries()) {
    const auto props = group.As<CharacterCustomizationPropGroup>();
    if (!props) continue;
    // The ids of surfaces are their paths.
    const std::string place = "/" + *props->GetAttachTransformName() + "/";
    for (auto surface : SavedPropTree::GetOccupiedSurfaces(character)) {
      if (surface->TagId && surface->TagId->find(place) != std::string::npos) surface->Children.Clear();
    }
  }
}

void SaveGameManager::KeepPaintedClothes(const Shared<SavedProp>& character, const Shared<CharacterRecipe>& newRecipe) {
  for (const auto& [groupId, slot] : character->CharacterCustomization->CharacterRecipe->GroupIdToSlot) {
    if (!slot || !slot->Equipped || slot->UserGeneratedSkinParts.IsNullOrEmpty()) continue;
    const auto newSlot = newRecipe->GroupIdToSlot.GetOrDefault(groupId);
    if (newSlot && newSlot->Equipped && newSlot->OptionDefinitionId == slot->OptionDefinitionId) continue;
    const auto option = CharacterRecipe::GetOptionDefinition(slot->OptionDefinitionId).As<CharacterSkinPartOption>();
    if (!option || !option->GetFoldedProp()) continue;

    const auto folded = MakeShared<SavedProp>();
    folded->PropCatalogEntryId = option->GetFoldedProp()->GetId();
    folded->UserGeneratedWardrobeSkinParts = slot->UserGeneratedSkinParts;
    GetFreerHand(character)->Children.Add(MakeShared<SavedPropHolder>(SavedPropHolder{folded}));
  }
}

Shared<SavedPropParent> SaveGameManager::GetFreerHand(const Shared<SavedProp>& character) {
  const auto getHand = [&](const Text& id) {
    const Shared<SavedPropParent> hand = SavedPropTree::FindSurface(character, id);
    return hand ? hand : SavedPropTree::AddSurface(character, id, {});
  };
  const Shared<SavedPropParent> left = getHand(LeftHandTagId), right = getHand(RightHandTagId);
  return right->Children.Count() < left->Children.Count() ? right : left;
}

void SaveGameManager::RemoveHeldBabiesFromCharacterSavedProp(const Shared<SavedProp>& character) {
  for (auto surface : SavedPropTree::GetOccupiedSurfaces(character)) {
    for (auto child : surface->Children.Backwards()) {
      const auto baby = child->CharacterId ? _diskSavedUserData->Characters.GetOrDefault(*child->CharacterId) : nullptr;
      if (!baby) continue;
      baby->CharacterCustomization->CurrentMapID = nullptr;
      surface->Children.Remove(child);
      OnCharacterEdited.Raise(child->CharacterId, baby);
    }
  }
}

void SaveGameManager::RemoveBabyCharacterFromAnyCharacterHoldingIt(const Text& babyCharacterId) {
  for (const auto& [id, character] : _diskSavedUserData->Characters) {
    SavedPropTree::RemoveAll(character, [&](const auto& holder) { return holder->CharacterId == babyCharacterId; });
  }
}

}  // namespace Corvane::World
