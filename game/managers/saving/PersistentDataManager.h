#pragma once

#include "game/data/saved/DiskSavedUserData.h"
#include "game/managers/saving/StoredWorld.h"

namespace Corvane::Enterprise {
class AssetLoader;
class Preferences;
template <class U>
class PersistenceManager;
}  // namespace Corvane::Enterprise

namespace Corvane::World {

class IPresentationMigrationUtils;
struct WorldUserEntity;

/// Owns the one record of all that is saved about the player: loads and migrates it, and writes it back whole.
class PersistentDataManager : public SharedObject {
 public:
  static constexpr const char* LocalUserDataKey = "_localUserData";
  static constexpr const char* AppVersionOfSavedGame = "_savedGameVersion";
  static constexpr float AutoSavingIntervalInSeconds = 90;

  /// The loader serves the migration, and may be disposed afterwards.
  PersistentDataManager(Shared<PersistenceManager<WorldUserEntity>> persistenceManager, Shared<Preferences> preferences,
                        const Shared<AssetLoader>& assetLoader,
                        const Shared<IPresentationMigrationUtils>& presentationUtils);

  Shared<IPresentationMigrationUtils> GetPresentationUtils() const { return _presentationUtils; }
  /// The same object for the whole run.
  Shared<DiskSavedUserData> GetDiskSavedUserData() const { return _diskSavedUserData; }

  /// Answers the text that it wrote. It writes none after ResetAllPreferences, nor over a world that the disk refuses
  /// to keep aside.
  Text Save();
  /// Otherwise what changes now may be lost.
  bool CanSave() const { return _worldsToKeepAside.empty(); }
  /// This start found no world, or couldn't keep all that was stored.
  bool MayLackPurchases() const { return _mayLackPurchases; }
  /// Saves when it is time. No other save puts that off.
  void OnUpdate();
  void OnExitMap(const Text& mapId);

  /// Every map and default character is as authored again, and nothing else comes back; the player's characters go to
  /// the tray, without what a place gave them to wear. Saves nothing.
  void ResetWorldData();
  void ResetKLWCharactersClothes(const List<Text>& klwIds);
  void ResetAllPreferences();

  /// The hashes of the player's drawings that the record names. They may repeat, and be empty.
  List<Text> GetUserGeneratedTextureFiles() const;
  static List<Text> GetUserGeneratedTextureFiles(const Shared<SavedProp>& savedProp);

 private:
  /// The phone keeps the world in a file and a copy. Answers the sounder one; a damaged one is to be kept aside.
  LoadedWorld Load();
  /// What Load finds, or a new world where there is none to be read.
  LoadedWorld LoadOrBegin();
  /// Answers whether the record differs from the stored one by a migration.
  bool LoadAndMigrate(const Shared<AssetLoader>& assetLoader,
                      const Shared<IPresentationMigrationUtils>& presentationUtils);
  /// After a migration that failed: its steps have changed the record.
  void ReadAgain(const LoadedWorld& world, const Shared<AssetLoader>& assetLoader);
  bool TryKeepStoredWorldsAside();
  void DeleteUnreferencedTextures() const;
  void CheckCharacterPlacement() const;

  Shared<IPresentationMigrationUtils> _presentationUtils;
  Shared<PersistenceManager<WorldUserEntity>> _persistenceManager;
  Shared<Preferences> _preferences;
  Shared<DiskSavedUserData> _diskSavedUserData;
  Text _versionOfRecord;  // this build's, unless a migration failed
  double _realTimeSinceStartupOfLastSave = 0;
  bool _mayLackPurchases = false;
  std::vector<StoredWorld> _worldsToKeepAside;  // they hold what the record lacks: no save before they are copied
};

}  // namespace Corvane::World
