/*
 * Holds the record of the world in memory and writes it out. The constructor reads the stored text
 * or its copy, repairs and migrates it, keeps aside stored worlds that might otherwise be lost,
 * and only then deletes pictures and saves. After that, OnUpdate saves at intervals.
 * _worldsToKeepAside ties loading to saving: as long as a world on that list can't be kept aside,
 * Save writes nothing. ResetWorldData and ResetKLWCharactersClothes change only the record, which
 * is stored with the next Save.
 */
#include "game/managers/saving/PersistentDataManager.h"

#include <fmt/ranges.h>

#include <ranges>

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/device/EnginePreferences.h"
#include "engine/device/Files.h"
#include "game/data/saved/CharacterRecipe.h"
#include "game/data/saved/WorldUserEntity.h"
#include "game/log/CvLog.h"
#include "game/managers/saving/CharacterCustomizationManager.h"
#include "game/managers/saving/CharacterParentExtensions.h"
#include "game/managers/saving/DamageRepair.h"
#include "game/managers/saving/PersistentDataMigrator.h"
#include "game/managers/saving/SavedPropTree.h"
#include "game/managers/saving/UserCreatedTexturesManager.h"
#include "game/platform/persistence/PersistenceManager.h"
#include "game/platform/preferences/Preferences.h"
#include "game/util/BuildConfig.h"

