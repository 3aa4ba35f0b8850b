/*
 * Takes out of a saved record what the player no longer has, with _isAvailable deciding on each
 * id. Locked maps go back to their authored state, while locked items, clothes and paints are
 * removed or replaced by defaults elsewhere. What the player had brought into a locked place is
 * handed to the save game manager to come back. All methods change the same record. Within the
 * reset of locked maps, props found away from their authored place are noted first, so that a map
 * built anew doesn't bring a second one.
 */
#include "game/managers/saving/RefundRepair.h"

#include <algorithm>

#include "engine/json/Json.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/props/PropCatalog.h"
#include "game/data/props/PropSpawnSource.h"
#include "game/managers/saving/BroughtProps.h"
#include "game/managers/saving/IPresentationMigrationUtils.h"
#include "game/managers/saving/SaveGameManager.h"
#include "game/managers/saving/SavedPropTree.h"
#include "game/platform/assets/AssetLoader.h"

namespace Corvane::World {
namespace {

/// Spawners make more of them.
bool IsOneOfMany(const Shared<SavedProp>& prop) {
  const auto entry = CatalogIndex::Instance()->GetPropCatalog()->FindEntry(prop->PropCatalogEntryId);
  // A wardrobe item counts as a single piece even if it came from a spawner. A spawned prop
  // without a catalog entry counts as one of many.
  return prop->SpawnSource == static_cast<int>(PropSpawnSource::PropSpawner) &&
         !(entry && entry->GetLabels().Contains(PropLabel::WardrobeItem, LabelsListType::All));
}

}  // namespace

RefundRepair::RefundRepair(Shared<DiskSavedUserData> record, Shared<SaveGameManager> saveGameManager,
                           Shared<AssetLoader> assetLoader, Shared<IPresentationMigrationUtils> templates,
                           Availability isAvailable)
    : _record(std::move(record)),
      _saveGameManager(std::move(saveGameManager)),
      _assetLoader(std::move(assetLoader)),
      _templates(std::move(templates)),
      _isAvailable(std::move(isAvailable)) {}

// The loader ends with this object, so whoever passed it in must not use it afterwards.
RefundRepair::~RefundRepair() { _assetLoader->Dispose(); }

void RefundRepair::ResetLockedScenes(const CharacterMap& defaultCharacters) {
  if (!_record->SavedGamePerMap) return;
  const Ref<PropCatalog> catalog = CatalogIndex::Instance()->GetPropCatalog();
  // A list of its own, because the loop below replaces and removes entries of the map it was taken
  // from.
  List<std::string> locked = _record->SavedGamePerMap.Keys();
  // Maps that the catalog doesn't know are left alone, as there is no authored state to go back
  // to.
  locked.RemoveAll([&](const auto& id) { return _isAvailable(id) || !catalog->DoesCatalogContainEntryWithId(id); });
  // Has to happen before the first map is reset, while everything still stands where the player
  // left it.
  if (!locked.IsEmpty()) NoteCarriedOff(defaultCharacters);

  for (const std::string& mapId : locked) {
    const Shared<SavedGame> authored = SaveGameManager::GetDefaultSaveGame(mapId, _assetLoader);
    _saveGameManager->SendCharactersToTray(mapId, _assetLoader);
    ResetDefaultCharactersInMap(mapId, authored->Map->GetSavedProp(), defaultCharacters);
    const Shared<SavedProp> saved = _record->FindSavedGame(mapId)->Map->GetSavedProp();
    // Must come before LeaveOutCarriedOff, which takes props out of the authored map that this
    // compares with.
    _saveGameManager->LetComeBack(FindBrought(authored->Map->GetSavedProp(), saved));
    // The authored map is stored only if something is missing from it. Otherwise the entry goes,
    // and the map counts as never saved.
    if (LeaveOutCarriedOff(authored->Map->GetSavedProp(), saved)) {
      _record->SavedGamePerMap.Set(mapId, authored);
    } else {
      _record->SavedGamePerMap.Remove(mapId);
    }
  }
}

void RefundRepair::NoteCarriedOff(const CharacterMap& defaultCharacters) {
  const Ref<PropCatalog> catalog = CatalogIndex::Instance()->GetPropCatalog();
  const auto note = [&](const Shared<SavedProp>& prop) {
    const auto entry = catalog->FindEntry(prop->PropCatalogEntryId);
    const bool isFood = entry && entry->GetLabels().Contains(PropLabel::Food, LabelsListType::All);
    // Food and spawned props are not noted, so a reset map has them again even if the player took
    // some away. Props that are no longer available aren't noted either.
    if (!isFood && !IsOneOfMany(prop) && _isAvailable(prop->PropCatalogEntryId))
      _carriedOff.Add(prop->PropCatalogEntryId);
    return false;  // so that what it carries is asked about too
  };
  const auto search = [&](const Shared<SavedProp>& authored, const Shared<SavedProp>& saved) {
    BroughtProps(authored, saved, _assetLoader, _templates, note);
  };

  for (const auto& [mapId, game] : _record->SavedGamePerMap) {
    if (!catalog->DoesCatalogContainEntryWithId(mapId)) continue;
    search(SaveGameManager::GetDefaultSaveGame(mapId, _assetLoader)->Map->GetSavedProp(), game->Map->GetSavedProp());
  }
  // A character without a default is compared with nothing, and so are the props that wait to be
  // respawned.
  for (const auto& [id, character] : _record->Characters) search(defaultCharacters.GetOrDefault(id), character);
  search(nullptr, SavedPropTree::MakeRoot(_record->PropsThatNeedRespawning));
}

bool RefundRepair::LeaveOutCarriedOff(const Shared<SavedProp>& authored, const Shared<SavedProp>& saved) {
  List<Shared<SavedProp>> gone;
  // The two sides are swapped on purpose: this asks what the authored state has that the saved one
  // lacks.
  BroughtProps(saved, authored, _assetLoader, _templates, [&](const Shared<SavedProp>& prop) {
    // Each noted id is used up by the prop it accounts for. If one vase was carried off and two
    // locked places lack such a vase, the first place goes without and the second gets its own
    // back.
    if (_carriedOff.Remove(prop->PropCatalogEntryId)) gone.Add(prop);
    return false;
  });
  RemoveItems(authored, [&](const auto& item) { return !gone.Contains(item); });
  return !gone.IsEmpty();
}

List<Shared<SavedPropHolder>> RefundRepair::FindBrought(const Shared<SavedProp>& authored,
                                                        const Shared<SavedProp>& saved) const {
  // Props of which spawners make more are filtered out, so they are not given back.
  const BroughtProps brought(authored, saved, _assetLoader, _templates, std::not_fn(IsOneOfMany));
  List<Shared<SavedPropHolder>> all = brought.Props.Clone();
  all.AddRange(brought.Clothes);
  return all;
}

void RefundRepair::EmptyLockedPart(const Text& mapId) {
  // Only for a map that was saved and is itself not available; one that was never saved holds
  // nothing of the player's.
  if (!_record->FindSavedGame(mapId) || _isAvailable(mapId)) return;
  const Shared<SavedProp> map = _saveGameManager->GetSavedGame(mapId, _assetLoader)->Map->GetSavedProp();
  const List<Shared<SavedPropHolder>> locked = FindInLockedPart(mapId, map);
  // Characters leave first, so that the search for brought props below sees the map without them.
  for (auto holder : locked) {
    if (holder->CharacterId) _saveGameManager->SendCharacterToTray(holder->CharacterId, _assetLoader);
  }

  const Shared<SavedGame> authored = SaveGameManager::GetDefaultSaveGame(mapId, _assetLoader);
  List<Shared<SavedPropHolder>> brought = FindBrought(authored->Map->GetSavedProp(), map);
  // Both lists hold holders of the same map object, so they can be matched directly. What the
  // player brought to the open part stays, and so does what was authored in the locked part.
  brought.RemoveAll([&](const auto& holder) { return !locked.Contains(holder); });
  // Taken off the map before it is handed over to come back, or it would be in two places.
  SavedPropTree::RemoveAll(map, [&](const auto& holder) { return brought.Contains(holder); });
  _saveGameManager->LetComeBack(brought);
}

List<Shared<SavedPropHolder>> RefundRepair::FindInLockedPart(const Text& mapId, const Shared<SavedProp>& map) const {
  const auto entry = CatalogIndex::Instance()->GetPropCatalog()->GetEntry(mapId);
  const auto mapTemplate = _assetLoader->Load<SceneObject>(entry->GetPrefabReference());
  List<Shared<SavedPropHolder>> locked;
  for (auto surface : SavedPropTree::GetOccupiedSurfaces(map)) {
    for (auto child : surface->Children) {
      const float x = child->GetSavedProp()->LocalPosition.x;
      // Only what stands directly on the map is judged by its x. What it carries goes along, since
      // those positions are relative to the carrier.
      if (_templates->IsInPartToLock(mapTemplate, surface->TagId, x)) locked.AddRange(SavedPropTree::GetHolders(child));
    }
  }
  return locked;
}

// Walks the authored map, not the saved one, and so finds the default characters that belong here
// wherever the player has taken them.
void RefundRepair::ResetDefaultCharactersInMap(const Text& mapId, const Shared<SavedProp>& prop,
                                               const CharacterMap& defaults) {
  for (auto child : SavedPropTree::GetChildren(prop)) {
    const std::string id = child->CharacterId.ToString();
    const Shared<SavedProp> character = _record->Characters.GetOrDefault(id);
    // A plain prop, or a character without a record or a default, is not reset itself; the search
    // goes on in what its holder stores.
    if (!character || !defaults.ContainsKey(id)) {
      ResetDefaultCharactersInMap(mapId, child->PersistentSavedProp, defaults);
      continue;
    }

    _saveGameManager->ResetCharacterAndRemoveFromMap(character, id, _assetLoader);
    // A lead character keeps its own record and is only sent home; the others get a new record
    // below.
    if (character->CharacterCustomization->CharacterRecipe->IsLeadCharacter()) {
      character->CharacterCustomization->CurrentMapID = mapId;
    } else {
      ResetDefaultCharactersInMap(mapId, defaults[id], defaults);  // a baby in its arms comes back too
      // Asked while the old record is still in hand, since that is where the player's things are.
      _saveGameManager->LetComeBack(FindBrought(defaults[id], character));
      // Copied by way of JSON, because LeaveOutCarriedOff removes props from it and the defaults
      // must stay whole.
      const auto renewed = FromJson<Shared<SavedProp>>(ToJson(defaults[id]));
      LeaveOutCarriedOff(renewed, character);
      _record->Characters.Set(id, renewed);
    }
  }
}

void RefundRepair::RemoveNewestCharacters(int count) {
  std::vector<std::pair<TimeSpan, std::string>> made;
  for (const auto& [id, character] : _record->Characters) {
    const Shared<CharacterRecipe> recipe = character->CharacterCustomization->CharacterRecipe;
    // The ids are copied out, so deleting characters below doesn't disturb a walk through the
    // record.
    if (recipe->CreatedByUser) made.emplace_back(recipe->CreatedAt, id);
  }
  // Newest first, and equal times keep the record's order. With times 5, 9 and 7 and a count of 2,
  // those made at 9 and 7 go; a count above the number made deletes them all.
  std::ranges::stable_sort(made, [](const auto& a, const auto& b) { return a.first > b.first; });
  for (int i = 0; i < count && i < std::ssize(made); ++i) {
    _saveGameManager->DeleteCharacter(made[i].second, _assetLoader);
  }
}

void RefundRepair::UnequipRefundedWardrobe() {
  const auto groups = CatalogIndex::Instance()->GetCharacterCustomization().GetGroupCatalog();

  for (const auto& [id, character] : _record->Characters) {
    const Shared<CharacterRecipe> recipe = character->CharacterCustomization->CharacterRecipe;
    // Other default characters keep the clothes they were given, available or not.
    if (!recipe->CreatedByUser && !recipe->IsLeadCharacter()) continue;

    for (const auto& [groupId, slot] : recipe->GroupIdToSlot) {
      if (!slot->Equipped || _isAvailable(slot->OptionDefinitionId)) continue;
      const auto group = groups->FindEntry(groupId);
      // A group that is unknown or may be empty is simply cleared. One that must have a choice
      // falls back to its default, and without a default the slot stays as it is.
      if (!group || group->HasNoneOption()) {
        slot->Unequip();
      } else if (group->GetDefaultOption()) {
        slot->Equip(group->GetDefaultOption()->GetId(), nullptr);
        CharacterRecipe::ApplyColorVariationData(group->GetDefaultOption(), nullptr, 0, slot);
      }
    }
  }
}

void RefundRepair::RemoveLockedItems() {
  for (const auto& [id, character] : _record->Characters) RemoveLockedItemsFrom(character);
  RemoveLockedItemsFrom(SavedPropTree::MakeRoot(_record->PropsThatNeedRespawning));
  if (!_record->SavedGamePerMap) return;
  for (const auto& [mapId, game] : _record->SavedGamePerMap) {
    if (_isAvailable(mapId)) RemoveLockedItemsFrom(game->Map->GetSavedProp());  // else it waits as it was authored
  }
}

void RefundRepair::RemoveLockedItemsFrom(const Shared<SavedProp>& prop) {
  RemoveItems(prop, [this](const auto& item) { return _isAvailable(item->PropCatalogEntryId); });
}

// Removes unwanted props but keeps what lies on them, which moves to the surface where the removed
// prop stood. Characters are passed over, and so is what they carry.
void RefundRepair::RemoveItems(const Shared<SavedProp>& prop,
                               const std::function<bool(const Shared<SavedProp>&)>& isWanted) {
  for (auto surface : SavedPropTree::GetOccupiedSurfaces(prop)) {
    // The loop reads a copy because it adds to and removes from the surface. Props that move up
    // are not visited again; the call for their carrier has already judged them.
    const List<Shared<SavedPropHolder>> children = surface->Children.Clone();
    for (auto child : children.Backwards()) {
      const Shared<SavedProp> item = child->PersistentSavedProp;
      if (child->CharacterId || !item) continue;
      // The inside comes first, so the props still on the item at this point are wanted ones.
      RemoveItems(item, isWanted);
      if (isWanted(item)) continue;

      for (auto carried : SavedPropTree::GetChildren(item)) {
        // A character's position is in its own record, a prop's in the holder. A character without
        // a record still moves to the surface, with no position to adjust.
        const auto record = carried->CharacterId ? _record->Characters.GetOrDefault(*carried->CharacterId)
                                                 : carried->PersistentSavedProp;
        // From relative to the item to relative to its surface: with the item at x = 2 and the
        // carried thing at 0.5, the result is 2.5.
        if (record) record->LocalPosition += item->LocalPosition;
        surface->Children.Add(carried);
      }
      surface->Children.Remove(child);
    }
  }
}

void RefundRepair::UnequipUnavailablePaints() {
  if (!_record->SavedGamePerMap) return;
  for (const auto& [mapId, game] : _record->SavedGamePerMap) UnequipUnavailablePaints(mapId, game->Map->GetSavedProp());
}

void RefundRepair::UnequipUnavailablePaints(const Text& mapId, const Shared<SavedProp>& root) {
  if (!_isAvailable(mapId)) return;  // a map that this build doesn't have

  Shared<SavedGame> authored;  // loaded when it is needed
  for (auto prop : SavedPropTree::GetStoredProps(root)) {
    if (!prop->PaintableSurfaces) continue;
    // A copy of the map is read, since entries may be removed from the original on the way. The
    // paints are shared with it, so writing to one changes the saved prop.
    for (const auto& [surfaceId, paint] : prop->PaintableSurfaces.Clone()) {
      if (!paint || _isAvailable(paint->OptionId)) continue;
      if (!authored) authored = SaveGameManager::GetDefaultSaveGame(mapId, _assetLoader);

      // Looked up by the surface's id in the whole authored map, so a prop that the player has
      // moved still gets its first paint back.
      if (const auto original = FindPaint(surfaceId, authored->Map->GetSavedProp())) {
        *paint = *original;
      } else {
        prop->PaintableSurfaces.Remove(surfaceId);  // it starts as its template has it
      }
    }
  }
}

// Searches depth first, a prop's own surfaces before those of its children, and answers null if no
// prop stored below has that id.
Shared<SavedPaintableSurfaceTag> RefundRepair::FindPaint(const std::string& surfaceId, const Shared<SavedProp>& prop) {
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
