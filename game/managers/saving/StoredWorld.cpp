#include "game/managers/saving/StoredWorld.h"

#include "engine/device/Files.h"
#include "engine/device/Paths.h"
#include "engine/json/Json.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/customization/CharacterSkinPartOption.h"
#include "game/data/saved/CharacterRecipe.h"
#include "game/log/CvLog.h"
#include "game/managers/saving/CharacterCustomizationManager.h"
#include "game/managers/saving/PersistentDataMigrator.h"
#include "game/managers/saving/SaveGameManager.h"
#include "game/managers/saving/SavedPropTree.h"
#include "game/managers/saving/UserCreatedTexturesManager.h"
#include "game/platform/util/CryptoUtils.h"
#include "game/util/BuildConfig.h"

namespace Corvane::World {
namespace {

/// Handed to a record's `Members`, it gives the absent records and collections among them their empty values, and
/// closes the holes in the collections.
struct StoredWorldGapFiller {
  template <class T>
  StoredWorldGapFiller& operator()(std::string_view, T& member) {
    Fill(member);
    return *this;
  }

  template <class T>
  void Fill(T&) {}
  template <class T>
  void Fill(Shared<T>& record) {
    if (!record) record = MakeShared<T>();
    record->Members(*this);
  }
  template <class T>
  void Fill(List<T>& list) {
    if (!list) list = List<T>();
    list.RemoveAll([](const T& item) { return !item; });
  }
  template <class K, class V>
  void Fill(OrderedMap<K, V>& map) {
    if (!map) map = OrderedMap<K, V>();
  }
  template <class T>
  void Fill(OrderedMap<std::string, Shared<T>>& records) {
    if (!records) records = OrderedMap<std::string, Shared<T>>();
    // A character that is missing is reported, by the next step.
    if constexpr (!std::is_same_v<T, SavedProp>) {
      for (const auto& [key, record] : records.Clone()) {
        if (!record) records.Remove(key);
      }
    }
  }
  void Fill(OrderedMap<std::string, Shared<SavedGame>>&) {}  // absent until a map is saved
  void BinaryDates() {}
  StoredWorldGapFiller& WriteOnly(std::string_view, const auto&) { return *this; }
};

bool HoldsNothing(const Shared<SavedPropHolder>& holder) {
  if (holder && holder->CharacterId == "") holder->CharacterId = nullptr;
  return !holder || (!holder->CharacterId && !holder->PersistentSavedProp);
}

/// Holders that hold nothing, and slots that are absent or wear what has no name.
void DropAbsentParts(const Shared<SavedProp>& root) {
  SavedPropTree::RemoveAll(root, &HoldsNothing);
  for (const Shared<SavedProp> prop : SavedPropTree::GetStoredProps(root)) {
    const auto recipe = prop->CharacterCustomization ? prop->CharacterCustomization->CharacterRecipe : nullptr;
    if (!recipe || !recipe->GroupIdToSlot) continue;
    for (const auto& [groupId, slot] : recipe->GroupIdToSlot.Clone()) {
      if (!slot || (slot->Equipped && !slot->OptionDefinitionId)) recipe->GroupIdToSlot.Remove(groupId);
    }
  }
}

void DropUnusableMaps(DiskSavedUserData& record, List<std::string>& faults) {
  if (!record.SavedGamePerMap) return;
  for (const auto& [mapId, game] : record.SavedGamePerMap.Clone()) {
    if (game && game->Map && game->Map->PersistentSavedProp) {
      DropAbsentParts(game->Map->PersistentSavedProp);
    } else {
      record.SavedGamePerMap.Remove(mapId);
      faults.Add(mapId);
    }
  }
  if (record.SavedGamePerMap.IsEmpty()) record.SavedGamePerMap = nullptr;
}

/// A lost look gives way to the one that the character was authored with, or to a plain one.
void MendCharacters(const DiskSavedUserData& record, List<std::string>& faults) {
  for (const auto& [id, character] : record.Characters.Clone()) {
    if (!character) {
      record.Characters.Remove(id);
      faults.Add(id);
      continue;
    }
    DropAbsentParts(character);
    if (!character->CharacterCustomization)
      character->CharacterCustomization = MakeShared<SavedCharacterCustomizationTag>();
    Shared<CharacterRecipe>& recipe = character->CharacterCustomization->CharacterRecipe;
    if (recipe && recipe->GroupIdToSlot) continue;

    faults.Add(id);
    const Shared<SavedProp> authored = PersistentDataMigrator::ReadDefaultCharacters().GetOrDefault(id);
    recipe = authored ? authored->CharacterCustomization->CharacterRecipe : MakeShared<CharacterRecipe>();
    recipe->CreatedByUser |= !authored;
    CharacterCustomizationManager::MendRecipe(recipe);
  }
}

/// A copy of a look has no gaps.
void MendWaitingCharacters(const DiskSavedUserData& record) {
  const auto recipes = record.WaitingCharacters->Recipes;
  for (const auto& [id, recipe] : recipes.Clone()) recipes.Set(id, MakeShared<CharacterRecipe>(*recipe));
}

/// None for one that can't be read, which is reported.
std::optional<std::string> TryLoadPicture(const Text& name) try {
  return UserCreatedTexturesManager::Load(name);
} catch (const std::runtime_error&) {
  CvLog::Report.NotifyException(std::current_exception());
  return std::nullopt;
}

/// Older versions kept a list of pets alone, which joins the list of props.
void MendPropsThatNeedRespawning(const DiskSavedUserData& record) {
  List<Shared<SavedPropHolder>> props = record.PropsThatNeedRespawning;
  DropAbsentParts(SavedPropTree::MakeRoot(props));
  for (const Text& id : record.PetsThatNeedRespawning) {
    const auto pet = MakeShared<SavedProp>();
    pet->PropCatalogEntryId = id;
    props.Add(MakeShared<SavedPropHolder>(SavedPropHolder{pet}));
  }
  record.PetsThatNeedRespawning.Clear();
}

/// Older versions didn't note what a place gave somebody to wear. It is whatever the character was neither authored
/// with nor given by the player in the creator, where dice give the player's own people their clothes, but seldom a
/// hat.
void NoteThingsOfPlaces(const DiskSavedUserData& record) {
  const auto options = CatalogIndex::Instance()->GetCharacterCustomization().GetOptionCatalog();
  const auto authored = PersistentDataMigrator::ReadDefaultCharacters();
  for (const auto& [id, character] : record.Characters) {
    const auto recipe = character->CharacterCustomization->CharacterRecipe;
    const IdSet chosen = recipe->GroupsEditedByUser ? recipe->GroupsEditedByUser : IdSet();
    const auto first = authored.GetOrDefault(id);
    for (const auto& [groupId, slot] : recipe->GroupIdToSlot) {
      const Ref<CharacterOption> option = slot->Equipped ? options->FindEntry(slot->OptionDefinitionId) : nullptr;
      if (!option || slot->UserGeneratedSkinParts || chosen.ContainsKey(groupId)) continue;

      const auto ownSlot =
          first ? first->CharacterCustomization->CharacterRecipe->GroupIdToSlot.GetOrDefault(groupId) : nullptr;
      const bool isOwn = first ? ownSlot && ownSlot->OptionDefinitionId == slot->OptionDefinitionId
                               : !option.As<CharacterPropOption>();
      if (!isOwn && SaveGameManager::MakeThing(*slot)) slot->UserGeneratedSkinParts = UserGeneratedSkinPartMap();
    }
  }
}

/// In older versions whoever stood in a rented part when its time was up was shut in. These rentals end once more, and
/// so let everybody out.
void EndRentalsAgain(const DiskSavedUserData& record) {
  for (const Text& placeId : record._haveBeenRentedScenes) {
    record._adRentedScenes.TryAdd(*placeId, MakeShared<RentedSceneData>());
  }
}

}  // namespace

Shared<DiskSavedUserData> StoredWorld::Read(List<std::string>& faults) const {
  if (!Json) return nullptr;

  std::vector<JsonError> damage;
  Shared<DiskSavedUserData> record;
  try {
    record = MakeShared<DiskSavedUserData>(FromDamagedJson<DiskSavedUserData>(*Json, damage));
  } catch (const JsonError& error) {
    damage.push_back(error);
  }
  for (const JsonError& error : damage) faults.Add(error.what());
  if (!record) return nullptr;

  StoredWorldGapFiller filler;
  record->Members(filler);
  DropUnusableMaps(*record, faults);
  MendCharacters(*record, faults);
  MendWaitingCharacters(*record);
  MendPropsThatNeedRespawning(*record);
  const bool isOfOlderVersion = Json->find("\"pNR\":") == Json->npos;
  if (isOfOlderVersion) {
    NoteThingsOfPlaces(*record);
    EndRentalsAgain(*record);
  }
  const bool isEmpty = !faults.IsEmpty() && ToJson(*record) == ToJson(DiskSavedUserData());
  return isEmpty ? nullptr : record;
}

void StoredWorld::KeepAside() const {
  // Named by its content, so that a start that is tried again makes no second copy.
  const std::filesystem::path folder = GetKeptAsidePath() / CryptoUtils::Sha1(Json.ToString());
  const std::filesystem::path pictures = folder / UserCreatedTexturesManager::GetBasePath().filename();

  if (const List<Text> names = UserCreatedTexturesManager::GetAllFileNames()) {
    for (const Text& name : names) {
      if (const auto picture = TryLoadPicture(name)) WriteFile(pictures / *name, *picture);
    }
  }
  if (Version) WriteFile(folder / "version.txt", *Version);
  if (Json) WriteFile(folder / "world.json", *Json);
}

std::filesystem::path StoredWorld::GetKeptAsidePath() { return Paths::GetPersistent() / "KeptAside"; }

LoadedWorld::Soundness LoadedWorld::GetSoundness() const {
  if (!Record) return Soundness::Nothing;
  if (!Faults.IsEmpty()) return Soundness::Damaged;
  return Stored.Version == BuildConfig::Version ? Soundness::Whole : Soundness::OfAnotherVersion;
}

}  // namespace Corvane::World
