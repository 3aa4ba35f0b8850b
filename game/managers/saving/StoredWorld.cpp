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

/// Handed to a record's `Members`, it gives the absent records and collections among them their empty values.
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
  }
  template <class T>
  void Fill(List<T>& list) {
    if (!list) list = List<T>();
  }
  template <class K, class V>
  void Fill(OrderedMap<K, V>& map) {
    if (!map) map = OrderedMap<K, V>();
  }
  void Fill(OrderedMap<std::string, Shared<SavedGame>>&) {}  // absent until a map is saved
};

void DropAbsentHolders(const Shared<SavedProp>& prop) {
  SavedPropTree::RemoveAll(prop, [](const Shared<SavedPropHolder>& holder) { return !holder; });
}

void DropUnusableMaps(const DiskSavedUserData& record, const List<std::string>& skipped) {
  if (!record.SavedGamePerMap) return;
  for (const auto& [mapId, game] : record.SavedGamePerMap.Clone()) {
    if (game && game->Map && game->Map->PersistentSavedProp) {
      DropAbsentHolders(game->Map->PersistentSavedProp);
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
      DropAbsentHolders(character);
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
