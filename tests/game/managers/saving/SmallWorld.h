#pragma once

#include "game/data/saved/CharacterRecipe.h"
#include "game/managers/saving/IPresentationMigrationUtils.h"
#include "game/managers/saving/PersistentDataManager.h"
#include "game/managers/saving/SaveGameManager.h"
#include "native/Phone.h"
#include "tests/game/platform/assets/AssetStage.h"

namespace Testing {

using namespace Corvane::World;

/// The saving managers on a few maps, characters and clothes that are the tests' own; SmallWorld.cpp lists them.
///
/// Trees are written as "Room[Table(2,1)[Cup] @Ann][lift|Ball]": a prop's id, its position unless that is zero, and in
/// brackets what rests on each surface, which is "top" unless it is named. "@" marks a character.
class SmallWorld : public AssetStage {
 public:
  static constexpr const char* Home = "HouseBackground";
  static constexpr const char* Salon = "Scene-HairSalon-Background";
  static constexpr const char* Mall = "ShoppingCenterBackground";

  Shared<AssetLoader> Loader = NewLoader();
  /// They have no colours, and every map is locked beyond 10.
  Shared<IPresentationMigrationUtils> Templates;
  Shared<DiskSavedUserData> Data = MakeShared<DiskSavedUserData>();
  Shared<SaveGameManager> Saves = MakeShared<SaveGameManager>(Data);
  Shared<PersistentDataManager> Persistent;

  /// With an empty record, and nothing stored.
  SmallWorld();

  /// The messages of the errors that were reported since the last look, without their causes, a line each.
  static std::string TakeReports();

  /// Puts a text where the next start finds it.
  static void Store(const Text& json, const Text& version);
  static Text GetStored(const char* key = PersistentDataManager::LocalUserDataKey);
  /// Loads what is stored: `Persistent`, `Data` and `Saves` are new.
  void Start();
  /// Start, after storing `Data` as that version's.
  void StartFrom(const Text& version);

  /// Characters get copies of their records, as in a location.
  Shared<SavedPropHolder> Tree(std::string_view tree) const;
  void PutMap(const std::string& mapId, std::string_view tree) const;
  /// One that the player has made. "Room(2,1)[Ball]" is its map or "tray", its position and what it holds.
  Shared<CharacterRecipe> PutCharacter(const std::string& id, std::string_view state, const Text& body = "Big") const;

  // In the same notation, as they would be written; "none" for what is not there.
  static std::string Show(const Shared<SavedProp>& prop);
  std::string Map(const Text& mapId) const;
  std::string Who(const std::string& id) const;
  /// What waits to come back at home.
  std::string ComingBack() const;
  /// "Top=Shirt Hat=", in the order of the slots.
  std::string Clothes(const std::string& id) const;
};

}  // namespace Testing
