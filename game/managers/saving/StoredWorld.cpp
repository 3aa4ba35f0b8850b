#include "game/managers/saving/StoredWorld.h"

#include "engine/device/Files.h"
#include "engine/device/Paths.h"
#include "engine/json/Json.h"
#include "game/data/saved/CharacterRecipe.h"
#include "game/managers/saving/SavedPropTree.h"
#include "game/managers/saving/UserCreatedTexturesManager.h"
#include "game/platform/util/CryptoUtils.h"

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

/// A holder that is absent, and a slot that is absent or wears what has no name.
void DropAbsentParts(const Shared<SavedProp>& root) {
  SavedPropTree::RemoveAll(root, [](const Shared<SavedPropHolder>& holder) { return !holder; });
  for (const Shared<SavedProp> prop : SavedPropTree::GetStoredProps(root)) {
    const auto recipe = prop->CharacterCustomization ? prop->CharacterCustomization->CharacterRecipe : nullptr;
    if (!recipe || !recipe->GroupIdToSlot) continue;
    for (const auto& [groupId, slot] : recipe->GroupIdToSlot.Clone()) {
      if (!slot || (slot->Equipped && !slot->OptionDefinitionId)) recipe->GroupIdToSlot.Remove(groupId);
    }
  }
}

void DropUnusableMaps(const DiskSavedUserData& record, const List<std::string>& skipped) {
  if (!record.SavedGamePerMap) return;
  for (const auto& [mapId, game] : record.SavedGamePerMap.Clone()) {
    if (game && game->Map && game->Map->PersistentSavedProp) {
      DropAbsentParts(game->Map->PersistentSavedProp);
    } else {
      record.SavedGamePerMap.Remove(mapId);
      skipped.Add(mapId);
    }
  }
}

void DropUnusableCharacters(const DiskSavedUserData& record, const List<std::string>& skipped) {
  for (const auto& [id, character] : record.Characters.Clone()) {
    const auto customization = character ? character->CharacterCustomization : nullptr;
    if (customization && customization->CharacterRecipe && customization->CharacterRecipe->GroupIdToSlot) {
      DropAbsentParts(character);
    } else {
      record.Characters.Remove(id);
      skipped.Add(id);
    }
  }
}

}  // namespace

Shared<DiskSavedUserData> StoredWorld::Read(const List<std::string>& skipped) const {
  if (!Json) return MakeShared<DiskSavedUserData>();

  const auto record = MakeShared<DiskSavedUserData>(FromJson<DiskSavedUserData>(*Json));
  StoredWorldGapFiller filler;
  record->Members(filler);
  DropUnusableMaps(*record, skipped);
  DropUnusableCharacters(*record, skipped);
  return record;
}

void StoredWorld::KeepAside() const {
  // Named by its content, so that a start that is tried again makes no second copy.
  const std::filesystem::path folder = GetKeptAsidePath() / CryptoUtils::Sha1(Json.ToString());
  const std::filesystem::path pictures = UserCreatedTexturesManager::GetBasePath();

  if (const List<Text> names = UserCreatedTexturesManager::GetAllFileNames()) {
    for (const Text& name : names) WriteFile(folder / pictures.filename() / *name, ReadFile(pictures / *name));
  }
  if (Version) WriteFile(folder / "version.txt", *Version);
  if (Json) WriteFile(folder / "world.json", *Json);
}

std::filesystem::path StoredWorld::GetKeptAsidePath() { return Paths::GetPersistent() / "KeptAside"; }

}  // namespace Corvane::World
