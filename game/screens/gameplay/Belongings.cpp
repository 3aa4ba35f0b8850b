/*
 * Takes stock of what the child's world holds, by kind and place, and reports what has gone since
 * the last stock without an accepted reason. Count walks the maps, the characters and the props
 * waiting to respawn, and fills the lists through Add, AddWorn and AddPaintings. FindMissing
 * compares this with the count in belongings.json and excuses losses by logged events, lost packs
 * and the nature of the kind. The new count replaces the old one only when nothing is missing.
 */
#include "game/screens/gameplay/Belongings.h"

#include <set>

#include "engine/core/Format.h"
#include "engine/device/Files.h"
#include "engine/json/Json.h"
#include "engine/json/JsonValue.h"
#include "game/Gameplay/Tags/Farm/SpawnReplacerComponent.h"
#include "game/Gameplay/Tags/Garage/CarPropComponent.h"
#include "game/Gameplay/Tags/Packaging/PackagedComponent.h"
#include "game/Gameplay/Tags/Spawners/DraggableSpawnerComponent.h"
#include "game/data/builder/BuilderPropGroup.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/customization/CharacterSkinPartOption.h"
#include "game/data/props/PropCatalog.h"
#include "game/managers/Current.h"
#include "game/managers/inventory/CharacterSlotsManager.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/managers/saving/PersistentDataMigrator.h"
#include "game/managers/saving/SaveGameManager.h"
#include "game/managers/saving/SavedPropTree.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/shell/startup/ManagerSystem.h"
#include "native/desktop/DesktopPhone.h"

namespace Corvane::World {

namespace {

/// Why something may be gone: what the child did since the last count, as the phone was told.
struct Farewells {
  // A multiset, because FindMissing subtracts how many of a kind were thrown away; for a character
  // one mention is enough.
  std::multiset<std::string> ThrownAway;  // catalog ids, out of the builder
  std::set<std::string> Deleted;          // character ids
  bool WasReset = false;

  /// Moves on to the end of the events.
  explicit Farewells(int64_t& eventsRead) {
    const std::filesystem::path file = Native::DesktopPhone::GetFolder() / "analytics.log";
    const std::string events = TryReadFile(file).value_or("");
    // The count of events read is a byte offset into the log. The caller's variable receives the
    // new end while begin keeps the old one.
    const int64_t begin = std::exchange(eventsRead, std::ssize(events));
    if (begin > eventsRead) {  // a full file was put aside
      // With an offset of 500 and a log of now 120 bytes, the old file is read from 500 on and the
      // new one from 0.
      ReadAll(TryReadFile(file.string() + ".old").value_or(""), begin);
      ReadAll(events, 0);
    } else {
      ReadAll(events, begin);
    }
  }

 private:
  void ReadAll(const std::string& events, size_t begin) {
    // A start beyond the end finds no newline either, so an absent or shorter file simply yields
    // no events.
    for (size_t end; (end = events.find('\n', begin)) != events.npos; begin = end + 1) {
      const std::string_view line = std::string_view(events).substr(begin, end - begin);
      // The lines are matched by their opening characters, so the order of the keys matters, and
      // only lines that match are parsed.
      if (line.starts_with(R"({"gid":"builder-object","eid":"delete")")) ReadThrownAway(JsonValue::Parse(line));
      if (line.starts_with(R"({"gid":"character-selector","eid":"delete")"))
        Deleted.insert(JsonValue::Parse(line).At("p1").AsString());
      if (line.starts_with(R"({"gid":"settings","eid":"reset-decision")"))
        WasReset |= JsonValue::Parse(line).At("p1").AsString() == "confirm";
    }
  }

  void ReadThrownAway(const JsonValue& event) {
    ThrownAway.insert(event.At("p1").AsString());
    // The data field is a string that holds JSON of its own, hence the second parse. What was
    // deleted along with the object counts as thrown away too.
    const JsonValue data = JsonValue::Parse(event.At("data").AsString());
    for (const JsonValue& child : data.At("deletedChildrenItems").Items()) ThrownAway.insert(child.AsString());
  }
};

/// What the catalog and the templates tell of a kind of thing.
struct Kind {
  Ref<PropCatalogEntry> Entry;

  // When no entry is found, the label and builder questions answer false and MayGo answers true.
  explicit Kind(const std::string& id) : Entry(CatalogIndex::Instance()->GetPropCatalog()->FindEntry(id)) {}

  bool HasLabel(PropLabel label) const { return Entry && Entry->GetLabels().Contains(label, LabelsListType::All); }

  bool IsOfferedByBuilder() const {
    return Entry && CatalogIndex::Instance()->GetBuilder().GetPropGroupCatalog()->Offers(Entry);
  }

