#pragma once

#include <unordered_set>

#include "game/data/saved/DiskSavedUserData.h"
#include "game/platform/util/VersionUtils.h"

namespace Corvane::Enterprise {
class AssetLoader;
}

namespace Corvane::World {

class IPresentationMigrationUtils;

/// Brings a record that an older build wrote up to this one, and repairs the places of its characters.
class PersistentDataMigrator {
 public:
  explicit PersistentDataMigrator(Shared<DiskSavedUserData> diskSavedUserData);

  /// None when the versions are the same; else the record, which is a new one where the old could not be kept. After
  /// an error the record is half changed.
  Shared<DiskSavedUserData> TryMigrateTo(const Text& storageVersion, const Text& applicationVersion,
                                         Shared<AssetLoader> assetLoader,
                                         Shared<IPresentationMigrationUtils> presentationUtils);

  /// Leaves each character the first holder that a map reaches, and removes holders of characters without a record.
  void DeleteDuplicatedCharacters();
  /// Adds the default characters that are missing. In a place that has been saved nobody would find them: they wait in
  /// the tray.
  void SetDefaults();
  /// New records each time.
  static OrderedMap<std::string, Shared<SavedProp>> ReadDefaultCharacters();

 private:
  struct UpgradeStep {
    Version To;
    void (PersistentDataMigrator::*UpgradeAction)();
  };

  static const std::vector<UpgradeStep>& GetUpgradeSequence();
  void Run(const UpgradeStep& step);
  void ClearUserData();
  void EnableNewBadgesForNewBuildings();
  void KeepFirstHolders(const Shared<SavedProp>& prop, std::unordered_set<Text>& placed, List<Text> above);

  void UpgradeTo1050();
  void UpgradeTo1060();
  void UpgradeTo110();
  void UpgradeTo112();
  void UpgradeTo121();
  void UpgradeTo122();
  void UpgradeTo123();
  void UpgradeTo130();
  void UpgradeTo140();

  /// None for a map that was never saved.
  Shared<SavedProp> FindMapRoot(const Text& mapId) const;
  List<Shared<SavedProp>> GetMapRoots() const;
  /// Its record, if it stands in that map and the map is still as authored.
  Shared<SavedProp> FindCharacterInUnsavedMap(const Text& characterId, const Text& mapId) const;
  void TryMoveCharacterToTray(const Text& characterId, const Text& mapId);
  void RemoveCharacterFromDefaultMap(const Text& characterId, const Text& mapId);
  void AdjustParentsForHairSalonShelf01Children();
  void ReplaceOption(const std::string& groupId, const Text& oldOptionId, const Text& newOptionId);
  void SetMissingGroupsOnDefaultCharacters();
  void UpdateShoppingCenterSurfaces();
  void MigrateVfxHolder(const Shared<SavedProp>& prop);

  Shared<DiskSavedUserData> _diskSavedUserData;
  Shared<AssetLoader> _assetLoader;
  Shared<IPresentationMigrationUtils> _presentationUtils;
};

}  // namespace Corvane::World
