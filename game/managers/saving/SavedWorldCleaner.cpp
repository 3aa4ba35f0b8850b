#include "game/managers/saving/SavedWorldCleaner.h"

#include <algorithm>

#include "engine/json/Json.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/props/PropCatalog.h"
#include "game/managers/saving/CharacterCustomizationManager.h"
#include "game/managers/saving/IPresentationMigrationUtils.h"
#include "game/managers/saving/PersistentDataMigrator.h"
#include "game/managers/saving/SaveGameManager.h"
#include "game/managers/saving/SavedPropTree.h"
#include "game/platform/assets/AssetLoader.h"

namespace Corvane::World {
SavedWorldCleaner::SavedWorldCleaner(Shared<DiskSavedUserData> record, Shared<SaveGameManager> saveGameManager,
                                     Shared<AssetLoader> assetLoader, Shared<IPresentationMigrationUtils> templates,
                                     Availability isAvailable)
    : _record(std::move(record)),
      _saveGameManager(std::move(saveGameManager)),
      _assetLoader(std::move(assetLoader)),
      _templates(std::move(templates)),
      _isAvailable(std::move(isAvailable)),
      _people(PersistentDataMigrator::ReadDefaultCharacters()) {
  if (!_record->SavedGamePerMap) return;
  const Ref<PropCatalog> catalog = CatalogIndex::Instance()->GetPropCatalog();
  for (const std::string& mapId : _record->SavedGamePerMap.Keys()) {
    if (!catalog->DoesCatalogContainEntryWithId(mapId)) continue;
    _places.Set(mapId, SaveGameManager::GetDefaultSaveGame(mapId, _assetLoader));
  }
}

SavedWorldCleaner::~SavedWorldCleaner() { _assetLoader->Dispose(); }

std::vector<Origins::Tree> SavedWorldCleaner::ListTrees(const Text& exceptPlaceId) const {
  std::vector<Origins::Tree> trees = {{nullptr, nullptr, SavedPropTree::MakeRoot(_record->PropsThatNeedRespawning)}};
  for (const auto& [placeId, beginning] : _places) {
    if (placeId == exceptPlaceId) continue;
    trees.push_back({placeId, beginning->Map->GetSavedProp(), _record->FindSavedGame(placeId)->Map->GetSavedProp()});
  }
  for (const auto& [id, character] : _record->Characters) {
    const Shared<SavedProp> beginning = _people.GetOrDefault(id);
    const Text homeId = beginning ? beginning->CharacterCustomization->CurrentMapID : nullptr;
    // Lead characters aren't reset with the place where they live, and so keep their things.
    const bool beginsAnew =
        homeId != exceptPlaceId && !character->CharacterCustomization->CharacterRecipe->IsLeadCharacter();
    trees.push_back({beginsAnew ? homeId : nullptr, beginning, character});
  }
  return trees;
}

// Maps

void SavedWorldCleaner::ResetLockedScenes() {
  List<std::string> locked = _places.Keys();
  locked.RemoveAll([&](const auto& id) { return _isAvailable(id); });
  if (locked.IsEmpty()) return;
  for (const std::string& mapId : locked) _saveGameManager->SendCharactersToTray(mapId, _assetLoader);

  const Origins origins(ListTrees(nullptr), _assetLoader, _templates);
  for (const std::string& mapId : locked) {
    const Shared<SavedProp> beginning = _places[mapId]->Map->GetSavedProp();
    ResetDefaultCharactersInMap(mapId, beginning, origins);
    _saveGameManager->LetComeBack(origins.TakeBrought(mapId, _record->FindSavedGame(mapId)->Map->GetSavedProp()));
    if (LeaveOutWhatIsAway(beginning, origins)) {
      _record->SavedGamePerMap.Set(mapId, _places[mapId]);
    } else {
      _record->SavedGamePerMap.Remove(mapId);
    }
  }
}

ClearedPlace SavedWorldCleaner::ClearPlace(const Text& mapId) {
  const Shared<SavedGame> remains = _places[*mapId];
  const Shared<SavedProp> beginning = remains->Map->GetSavedProp();
  const auto copy = FromJson<Shared<SavedProp>>(ToJson(_record->FindSavedGame(mapId)->Map->GetSavedProp()));
  std::vector<Origins::Tree> trees = ListTrees(mapId);
  trees.push_back({mapId, beginning, copy});
  const Origins origins(trees, _assetLoader, _templates);
  LeaveOutWhatIsAway(beginning, origins);
  SavedPropTree::RemoveAll(beginning, [](const auto& holder) { return !!holder->CharacterId; });
  return {origins.TakeBrought(mapId, copy), remains};
}

bool SavedWorldCleaner::LeaveOutWhatIsAway(const Shared<SavedProp>& beginning, const Origins& origins) {
  const Ref<PropCatalog> catalog = CatalogIndex::Instance()->GetPropCatalog();
  bool isAnyAway = false;
  RemoveItems(beginning, [&](const Shared<SavedProp>& item) {
    const auto entry = catalog->FindEntry(item->PropCatalogEntryId);
    const bool isFood = entry && entry->GetLabels().Contains(PropLabel::Food, LabelsListType::All);
    const bool isAway = !isFood && _isAvailable(item->PropCatalogEntryId) && origins.IsAway(item);
    isAnyAway |= isAway;
    return !isAway;
  });
  return isAnyAway;
}

void SavedWorldCleaner::EmptyLockedPart(const Text& mapId) {
  if (!_places.ContainsKey(*mapId) || _isAvailable(mapId)) return;
  const Text lockedPart = "locked";
  const Shared<SavedProp> map = _saveGameManager->GetSavedGame(mapId, _assetLoader)->Map->GetSavedProp();
  const Shared<SavedProp> locked = TakeLockedPart(mapId, map);
  for (auto holder : SavedPropTree::GetHolders(MakeShared<SavedPropHolder>(SavedPropHolder{locked}))) {
    if (holder->CharacterId) _saveGameManager->SendCharacterToTray(holder->CharacterId, _assetLoader);
  }
  SavedPropTree::RemoveAll(locked, [](const auto& holder) { return !!holder->CharacterId; });

  const Shared<SavedProp> beginning = _places[*mapId]->Map->GetSavedProp();
  std::vector<Origins::Tree> trees = ListTrees(mapId);
  trees.push_back({lockedPart, TakeLockedPart(mapId, beginning), locked});
  trees.push_back({mapId, beginning, map});
  const Origins origins(trees, _assetLoader, _templates);
  const Shared<SavedProp> brought = SavedPropTree::MakeRoot(origins.TakeBrought(lockedPart, locked));
  List<Shared<SavedPropHolder>> ofOpenPart = origins.TakeThingsOf(mapId, brought);
  _saveGameManager->LetComeBack(SavedPropTree::GetChildren(brought));
  _saveGameManager->LetComeBack(origins.TakeBrought(mapId, SavedPropTree::MakeRoot(ofOpenPart)));
  for (auto surface : SavedPropTree::GetOccupiedSurfaces(locked)) {
    SavedPropTree::GetSurface(map, surface->TagId)->Children.AddRange(surface->Children);
  }
  PutBack(ofOpenPart, beginning, map, origins);
  _saveGameManager->LetComeBack(ofOpenPart);  // as far as there is nothing left on which they could lie
}

Shared<SavedProp> SavedWorldCleaner::TakeLockedPart(const Text& mapId, const Shared<SavedProp>& map) const {
  const auto entry = CatalogIndex::Instance()->GetPropCatalog()->GetEntry(mapId);
  const auto mapTemplate = _assetLoader->Load<SceneObject>(entry->GetPrefabReference());
  const auto part = MakeShared<SavedProp>();
  for (auto surface : SavedPropTree::GetOccupiedSurfaces(map)) {
    const auto isLocked = [&](const Shared<SavedPropHolder>& holder) {
      const Shared<SavedProp> prop = holder->GetSavedProp();
      return prop && _templates->IsInPartToLock(mapTemplate, surface->TagId, prop->LocalPosition.x);
    };
    SavedPropTree::AddSurface(part, surface->TagId, surface->Children.Clone())
        ->Children.RemoveAll(std::not_fn(isLocked));
    surface->Children.RemoveAll(isLocked);
  }
  return part;
}

void SavedWorldCleaner::PutBack(List<Shared<SavedPropHolder>>& things, const Shared<SavedProp>& beginning,
                                const Shared<SavedProp>& now, const Origins& origins) {
  for (auto surface : SavedPropTree::GetOccupiedSurfaces(beginning)) {
    for (auto child : surface->Children) {
      const Shared<SavedProp> thing = child->PersistentSavedProp ? origins.Find(child->PersistentSavedProp) : nullptr;
      if (!thing) continue;
      for (auto holder : things.Backwards()) {
        if (holder->PersistentSavedProp != thing) continue;
        thing->LocalPosition = child->PersistentSavedProp->LocalPosition;
        thing->CurrentAttachPointId = child->PersistentSavedProp->CurrentAttachPointId;
        SavedPropTree::GetSurface(now, surface->TagId)->Children.Add(holder);
        things.Remove(holder);
      }
      PutBack(things, child->PersistentSavedProp, thing, origins);
    }
  }
}

void SavedWorldCleaner::ResetDefaultCharactersInMap(const Text& mapId, const Shared<SavedProp>& prop,
                                                    const Origins& origins) {
  for (auto child : SavedPropTree::GetChildren(prop)) {
    const std::string id = child->CharacterId.ToString();
    const Shared<SavedProp> character = _record->Characters.GetOrDefault(id);
    if (!character || !_people.ContainsKey(id)) {
      ResetDefaultCharactersInMap(mapId, child->PersistentSavedProp, origins);
    } else if (character->CharacterCustomization->CharacterRecipe->IsLeadCharacter()) {
      _saveGameManager->ResetCharacterAndRemoveFromMap(character, id, _assetLoader);
      character->CharacterCustomization->CurrentMapID = mapId;
    } else {
      ResetDefaultCharactersInMap(mapId, _people[id], origins);  // a baby in its arms comes back too
      const List<Shared<SavedPropHolder>> given = origins.TakeBrought(mapId, character);
      RemoveItems(character, [](const auto&) { return false; });
      SavedPropTree::GetSurface(character, SaveGameManager::LeftHandTagId)->Children.AddRange(given);
      _saveGameManager->ResetCharacterAndRemoveFromMap(character, id, _assetLoader);
      _saveGameManager->LetComeBack(SavedPropTree::GetChildren(character));
      LeaveOutWhatIsAway(_people[id], origins);
      _record->Characters.Set(id, _people[id]);
    }
  }
}

OrderedMap<std::string, Shared<CharacterRecipe>> SavedWorldCleaner::CopyLooksOfNewestCharacters(int count) const {
  std::vector<std::pair<TimeSpan, std::string>> made;
  for (const auto& [id, character] : _record->Characters) {
    const Shared<CharacterRecipe> recipe = character->CharacterCustomization->CharacterRecipe;
    if (recipe->CreatedByUser) made.emplace_back(recipe->CreatedAt, id);
  }
  std::ranges::stable_sort(made, [](const auto& a, const auto& b) { return a.first > b.first; });

  OrderedMap<std::string, Shared<CharacterRecipe>> looks;
  for (int i = 0; i < count && i < std::ssize(made); ++i) {
    const std::string& id = made[i].second;
    const auto look = MakeShared<CharacterRecipe>(*_record->Characters[id]->CharacterCustomization->CharacterRecipe);
    CharacterCustomizationManager::TakeOff(look, [](const CharacterCustomizationSlot& slot) {
      return slot.UserGeneratedSkinParts && SaveGameManager::MakeThing(slot);
    });
    looks.Add(id, look);
  }
  return looks;
}

void SavedWorldCleaner::LetWait(const OrderedMap<std::string, Shared<CharacterRecipe>>& looks) {
  for (const auto& [id, look] : looks) {
    _record->WaitingCharacters->Recipes.Set(id, look);
    _saveGameManager->DeleteCharacter(id, _assetLoader);
  }
}

void SavedWorldCleaner::UnequipRefundedWardrobe() {
  for (const auto& [id, character] : _record->Characters) {
    const Shared<CharacterRecipe> recipe = character->CharacterCustomization->CharacterRecipe;
    if (!recipe->CreatedByUser && !recipe->IsLeadCharacter()) continue;
    CharacterCustomizationManager::TakeOff(
        recipe, [this](const CharacterCustomizationSlot& slot) { return !_isAvailable(slot.OptionDefinitionId); });
  }
}

void SavedWorldCleaner::RemoveLockedItems() {
  for (const auto& [id, character] : _record->Characters) RemoveLockedItemsFrom(character);
  RemoveLockedItemsFrom(SavedPropTree::MakeRoot(_record->PropsThatNeedRespawning));
  if (!_record->SavedGamePerMap) return;
  for (const auto& [mapId, game] : _record->SavedGamePerMap) {
    if (_isAvailable(mapId)) RemoveLockedItemsFrom(game->Map->GetSavedProp());  // else it waits as it was authored
  }
}

void SavedWorldCleaner::RemoveLockedItemsFrom(const Shared<SavedProp>& prop) {
  RemoveItems(prop, [this](const auto& item) { return _isAvailable(item->PropCatalogEntryId); });
}

void SavedWorldCleaner::RemoveItems(const Shared<SavedProp>& prop,
                                    const std::function<bool(const Shared<SavedProp>&)>& isWanted) {
  for (auto surface : SavedPropTree::GetOccupiedSurfaces(prop)) {
    const List<Shared<SavedPropHolder>> children = surface->Children.Clone();
    for (auto child : children.Backwards()) {
      const Shared<SavedProp> item = child->PersistentSavedProp;
      if (child->CharacterId || !item) continue;
      RemoveItems(item, isWanted);
      if (isWanted(item)) continue;

      for (auto carried : SavedPropTree::GetChildren(item)) {
        const auto record = carried->CharacterId ? _record->Characters.GetOrDefault(*carried->CharacterId)
                                                 : carried->PersistentSavedProp;
        if (record) record->LocalPosition += item->LocalPosition;
        surface->Children.Add(carried);
      }
      surface->Children.Remove(child);
    }
  }
}

void SavedWorldCleaner::UnequipUnavailablePaints() {
  if (!_record->SavedGamePerMap) return;
  for (const auto& [mapId, game] : _record->SavedGamePerMap) UnequipUnavailablePaints(mapId, game->Map->GetSavedProp());
}

void SavedWorldCleaner::UnequipUnavailablePaints(const Text& mapId, const Shared<SavedProp>& root) {
  // A map that this build doesn't have, or one that is as authored again.
  if (!_places.ContainsKey(*mapId) || !_isAvailable(mapId)) return;

  Shared<SavedGame> authored;  // loaded when it is needed
  for (auto prop : SavedPropTree::GetStoredProps(root)) {
    if (!prop->PaintableSurfaces) continue;
    for (const auto& [surfaceId, paint] : prop->PaintableSurfaces.Clone()) {
      if (!paint || _isAvailable(paint->OptionId)) continue;
      if (!authored) authored = SaveGameManager::GetDefaultSaveGame(mapId, _assetLoader);

      if (const auto original = FindPaint(surfaceId, authored->Map->GetSavedProp())) {
        *paint = *original;
      } else {
        prop->PaintableSurfaces.Remove(surfaceId);  // it starts as its template has it
      }
    }
  }
}

Shared<SavedPaintableSurfaceTag> SavedWorldCleaner::FindPaint(const std::string& surfaceId,
                                                              const Shared<SavedProp>& prop) {
  if (!prop) return nullptr;
  if (prop->PaintableSurfaces && prop->PaintableSurfaces.ContainsKey(surfaceId))
    return prop->PaintableSurfaces[surfaceId];

  for (auto surface : SavedPropTree::GetOccupiedSurfaces(prop)) {
    for (auto child : surface->Children.Backwards()) {
      if (const auto paint = FindPaint(surfaceId, child->PersistentSavedProp)) return paint;
    }
  }
  return nullptr;
}

}  // namespace Corvane::World
