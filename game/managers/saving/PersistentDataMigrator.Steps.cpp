// What each release changed in the saved world. A step that doesn't find what it is about does nothing.

#include "game/managers/saving/PersistentDataMigrator.h"

#include "engine/math/Math.h"
#include "engine/scene/SceneObject.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/props/PropCatalog.h"
#include "game/log/CvLog.h"
#include "game/managers/saving/CharacterCustomizationManager.h"
#include "game/managers/saving/CharacterParentExtensions.h"
#include "game/managers/saving/IPresentationMigrationUtils.h"
#include "game/managers/saving/SaveGameManager.h"
#include "game/managers/saving/SavedPropTree.h"
#include "game/platform/assets/AssetLoader.h"

namespace Corvane::World {
namespace Migration {
namespace {

constexpr const char* Home = "HouseBackground";
constexpr const char* HairSalon = "Scene-HairSalon-Background";

// A holder whose PersistentSavedProp is null matches no id, so callers can hand over such a holder
// without asking first.
bool IsProp(const Shared<SavedPropHolder>& holder, const Text& propId) {
  return holder->PersistentSavedProp && holder->PersistentSavedProp->PropCatalogEntryId == propId;
}

void RemovePropRecursively(const Text& propId, const Shared<SavedProp>& root) {
  SavedPropTree::RemoveAll(root, [&](const auto& holder) { return IsProp(holder, propId); });
}

void ReplaceIdRecursively(const Text& oldPropId, const Text& newPropId, const Shared<SavedProp>& root) {
  // A child that matches is renamed where it stands; the search goes deeper only through those
  // that don't.
  for (auto child : SavedPropTree::GetChildren(root)) {
    if (IsProp(child, oldPropId)) {
      child->PersistentSavedProp->PropCatalogEntryId = newPropId;
    } else {
      ReplaceIdRecursively(oldPropId, newPropId, child->PersistentSavedProp);
    }
  }
}

/// The prop of that id which is nearest to the root; of several on one surface the last.
Shared<SavedProp> FindPropBreadthFirst(const Text& propId, const Shared<SavedProp>& root) {
  List<Shared<SavedProp>> queue = {root};
  // The list grows while it is read, so the loop goes by index and asks for the count anew each
  // round. A null root or a holder without a prop puts a null into it, which is why the id is read
  // only after a check.
  for (int i = 0; i < queue.Count(); ++i) {
    if (queue[i] && queue[i]->PropCatalogEntryId == propId) return queue[i];
    for (auto surface : SavedPropTree::GetOccupiedSurfaces(queue[i])) {
      // Adding from the back is what lets the last child of a surface be found before its
      // neighbours.
      for (auto child : surface->Children.Backwards()) queue.Add(child->PersistentSavedProp);
    }
  }
  return nullptr;
}

// The offset is the height of the destination as measured on the source. With -2.02, a child at y
// = -2.02 moves over and gets y = 0, while a child at y = 0 fails the comparison and stays.
void MoveChildrenIfYOffsetEquals(const Shared<SavedPropParent>& source, const Shared<SavedPropParent>& destination,
                                 float sourceToDestinationYOffset) {
  for (auto child : source->Children.Backwards()) {
    const Shared<SavedProp> prop = child->PersistentSavedProp;
    if (!prop || !Approximately(prop->LocalPosition.y, sourceToDestinationYOffset)) continue;
    // Going backwards, a removal shifts only children that were already visited. The moved ones
    // are appended last first, so their order is reversed on the destination.
    source->Children.Remove(child);
    prop->LocalPosition.y -= sourceToDestinationYOffset;
    destination->Children.Add(child);
  }
}

// Needs a group with a default option. Without one it throws, which stops the whole migration
// through Run.
void PatchSlot(CharacterCustomizationSlot& slot, Ref<CharacterCustomizationGroup> group) {
  if (!group->GetDefaultOption())
    throw InvalidOperationError("Default option is not set for group: " + *group->GetId());
  slot.Equipped = true;
  slot.OptionDefinitionId = group->GetDefaultOption()->GetId();
  slot.ColorVariationIndex = 0;
}

void UpgradeCharacterRequiredParts(const GroupIdToSlotMap& slots, Ref<CharacterCustomizationGroupCatalog> groups) {
  for (auto group : groups->GetEntries()) {
    // Both questions are put to the slots as the earlier groups have left them, so the catalog's
    // order has a say in what gets filled.
    if (!group->GetIsAvailable(slots)) continue;
    if (CharacterCustomizationManager::AnyActiveGroupRequiresDrop(groups, slots, group)) continue;

    // Keeps a slot that is there and makes only a missing one, so the lookup that follows finds
    // something to patch.
    slots.TryAdd(*group->GetId(), MakeShared<CharacterCustomizationSlot>());
    const Shared<CharacterCustomizationSlot> slot = slots[*group->GetId()];
    // A group that allows no choice may stay empty; one that must have a choice gets its default.
    if (!slot->Equipped && !group->HasNoneOption()) PatchSlot(*slot, group);
  }
}

bool StandsAsAuthored(const Shared<SavedPropHolder>& holder, const Shared<SavedPropParent>& authoredSurface) {
  for (auto authored : authoredSurface->Children) {
    const Shared<SavedProp> prop = authored->PersistentSavedProp;
    if (!prop || !IsProp(holder, prop->PropCatalogEntryId)) continue;
    // Up to 0.01 apart counts as the same place: a prop authored at x = 1 matches a saved one at
    // 1.005, but not one at 1.02.
    if (glm::distance(holder->PersistentSavedProp->LocalPosition, prop->LocalPosition) <= 0.01f) return true;
  }
  return false;
}

/// Puts another prop, mirrored, in the place of one that the game no longer has. Ids of tags begin with the prop's.
void ReplaceByMirrored(const std::string& oldPropId, const std::string& newPropId, const Shared<SavedProp>& root) {
  const auto rename = [&](Text& tagId) {
    // Only the leading prop id is exchanged and the rest is kept: for TrainFacingSeat, a tag
    // "TrainFacingSeat-1" becomes "TrainSeat-1". A null tag counts as empty and stays null.
    if (tagId.OrEmpty().starts_with(oldPropId)) tagId = newPropId + tagId->substr(oldPropId.size());
  };
  for (auto prop : SavedPropTree::GetStoredProps(root)) {
    if (prop->PropCatalogEntryId != oldPropId) continue;
    prop->PropCatalogEntryId = newPropId;
    // Flipped, not set: a prop that the player had already mirrored ends up unmirrored, so it
    // still faces the other way than its neighbours.
    prop->IsMirrored = !prop->IsMirrored;
    rename(prop->CurrentAttachPointId);
    // The surfaces are named after the prop as well; with their old tags, what stands on them
    // would belong to no surface of the new prop.
    for (auto surface : SavedPropTree::GetOccupiedSurfaces(prop)) rename(surface->TagId);
  }
}

template <class V>
void RenameKey(OrderedMap<std::string, V>& map, const std::string& oldKey, const std::string& newKey) {
  if (!map.ContainsKey(oldKey)) return;
  // The value is stored under the new key before the old one goes, and it replaces a value that
  // the new key already had.
  map.Set(newKey, map[oldKey]);
  map.Remove(oldKey);
}

}  // namespace
}  // namespace Migration

const std::vector<PersistentDataMigrator::UpgradeStep>& PersistentDataMigrator::GetUpgradeSequence() {
  // Must stay in ascending order, since TryMigrateTo runs the steps as they are listed and doesn't
  // sort them. A step that clears the record doesn't end the sequence: the later ones go on with
  // the new record.
  static const std::vector<UpgradeStep> steps = {
      {{1, 0, 30}, &PersistentDataMigrator::ClearUserData},
      {{1, 0, 50}, &PersistentDataMigrator::UpgradeTo1050},
      {{1, 0, 60}, &PersistentDataMigrator::UpgradeTo1060},
      {{1, 0, 62}, &PersistentDataMigrator::SetMissingGroupsOnDefaultCharacters},
      {{1, 1, 0}, &PersistentDataMigrator::UpgradeTo110},
      {{1, 1, 2}, &PersistentDataMigrator::UpgradeTo112},
      {{1, 2, 1}, &PersistentDataMigrator::UpgradeTo121},
      {{1, 2, 2}, &PersistentDataMigrator::UpgradeTo122},
      {{1, 2, 3}, &PersistentDataMigrator::UpgradeTo123},
      {{1, 3, 0}, &PersistentDataMigrator::UpgradeTo130},
      {{1, 4, 0}, &PersistentDataMigrator::UpgradeTo140},
  };
  return steps;
}

void PersistentDataMigrator::UpgradeTo1050() {
  for (auto root : GetMapRoots()) {
    Migration::RemovePropRecursively("Scene-Home-Sun", root);
    Migration::ReplaceIdRecursively("Toilet", "Scene-Home-Toilet", root);
  }
  // Mirelle and Lunet have exchanged their homes.
  TryMoveCharacterToTray("CharacterMirelle", Migration::Home);
  TryMoveCharacterToTray("CharacterLunet", Migration::HairSalon);
  // The removals have to follow both moves. Each of them saves a game for its map, and from then
  // on FindCharacterInUnsavedMap finds nobody there: with the hair salon saved first, Lunet would
  // not get to the tray.
  RemoveCharacterFromDefaultMap("CharacterMirelle", Migration::HairSalon);
  RemoveCharacterFromDefaultMap("CharacterLunet", Migration::Home);
}

Shared<SavedProp> PersistentDataMigrator::FindCharacterInUnsavedMap(const Text& characterId, const Text& mapId) const {
  const Shared<SavedProp> character = _diskSavedUserData->Characters.GetOrDefault(*characterId);
  const bool isThere = character && character->CharacterCustomization->CurrentMapID == mapId;
  return isThere && !FindMapRoot(mapId) ? character : nullptr;
}

void PersistentDataMigrator::TryMoveCharacterToTray(const Text& characterId, const Text& mapId) {
  const Shared<SavedProp> character = FindCharacterInUnsavedMap(characterId, mapId);
  // A null map id is what puts a character in the tray.
  if (character) character->CharacterCustomization->CurrentMapID = nullptr;
}

void PersistentDataMigrator::RemoveCharacterFromDefaultMap(const Text& characterId, const Text& mapId) {
  // A map that the player has saved keeps its people as they are.
  if (FindMapRoot(mapId)) return;

  const auto saveGameManager = MakeShared<SaveGameManager>(_diskSavedUserData);
  const Shared<SavedGame> game = saveGameManager->GetSavedGame(mapId, _assetLoader);
  // If the character's own record says that it stands here, its holder in the authored map is the
  // right one and stays.
  if (!FindCharacterInUnsavedMap(characterId, mapId)) {
    SavedPropTree::RemoveAll(game->Map->GetSavedProp(),
                             [&](const auto& holder) { return holder->CharacterId == characterId; });
  }
  // Saved whether or not a holder was removed, so the map no longer counts as unsaved for what
  // runs later.
  saveGameManager->SaveGame(mapId, game->Map, game->WorldCameraPositionX, _assetLoader);
}

void PersistentDataMigrator::UpgradeTo1060() {
  _diskSavedUserData->ShouldHandleRefund = true;
  AdjustParentsForHairSalonShelf01Children();
  Migration::RemovePropRecursively("Scene-CoolSchool-AtlasMap", FindMapRoot("CoolSchoolBackground"));
  ReplaceOption("BodyHeight", "CharacterOldOption", "Big");
  // The step for 1.0.62 does this once more, for records that had already passed 1.0.60. A slot
  // that is equipped by then is left as it is.
  SetMissingGroupsOnDefaultCharacters();
  ReplaceOption("Shoes", "Shoe06Option", "Basic-GreenSneakersOption");
}

void PersistentDataMigrator::AdjustParentsForHairSalonShelf01Children() {
  const auto shelf = Migration::FindPropBreadthFirst("Scene-HairSalon-Shelf01", FindMapRoot(Migration::HairSalon));
  const auto upper = SavedPropTree::FindSurface(shelf, "f4f8d962da6f24247933186836a834ef");
  if (!upper) return;

  const Text lowerId = "a384cb4b881f14d2c8c22d5ab1ef37c7";
  const auto lower = SavedPropTree::FindSurface(shelf, lowerId);
  // The lower surface may not be in the record yet, so an empty one is added to receive the
  // children. It is added even if none of them turns out to stand at that height.
  Migration::MoveChildrenIfYOffsetEquals(upper, lower ? lower : SavedPropTree::AddSurface(shelf, lowerId, {}), -2.02f);
}

void PersistentDataMigrator::ReplaceOption(const std::string& groupId, const Text& oldOptionId,
                                           const Text& newOptionId) {
  for (const auto& [id, character] : _diskSavedUserData->Characters) {
    const auto slot = character->CharacterCustomization->CharacterRecipe->GroupIdToSlot.GetOrDefault(groupId);
    // Only the option's id changes; whether the slot is equipped and its colour variation stay as
    // they were. Characters without this group have a null slot and are passed over.
    if (slot && slot->OptionDefinitionId == oldOptionId) slot->OptionDefinitionId = newOptionId;
  }
}

void PersistentDataMigrator::SetMissingGroupsOnDefaultCharacters() {
  const auto groups = CatalogIndex::Instance()->GetCharacterCustomization().GetGroupCatalog();
  // In spite of the method's name this goes through all characters of the record, those that the
  // player made included.
  for (const auto& [id, character] : _diskSavedUserData->Characters) {
    Migration::UpgradeCharacterRequiredParts(character->CharacterCustomization->CharacterRecipe->GroupIdToSlot, groups);
  }
}

void PersistentDataMigrator::UpgradeTo110() {
  DeleteDuplicatedCharacters();
  UpdateShoppingCenterSurfaces();

  // Out of the part of the farm that is locked now.
  const Shared<SavedProp> tuvo = FindCharacterInUnsavedMap("Tuvo", "Scene-Farmland-Background");
  // He is found only while the farm has no saved game, and is moved only if some other map has
  // one. In a farm that was saved he keeps his place.
  if (tuvo && !GetMapRoots().IsEmpty()) tuvo->LocalPosition = Vector3(58.52103f, 5.369566f, 0);
}

// Puts props onto the surfaces that the authored map now has them on. A holder counts as one of
// them if the authored surface has the same prop at the same place, wherever in the saved map it
// hangs; props that the player moved away don't match and stay.
void PersistentDataMigrator::UpdateShoppingCenterSurfaces() {
  const Text mapId = "ShoppingCenterBackground";
  const Shared<SavedGame> game = _diskSavedUserData->FindSavedGame(mapId);
  const Ref<PropCatalog> catalog = CatalogIndex::Instance()->GetPropCatalog();
  // Without a saved map there is nothing to rearrange, and without a catalog entry there is no
  // authored map to compare with.
  if (!game || !catalog->DoesCatalogContainEntryWithId(mapId)) return;

  const Shared<SavedProp> authored = SaveGameManager::GetDefaultSaveGame(mapId, _assetLoader)->Map->GetSavedProp();
  for (const char* tagId :
       {"5b4719abc6b3b934d9f8125ba3277124", "2376a169deae6b94cbf378d5fd18aa9d", "6ead6ae8304bc42408f32e3d72d23934"}) {
    const Shared<SavedPropParent> authoredSurface = SavedPropTree::FindSurface(authored, tagId);
    if (!authoredSurface) continue;

    // Collected anew for each surface, because the round before has changed where holders hang.
    List<Shared<SavedPropHolder>> moving = SavedPropTree::GetHolders(game->Map);
    moving.RemoveAll([&](const auto& holder) { return !Migration::StandsAsAuthored(holder, authoredSurface); });
    // Taken out before they are added: the other way round, this removal would also take them from
    // their new surface. Their positions need no change, as they already agree with the authored
    // ones.
    SavedPropTree::RemoveAll(game->Map->GetSavedProp(), [&](const auto& holder) { return moving.Contains(holder); });
    SavedPropTree::AddSurface(game->Map->GetSavedProp(), tagId, moving);
  }
}

void PersistentDataMigrator::UpgradeTo112() {
  List<Shared<SavedProp>> roots = GetMapRoots();
  // A map names a character by its id only, and what the character carries hangs on its own
  // record. So these records are searched as roots too.
  roots.AddRange(_diskSavedUserData->Characters.Values());
  for (auto root : roots) {
    for (auto prop : SavedPropTree::GetStoredProps(root)) {
      if (!prop->LiquidIds) continue;
      // The loop goes over the keys and not over the map itself, because Set is called on that map
      // inside it.
      for (const std::string& tagId : prop->LiquidIds.Keys()) {
        if (prop->LiquidIds[tagId] == "TrainBottleLiquid") prop->LiquidIds.Set(tagId, "WaterDark");
      }
    }
  }
  DeleteDuplicatedCharacters();
}

// If the default characters still include this one, SetDefaults adds a fresh record for it after
// the last step.
void PersistentDataMigrator::UpgradeTo121() { _diskSavedUserData->Characters.Remove("Farmland-Character03"); }

void PersistentDataMigrator::UpgradeTo122() {
  const auto placesById = CharacterParentExtensions::GetAllCharacterParents(_diskSavedUserData);
  for (const auto& [id, character] : _diskSavedUserData->Characters.Clone()) {
    const int places = placesById.GetOrDefault(id).Count();
    // A character in two places makes the step give up the whole record, not just that character.
    // Steps after this one then work on the new record.
    if (places > 1) return ClearUserData();
    // The record says that the character is in a saved map, but nothing there holds it, so the
    // player could not reach it. The tray makes it available again.
    if (places == 0 && CharacterParentExtensions::BelongsToSavedMap(_diskSavedUserData, character)) {
      CvLog::Report.LeaveBreadcrumb("Set CurrentMapID to null for character " + id);
      character->CharacterCustomization->CurrentMapID = nullptr;
    }
  }
}

void PersistentDataMigrator::UpgradeTo123() {
  Migration::RemovePropRecursively("Shop-FashionStreet-TrafficLight", FindMapRoot("Scene-BoutiqueLane-Background"));
  Migration::RenameKey(_diskSavedUserData->SceneLockConfigs, "schoolyard", "school_yard");
  // The key stands for a completed purchase; left under the old name, it would not be found under
  // the new one.
  Migration::RenameKey(_diskSavedUserData->SerializedCompletedNonConsumableIapSuffixes, "narrative.schoolyard",
                       "narrative.school_yard");
}

void PersistentDataMigrator::UpgradeTo130() {
  for (auto root : GetMapRoots()) {
    for (auto prop : SavedPropTree::GetStoredProps(root)) MigrateVfxHolder(prop);
  }
  // Carries the claim over to the list of limited gifts. TryAdd leaves an entry that is already
  // there.
  if (_diskSavedUserData->WelcomeGiftData && _diskSavedUserData->WelcomeGiftData->WelcomeGiftClaimed) {
    _diskSavedUserData->LimitedTimeGiftData->ClaimedLimitedTimeGifts.TryAdd("WelcomeGift", true);
  }
  DeleteDuplicatedCharacters();
}

void PersistentDataMigrator::UpgradeTo140() {
  // Where the lodge's door was, the way to the workshop is now.
  Migration::RemovePropRecursively("LodgeDoor", FindMapRoot("Scene-SnowValley-Background"));
  for (auto root : GetMapRoots()) Migration::ReplaceByMirrored("TrainFacingSeat", "TrainSeat", root);
}

void PersistentDataMigrator::MigrateVfxHolder(const Shared<SavedProp>& prop) {
  if (!prop->VfxHolder || prop->VfxHolder->Id.IsNullOrWhiteSpace()) return;

  const Ref<PropCatalog> catalog = CatalogIndex::Instance()->GetPropCatalog();
  const Ref<PropCatalogEntry> entry = catalog->FindEntry(prop->PropCatalogEntryId);
  // A prop that the catalog doesn't know has no template to ask, so it keeps its old field.
  if (!entry) return;

  // The old field held one effect without saying where it belongs. The template's first matching
  // tag supplies the key under which the new map stores it.
  const Text tagId = _presentationUtils->GetFirstMudMachineVfxHolderTagId(
      _assetLoader->Load<SceneObject>(entry->GetPrefabReference()));
  if (!tagId) return;

  if (!prop->VfxHolders) prop->VfxHolders = OrderedMap<std::string, Shared<SavedVfxHolder>>();
  prop->VfxHolders.Add(*tagId, prop->VfxHolder);
  // Cleared only after the effect is in the map. It also makes the check at the top pass this prop
  // over if the step runs again.
  prop->VfxHolder = nullptr;
}

}  // namespace Corvane::World