  /// Eaten, grown into another, a wrapping, one of many that a finger can pull out of something, or a car, which leaves
  /// on its own wheels. Others come.
  bool MayGo() const {
    if (!Entry || HasLabel(PropLabel::Food)) return true;
    // The prefabs come through a loader of their own that is disposed at the end, so the search
    // below must leave its loop by break and not by return.
    const auto loader = MakeShared<AssetLoader>(ManagerSystem::GetAssetManager());
    const auto load = [&](Ref<PropCatalogEntry> entry) {
      return loader->Load<SceneObject>(entry->GetPrefabReference())->GetTransform();
    };
    const Ref<Transform> thing = load(Entry);
    bool mayGo = thing->GetComponentInChildren<SpawnReplacerComponent>() ||
                 thing->GetComponentInChildren<PackagedComponent>() ||
                 thing->GetComponentInChildren<CarPropComponent>();
    // Whether a kind is a car's wheel or comes out of a dispenser is known only to the other
    // prefabs. In the worst case all usable ones are loaded, which makes this the costly part.
    for (const Ref<PropCatalogEntry> other : CatalogIndex::Instance()->GetPropCatalog()->GetEntries()) {
      if (mayGo) break;
      if (other->IsRoot() || !other->GetPrefabReference().RuntimeKeyIsValid()) continue;
      const auto car = load(other)->GetComponentInChildren<CarPropComponent>();
      mayGo |= car && car->GetOwnWheel() == Entry;
      for (const auto& dispenser : load(other)->GetComponentsInChildren<DraggableSpawnerComponent>()) {
        const Ref<PropComponent> given = dispenser->GetPropToSpawn();
        mayGo |= given && given->GetPropCatalogEntry() == Entry;
      }
    }
    loader->Dispose();
    return mayGo;
  }
};

bool IsAvailable(const std::string& id) {
  return ManagerSystem::Instance()->GetInventoryManager()->GetItemStatus(id).IsAvailable;
}

// Holds the default characters and no saved games, so Count falls back on each map's default. It
// stands in for the earlier count when none is on disk.
Shared<DiskSavedUserData> MakeNewWorld() {
  const auto world = MakeShared<DiskSavedUserData>();
  world->Characters = PersistentDataMigrator::ReadDefaultCharacters();
  return world;
}

// Takes the present places out of the former ones, one for one: [tray, shelf, shelf] before and
// [shelf] now leaves [tray, shelf], and the shelf is named. The former list must not be empty,
// which compare ensures.
std::string Describe(const std::string& kind, const List<std::string>& before, const List<std::string>& now) {
  const List<std::string> left = before.Clone();
  for (const std::string& place : now) left.Remove(place);
  return Format("{0} gone, last {1}", kind, left.IsEmpty() ? before.Last() : left.Last());
}

}  // namespace

Belongings Belongings::Count(const Shared<DiskSavedUserData>& world) {
  Belongings all;
  const auto loader = MakeShared<AssetLoader>(ManagerSystem::GetAssetManager());
  for (const Ref<PropCatalogEntry> map : CatalogIndex::Instance()->GetPropCatalog()->GetEntries()) {
    if (!map->IsRoot()) continue;
    const Shared<SavedGame> saved = world->FindSavedGame(map->GetId());
    // A map without a saved game counts with its default contents, so its things are in the stock
    // before the first save.
    const Shared<SavedGame> game = saved ? saved : SaveGameManager::GetDefaultSaveGame(map->GetId(), loader);
    all.Add(game->Map->GetSavedProp(), *map->GetId());
  }
  loader->Dispose();

  for (const auto& [id, character] : world->Characters) {
    const Text map = character->CharacterCustomization->CurrentMapID;
    all.People.GetOrAdd(id).Add(map ? "in " + *map : "in the tray");
    const Shared<CharacterRecipe> recipe = character->CharacterCustomization->CharacterRecipe;
    if (recipe->CreatedByUser) all.MadePeople.Set(id, recipe->CreatedAt);
    all.AddWorn(character->CharacterCustomization, id);
    all.Add(character, id + "'s hands");
  }
  // These props are on no map at the moment and would otherwise look lost.
  all.Add(SavedPropTree::MakeRoot(world->PropsThatNeedRespawning), "what is about to come back");
  all.Packs = world->SerializedCompletedNonConsumableIapSuffixes.Clone();
  return all;
}

// Goes down the tree recursively. A place names the direct parent and the outermost owner: an
// apple in a bowl on a table is "on" the bowl "in" the map.
void Belongings::Add(const Shared<SavedProp>& prop, const std::string& owner) {
  for (auto child : SavedPropTree::GetChildren(prop)) {
    const Shared<SavedProp> thing = child->PersistentSavedProp;
    // Characters are skipped here because Count goes through them itself; following them would
    // count their things twice.
    if (child->CharacterId || !thing) continue;
    const std::string id = thing->PropCatalogEntryId.ToString();
    const std::string place = Format("on {0} in {1}", prop->PropCatalogEntryId, owner);
    AddPaintings(thing->UserGeneratedWardrobeSkinParts, Format("{0} {1}", id, place));
    // Paintings are keyed by hash, so the same picture on two things is one kind with two places.
    if (thing->UserGeneratedTexture) Paintings.GetOrAdd(*thing->UserGeneratedTexture->Hash).Add(id + " " + place);
    // What a spawner made is left out, except for garments: these pass between Things and Worn,
    // and FindMissing weighs the two against each other.
    if (thing->SpawnSource != static_cast<int>(PropSpawnSource::PropSpawner) ||
        Kind(id).HasLabel(PropLabel::WardrobeItem))
      Things.GetOrAdd(id).Add(place);
    AddWorn(thing->CharacterCustomization, id);  // a mannequin
    Add(thing, owner);
  }
}

void Belongings::AddPaintings(const UserGeneratedSkinPartMap& paintings, const std::string& place) {
  if (!paintings) return;
  for (const auto& [part, painting] : paintings) Paintings.GetOrAdd(*painting->Hash).Add(place);
}

void Belongings::AddWorn(const Shared<SavedCharacterCustomizationTag>& look, const std::string& wearer) {
  if (!look || !look->CharacterRecipe) return;
  for (const auto& [group, slot] : look->CharacterRecipe->GroupIdToSlot) {
    if (!slot->Equipped) continue;
    const auto garment = CharacterRecipe::GetOptionDefinition(slot->OptionDefinitionId).As<CharacterSkinPartOption>();
    if (!garment || !garment->GetFoldedProp()) continue;
    // The folded prop's id is the key, the same one a garment has in Things when it is not worn.
    const Text id = garment->GetFoldedProp()->GetId();
    AddPaintings(slot->UserGeneratedSkinParts, Format("{0} worn by {1}", id, wearer));
    Worn.GetOrAdd(*id).Add(wearer);
  }
}

bool Belongings::HasFewerPacks(const Belongings& before) const {
  for (const auto& [pack, isOwned] : before.Packs) {
    if (!Packs.ContainsKey(pack)) return true;
  }
  return false;
}

/// The slots are full, and of people older than this one.
bool Belongings::HasNoRoomFor(std::optional<TimeSpan> madeAt) const {
  if (!madeAt || ManagerSystem::Instance()->GetCharacterSlotsManager()->EmptySlotExists()) return false;
  for (const auto& [id, otherMadeAt] : MadePeople) {
    if (otherMadeAt > *madeAt) return false;
  }
  return true;
}

Text Belongings::FindMissing() {
  const std::filesystem::path file = Native::DesktopPhone::GetFolder() / "belongings.json";
  const auto counted = TryReadFile(file);
  const Belongings before = counted ? FromJson<Belongings>(*counted) : Count(MakeNewWorld());
  Belongings now = Count(Current::UserData());
  // The offset travels with the count: it starts where the last one ended, is advanced by
  // Farewells and is written to the file with the rest.
  now.EventsRead = before.EventsRead;
  const Farewells farewells(now.EventsRead);

  std::string missing;
  // Compares numbers and not places, so a thing that only moved is not missed. A kind that has
  // vanished altogether gives an empty list.
  const auto compare = [&](const PlacesByKind& then, const PlacesByKind& kinds, auto mayGo) {
    for (const auto& [kind, places] : then) {
      const List<std::string> left = kinds.GetOrDefault(kind);
      const int gone = places.Count() - left.Count();
      if (gone > 0 && !mayGo(kind, gone)) missing += "\n  " + Describe(kind, places, left);
    }
  };
  const bool hasLostPack = now.HasFewerPacks(before);
  compare(before.People, now.People, [&](const std::string& id, int) {
    return farewells.Deleted.contains(id) || (hasLostPack && now.HasNoRoomFor(before.MadePeople.TryGet(id)));
  });
  // A confirmed reset excuses paintings and things, but not people, who were compared above.
  if (!farewells.WasReset) {
    compare(before.Paintings, now.Paintings, [](const std::string&, int) { return false; });
    compare(before.Things, now.Things, [&](const std::string& id, int gone) {
      // If 3 shirts lay about and 1 does now, 2 are gone; one more being worn leaves 1, and one
      // thrown away in the builder leaves 0.
      gone -= now.Worn.GetOrDefault(id).Count() - before.Worn.GetOrDefault(id).Count();
      const Kind kind(id);
      if (kind.IsOfferedByBuilder()) gone -= static_cast<int>(farewells.ThrownAway.count(id));
      // The cheap test comes first, since MayGo may load many prefabs.
      return gone <= 0 || kind.MayGo() || (hasLostPack && !IsAvailable(id));
    });
  }
  // Returning before the write keeps the old count and its offset, so the next call compares with
  // the same stock and reads the same events again.
  if (!missing.empty()) return missing;
  WriteFile(file, ToJson(now));
  return nullptr;
}

}  // namespace Corvane::World
