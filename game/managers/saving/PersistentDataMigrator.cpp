/*
 * Compares the version that wrote a record with the running one and changes the record until it
 * fits. TryMigrateTo picks the steps, Run carries them out one by one, and SetDefaults then fills
 * in missing characters. All of them work on _diskSavedUserData, which ClearUserData swaps for a
 * new object, so callers must go on with the record that is returned. The loader and the
 * presentation helpers are set just before the steps, some of which need them. Removing duplicate
 * holders needs neither and works on its own.
 */
#include "game/managers/saving/PersistentDataMigrator.h"

#include "engine/core/Format.h"
#include "engine/json/Json.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/data/props/PropCatalog.h"
#include "game/log/CvLog.h"
#include "game/managers/saving/CharacterParentExtensions.h"
#include "game/managers/saving/SavedPropTree.h"

namespace Corvane::World {

PersistentDataMigrator::PersistentDataMigrator(Shared<DiskSavedUserData> diskSavedUserData)
    : _diskSavedUserData(std::move(diskSavedUserData)) {}

Shared<DiskSavedUserData> PersistentDataMigrator::TryMigrateTo(const Text& storageVersion,
                                                               const Text& applicationVersion,
                                                               Shared<AssetLoader> assetLoader,
                                                               Shared<IPresentationMigrationUtils> presentationUtils) {
  const bool isVersioned = !storageVersion.IsNullOrEmpty();
  const Version target = VersionUtils::ParseMissingToZero(applicationVersion);
  const Version current = isVersioned ? VersionUtils::ParseMissingToZero(storageVersion) : Version();

  const std::string way = Format("{0} -> {1}", isVersioned ? current.ToString() : "0.0.0", target.ToString());
  CvLog::Report.LeaveBreadcrumb("Upgrading storage " + way);
  CvLog::Report.AddMetadata("Cv", "storageUpgrade", way);

  if (current == target) return nullptr;
  // There are no steps backwards, so a record of a higher version gives way to a new one.
  // ClearUserData has already added the defaults to it.
  if (current > target) {
    ClearUserData();
    return _diskSavedUserData;
  }
  // Without a stored version there is no earlier game for which buildings could be new, so no
  // badges are set.
  if (isVersioned) {
    EnableNewBadgesForNewBuildings();
    _diskSavedUserData->FtueData->_enableNewBuildingsWorldMapTutorial = true;
  }

  _assetLoader = std::move(assetLoader);
  _presentationUtils = std::move(presentationUtils);
  for (const UpgradeStep& step : GetUpgradeSequence()) {
    // The stored version's own step is left out and the target's is included: from 1.0.60 to 1.1.0
    // this runs 1.0.62 and 1.1.0.
    if (step.To > current && step.To <= target) Run(step);
  }
  SetDefaults();
  return _diskSavedUserData;
}

void PersistentDataMigrator::Run(const UpgradeStep& step) {
  const std::string name = Format("Upgrade step {0}.{1}.{2}", step.To.Major, step.To.Minor, step.To.Build);
  CvLog::Report.LeaveBreadcrumb(name);
  try {
    (this->*step.UpgradeAction)();
  } catch (...) {
    // Names the step that failed and keeps the first error as the cause.
    throw InvalidOperationError(name + " failed", std::current_exception());
  }
}

void PersistentDataMigrator::ClearUserData() {
  CvLog::Report.LeaveBreadcrumb("ClearUserData");
  // A new object, not the old one emptied: whoever still holds the earlier pointer keeps the old
  // data.
  _diskSavedUserData = MakeShared<DiskSavedUserData>();
  SetDefaults();
}

void PersistentDataMigrator::SetDefaults() {
  for (const auto& [id, character] : ReadDefaultCharacters()) {
    // A character that the record already has is left untouched, and its place is not looked at.
    const bool isNew = _diskSavedUserData->Characters.TryAdd(id, character);
    if (isNew && CharacterParentExtensions::BelongsToSavedMap(_diskSavedUserData, character))
      character->CharacterCustomization->CurrentMapID = nullptr;
  }
}

OrderedMap<std::string, Shared<SavedProp>> PersistentDataMigrator::ReadDefaultCharacters() {
  return FromJson<OrderedMap<std::string, Shared<SavedProp>>>(
      ApplicationConfig::Instance()->GetDefaultCharacterStateJson());
}

void PersistentDataMigrator::EnableNewBadgesForNewBuildings() {
  // Badges left from earlier upgrades are dropped, so only the present catalog's buildings have
  // one.
  _diskSavedUserData->NewBadgeIds = IdSet();
  for (auto map : CatalogIndex::Instance()->GetNewBuildingsCatalog()->GetEntries()) {
    _diskSavedUserData->NewBadgeIds.Set(*map->GetId(), true);
  }
}

void PersistentDataMigrator::DeleteDuplicatedCharacters() {
  if (!_diskSavedUserData->SavedGamePerMap) return;

  std::unordered_set<Text> placed;
  // One set serves all maps: if two maps hold the same character, the map that comes first keeps
  // it.
  for (auto root : GetMapRoots()) KeepFirstHolders(root, placed, {});

  // A character that no map reaches lets go of those that a map has.
  for (const auto& [id, character] : _diskSavedUserData->Characters) {
    if (placed.contains(id)) continue;
    SavedPropTree::RemoveAll(character, [&](const auto& holder) { return placed.contains(holder->CharacterId); });
  }
}

void PersistentDataMigrator::KeepFirstHolders(const Shared<SavedProp>& prop, std::unordered_set<Text>& placed,
                                              List<Text> above) {
  for (auto surface : SavedPropTree::GetOccupiedSurfaces(prop)) {
    for (int i = 0; i < surface->Children.Count(); ++i) {
      const Shared<SavedPropHolder> child = surface->Children[i];
      const Text id = child->CharacterId;
      if (id.IsNullOrEmpty()) {
        KeepFirstHolders(child->PersistentSavedProp, placed, above);
      } else if (placed.insert(id).second && _diskSavedUserData->Characters.ContainsKey(*id)) {
        above.Add(id);
        KeepFirstHolders(_diskSavedUserData->Characters[*id], placed, above);
        above.Remove(id);
      } else {
        // This only tells a circle from a second place in the log; the holder goes in both cases.
        // If X carries Y and Y carries X, the holder of X on Y is the one removed.
        if (above.Contains(id)) {
          CvLog::Report.LeaveBreadcrumb("Circular reference detected in saved user data, skipping: " + *id);
        }
        // The next child moves up to this index, so the index steps back: after removing 1, the
        // former 2 is looked at as 1.
        surface->Children.RemoveAt(i--);
      }
    }
  }
}

Shared<SavedProp> PersistentDataMigrator::FindMapRoot(const Text& mapId) const {
  const Shared<SavedGame> game = _diskSavedUserData->FindSavedGame(mapId);
  return game ? game->Map->GetSavedProp() : nullptr;
}

List<Shared<SavedProp>> PersistentDataMigrator::GetMapRoots() const {
  List<Shared<SavedProp>> roots;
  if (!_diskSavedUserData->SavedGamePerMap) return roots;
  for (const auto& [mapId, game] : _diskSavedUserData->SavedGamePerMap) roots.Add(game->Map->GetSavedProp());
  return roots;
}

}  // namespace Corvane::World