namespace Corvane::World {
namespace {

std::string DescribeFaults(const List<std::string>& faults) {
  constexpr int mostNamed = 5;
  // Seven faults give five names and ", and 2 more"; five or fewer give just their names.
  const auto named = faults.Items() | std::views::take(mostNamed);
  const std::string others = faults.Count() > mostNamed ? Format(", and {0} more", faults.Count() - mostNamed) : "";
  return fmt::format("The saved world is damaged: {}{}", fmt::join(named, ", "), others);
}

}  // namespace

PersistentDataManager::PersistentDataManager(Shared<PersistenceManager<WorldUserEntity>> persistenceManager,
                                             Shared<Preferences> preferences, const Shared<AssetLoader>& assetLoader,
                                             const Shared<IPresentationMigrationUtils>& presentationUtils)
    : _presentationUtils(presentationUtils),
      _persistenceManager(std::move(persistenceManager)),
      _preferences(std::move(preferences)),
      _versionOfRecord(BuildConfig::Version) {
  const bool wasMigrated = LoadAndMigrate(assetLoader, presentationUtils);
  // Must come before TryKeepStoredWorldsAside, which empties the list.
  _mayLackPurchases |= !_worldsToKeepAside.empty();
  // If a world can't be kept aside, nothing is deleted or overwritten here. The list stays as it
  // is, and Save tries again.
  if (TryKeepStoredWorldsAside()) {
    DeleteUnreferencedTextures();
    if (wasMigrated) Save();
  }
  // Comes after the save, so they are still in the record that is saved after a migration.
  for (const auto& [id, character] : _diskSavedUserData->Characters) character->VfxHolders = nullptr;
}

LoadedWorld PersistentDataManager::Load() {
  const LoadedWorld original{
      {_preferences->GetString(LocalUserDataKey, nullptr), _preferences->GetString(AppVersionOfSavedGame, nullptr)}};
  if (original.Stored.Json) CvLog::Report.AddMetadata("Cv", "diskSavedUserData", original.Stored.Json);
  // A whole original settles it, and the copy isn't read.
  if (original.GetSoundness() == LoadedWorld::Soundness::Whole) return original;

  const Text json = _preferences->GetStringFromCopy(LocalUserDataKey);
  const Text version = _preferences->GetStringFromCopy(AppVersionOfSavedGame);
  if (!json && !version) return original;
  // The copy may have only one of the two parts; the original then supplies the other.
  const LoadedWorld copy{{json ? json : original.Stored.Json, version ? version : original.Stored.Version}};
  // When both are equally sound, the original wins. If it is damaged or worse, the copy is kept
  // aside as well, since it may hold what the original lacks.
  if (copy.GetSoundness() <= original.GetSoundness()) {
    if (original.GetSoundness() <= LoadedWorld::Soundness::Damaged) _worldsToKeepAside.push_back(copy.Stored);
    return original;
  }
  Log::Warning("The saved world is damaged, and kept aside; its copy is used.");
  _worldsToKeepAside.push_back(original.Stored);
  return copy;
}

LoadedWorld PersistentDataManager::LoadOrBegin() {
  const LoadedWorld world = Load();
  if (!world.Faults.IsEmpty()) {
    CvLog::Report.NotifyException(InvalidDataError(DescribeFaults(world.Faults)));
    // Whether this is the original or its copy, the text with the faults is kept before a repaired
    // or new world takes its place.
    _worldsToKeepAside.push_back(world.Stored);
  }
  if (world.Record) return world;

  // Pictures without a world: the phone may have lost the file that named them.
  if (!world.Stored.Json && !UserCreatedTexturesManager::GetAllFileNames().IsNullOrEmpty())
    _worldsToKeepAside.push_back(world.Stored);
  _mayLackPurchases = true;
  // The new world carries no stored text, so LoadAndMigrate passes no version for it and has
  // nothing to keep aside.
  return {.Record = MakeShared<DiskSavedUserData>()};
}

bool PersistentDataManager::LoadAndMigrate(const Shared<AssetLoader>& assetLoader,
                                           const Shared<IPresentationMigrationUtils>& presentationUtils) {
  const LoadedWorld world = LoadOrBegin();
  const StoredWorld& stored = world.Stored;
  try {
    // Comes before the migration, so that its steps find defaults set and characters placed.
    if (!world.Faults.IsEmpty()) DamageRepair(world.Record, assetLoader).Run();
    PersistentDataMigrator migrator(world.Record);
    migrator.DeleteDuplicatedCharacters();
    const auto migrated = migrator.TryMigrateTo(stored.Json ? stored.Version : Text(), BuildConfig::Version,
                                                assetLoader, presentationUtils);
    // The migrator may give back another record than the one it was given. The stored world is
    // then replaced rather than changed, so its text is kept.
    if (stored.Json && migrated && migrated != world.Record) _worldsToKeepAside.push_back(stored);
    _diskSavedUserData = migrated ? migrated : world.Record;
    if (!migrated) migrator.SetDefaults();  // content may have brought somebody without a new version
    // After the steps, which still know old names. The tray of every place needs a valid body of every character.
    for (const auto& [id, character] : _diskSavedUserData->Characters)
      CharacterCustomizationManager::MendRecipe(character->CharacterCustomization->CharacterRecipe);
    return migrated != nullptr;
  } catch (const InvalidOperationError&) {
    // A step failed. The world is still its old version's, so that the next start, or a later build, tries again.
    CvLog::Report.NotifyException(std::current_exception());
    if (stored.Json && stored.Version) _versionOfRecord = stored.Version;
  } catch (const std::exception&) {
    CvLog::Report.NotifyException(std::current_exception());
    // Unlike above, _versionOfRecord stays that of this build, so what is saved next counts as up
    // to date and isn't migrated from the old version again. The old text is therefore kept aside.
    if (stored.Json) _worldsToKeepAside.push_back(stored);
  }
  // A step that threw may have left world.Record half changed, so the record is read anew from the
  // text.
  ReadAgain(world, assetLoader);
  return false;
}

void PersistentDataManager::ReadAgain(const LoadedWorld& world, const Shared<AssetLoader>& assetLoader) {
  // Needed for the call only: LoadOrBegin has already reported these.
  List<std::string> sameFaults;
  _diskSavedUserData = world.Stored.Json ? world.Stored.Read(sameFaults) : MakeShared<DiskSavedUserData>();
  // The new record has the same damage as the first one had, so it needs the same repair, again
  // before anything else.
  if (!world.Faults.IsEmpty()) DamageRepair(_diskSavedUserData, assetLoader).Run();
  PersistentDataMigrator migrator(_diskSavedUserData);
  migrator.DeleteDuplicatedCharacters();
  migrator.SetDefaults();
}

bool PersistentDataManager::TryKeepStoredWorldsAside() try {
  // If one fails, the whole list stays, and those before it are handed to KeepAside again at the
  // next try.
  for (const StoredWorld& world : _worldsToKeepAside) world.KeepAside();
  _worldsToKeepAside.clear();
  return true;
} catch (const std::runtime_error&) {
  CvLog::Report.NotifyException(std::current_exception());
  return false;
}

void PersistentDataManager::DeleteUnreferencedTextures() const try {
  PendingFile::RemoveLeftovers(UserCreatedTexturesManager::GetBasePath());
  List<Text> files = UserCreatedTexturesManager::GetAllFileNames();
  if (files.IsNullOrEmpty()) return;

  // Files are named by the hash of their picture, so the two lists can be compared. The record in
  // memory decides what is in use, so it must be loaded by now.
  const List<Text> inUse = GetUserGeneratedTextureFiles();
  files.RemoveAll([&](const Text& file) { return inUse.Contains(file); });
  UserCreatedTexturesManager::DeleteFiles(files);
} catch (const std::runtime_error&) {
  CvLog::Report.NotifyException(std::current_exception());  // no reason not to start
}

Text PersistentDataManager::Save() {
  // Returning none tells the caller that nothing was written.
  if (!_persistenceManager->GetUserEntity() || !TryKeepStoredWorldsAside()) return nullptr;
  // Comes before the text is made, because it may clear a character's map.
  CheckCharacterPlacement();

  // The phone writes the changes of one frame as one, so the text and its version never part.
  Text json = ToJson(_diskSavedUserData);
  _preferences->Set(LocalUserDataKey, json);
  _preferences->Set(AppVersionOfSavedGame, _versionOfRecord);
  _persistenceManager->Save(PersistenceType::Disk);
  _preferences->Save();
  return json;
}

void PersistentDataManager::CheckCharacterPlacement() const {
  const auto placesById = CharacterParentExtensions::GetAllCharacterParents(_diskSavedUserData);
  for (const auto& [id, character] : _diskSavedUserData->Characters) {
    const List<std::string> places = placesById.GetOrDefault(id);
    // Having no place is a fault only if the character's map has a saved game. Without one, there
    // is no record of the map that could name the character.
    if (places.IsEmpty() && CharacterParentExtensions::BelongsToSavedMap(_diskSavedUserData, character)) {
      const Text mapId = std::exchange(character->CharacterCustomization->CurrentMapID, nullptr);
      CvLog::Report.NotifyException(
          Error(Format("Character {0} not found in the map where he should be: {1}", id, mapId)));
    } else if (places.Count() > 1) {
      // This is only reported; the record keeps all of the places.
      CvLog::Report.NotifyException(
          Error(fmt::format("Character {} found in more than one place: {}", id, fmt::join(places.Items(), ","))));
    }
  }
}

void PersistentDataManager::OnUpdate() {
  const double now = Clock::GetRealTime();
  // The time runs from the last automatic try. A Save called from elsewhere doesn't put the next
  // one off.
  if (now - _realTimeSinceStartupOfLastSave < AutoSavingIntervalInSeconds) return;
  _realTimeSinceStartupOfLastSave = now;  // first: a save that throws is not tried again in every frame
  Save();
}

void PersistentDataManager::OnExitMap(const Text& mapId) {
  _diskSavedUserData->PreviouslyEnteredMapIds.TryAdd(*mapId, true);
}

void PersistentDataManager::ResetWorldData() {
  _diskSavedUserData->SavedGamePerMap = nullptr;
  _diskSavedUserData->PropsThatNeedRespawning.Clear();
  // The old characters are kept at hand, so that those the user created can be carried over into
  // the defaults.
  const auto before = std::exchange(_diskSavedUserData->Characters, PersistentDataMigrator::ReadDefaultCharacters());

  for (const auto& [id, character] : before) {
    const Shared<CharacterRecipe> recipe = character->CharacterCustomization->CharacterRecipe;
    if (!recipe->CreatedByUser) continue;
    // An empty list of drawings marks what a place gave to wear. The place has that again.
    CharacterCustomizationManager::TakeOff(recipe, [](const CharacterCustomizationSlot& slot) {
      // A slot with no list stays on, as does one whose list has drawings; only one with an empty
      // list is taken off.
      return slot.UserGeneratedSkinParts && slot.UserGeneratedSkinParts.IsEmpty();
    });

    // Only the recipe is carried over; whatever else the old record held, such as the map, is left
    // behind. If a default character has the same id, TryAdd keeps the default one.
    _diskSavedUserData->Characters.TryAdd(id, SavedPropTree::MakeCharacter(recipe));
  }
}

void PersistentDataManager::ResetKLWCharactersClothes(const List<Text>& klwIds) {
  const auto defaults = PersistentDataMigrator::ReadDefaultCharacters();
  for (const Text& id : klwIds) {
    const Shared<SavedProp> character = _diskSavedUserData->Characters.GetOrDefault(*id);
    if (!character) continue;
    // Ids without a character in the record were skipped above; the others must be among the
    // default characters. Those are read afresh in each call, so the recipe can be handed over
    // without a copy.
    character->CharacterCustomization->CharacterRecipe = defaults[*id]->CharacterCustomization->CharacterRecipe;
  }
}

// Clears what is stored but not the record in memory, which a later Save could write out again.
void PersistentDataManager::ResetAllPreferences() {
  _persistenceManager->ClearPrefs();
  _preferences->Clear();
  EnginePreferences::Clear();
  EnginePreferences::Save();
}

// DeleteUnreferencedTextures deletes each picture that isn't listed here. Any new part of the
// record that can hold drawings must therefore be walked through here too, or its pictures are
// gone after the next start. A hash may be listed twice, which does no harm to a lookup.
List<Text> PersistentDataManager::GetUserGeneratedTextureFiles() const {
  List<Text> hashes;
  if (_diskSavedUserData->SavedGamePerMap) {
    for (const auto& [mapId, game] : _diskSavedUserData->SavedGamePerMap) {
      hashes.AddRange(GetUserGeneratedTextureFiles(game->Map->GetSavedProp()));
    }
  }
  for (const auto& [id, character] : _diskSavedUserData->Characters) {
    hashes.AddRange(GetUserGeneratedTextureFiles(character));
  }
  for (const auto& [id, recipe] : _diskSavedUserData->WaitingCharacters->Recipes) {
    // A waiting character is only a recipe, so it is put into a passing character that the same
    // walk can read.
    hashes.AddRange(GetUserGeneratedTextureFiles(SavedPropTree::MakeCharacter(recipe)));
  }
  // These props lie in no map, so they get a passing root for the walk.
  const auto waiting = SavedPropTree::MakeRoot(_diskSavedUserData->PropsThatNeedRespawning);
  hashes.AddRange(GetUserGeneratedTextureFiles(waiting));
  return hashes;
}

List<Text> PersistentDataManager::GetUserGeneratedTextureFiles(const Shared<SavedProp>& savedProp) {
  List<Text> hashes;
  const auto addAll = [&](const UserGeneratedSkinPartMap& textures) {
    if (!textures) return;
    for (const auto& [part, texture] : textures) {
      if (texture) hashes.Add(texture->Hash);
    }
  };

  // The walk includes savedProp itself, so a character's own recipe is read as well as those of
  // the props below it.
  for (auto prop : SavedPropTree::GetStoredProps(savedProp)) {
    if (prop->CharacterCustomization && prop->CharacterCustomization->CharacterRecipe) {
      for (const auto& [groupId, slot] : prop->CharacterCustomization->CharacterRecipe->GroupIdToSlot) {
        if (slot) addAll(slot->UserGeneratedSkinParts);
      }
    }
    addAll(prop->UserGeneratedWardrobeSkinParts);
    if (prop->UserGeneratedTexture) hashes.Add(prop->UserGeneratedTexture->Hash);
  }
  return hashes;
}

}  // namespace Corvane::World
