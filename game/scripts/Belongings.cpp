#include "game/scripts/Belongings.h"

#include <algorithm>
#include <set>

#include "engine/core/Format.h"
#include "engine/core/Frame.h"
#include "engine/device/Digest.h"
#include "engine/device/Files.h"
#include "engine/graphics/Png.h"
#include "engine/json/Json.h"
#include "engine/json/JsonValue.h"
#include "engine/run/RunOptions.h"
#include "game/Gameplay/destroyers/DestroyerComponent.h"
#include "game/Gameplay/packaging/PackagedComponent.h"
#include "game/Gameplay/spawners/DraggableSpawnerComponent.h"
#include "game/data/builder/BuilderPropGroup.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/data/config/GameplayConfig.h"
#include "game/data/customization/CharacterSkinPartOption.h"
#include "game/data/props/CombinerRecipeList.h"
#include "game/data/props/PropCatalog.h"
#include "game/data/unlocks/GiftDefinition.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/gifts/LimitedTimeGiftManager.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/managers/saving/PersistentDataMigrator.h"
#include "game/managers/saving/SaveGameManager.h"
#include "game/managers/saving/SavedPropTree.h"
#include "game/places/farm/SpawnReplacerComponent.h"
#include "game/places/garage/CarPropComponent.h"
#include "game/places/hero-headquarters/MonsterPropComponent.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/platform/events/BigQueryEventBuilder.h"
#include "native/desktop/DesktopPhone.h"

namespace Corvane::World {

namespace {

/// What the catalog and the templates tell of a kind of thing.
struct Kind {
  Ref<PropCatalogEntry> Entry;

  explicit Kind(const std::string& id) : Entry(CatalogIndex::Instance()->GetPropCatalog()->FindEntry(id)) {}

  bool HasLabel(PropLabel label) const { return Entry && Entry->GetLabels().Contains(label, LabelsListType::All); }

  bool IsOfferedByBuilder() const {
    return Entry && CatalogIndex::Instance()->GetBuilder().GetPropGroupCatalog()->Offers(Entry);
  }

  /// The builder, the creator, a present or a dispenser gives more of them.
  bool MayCome() const {
    if (IsOfferedByBuilder() || HasLabel(PropLabel::WardrobeItem) || MayGo()) return true;
    const auto options = CatalogIndex::Instance()->GetCharacterCustomization().GetOptionCatalog();
    for (const Ref<CharacterOption> option : options->GetEntries()) {
      const auto toy = option.As<CharacterPropOption>();
      if (toy && toy->GetPropCatalogEntry() == Entry) return true;
    }
    List<Ref<GiftDefinition>> gifts = ApplicationConfig::Instance()->GetDailyGiftsConfig()->GetGifts().Clone();
    for (const auto& gift : LimitedTimeGiftManager::GetGiftDefinitions()) gifts.Add(gift->GetGiftDefinition());
    return std::ranges::any_of(gifts.Items(),
                               [this](const auto& gift) { return gift->GetGiftRewards().Contains(Entry); });
  }

  /// Made of other things, which are counted themselves and come out again.
  bool IsCombined() const {
    const Ref<GameplayConfig> config = ApplicationConfig::Instance()->GetGameplayConfig();
    for (const Shared<CombinerRecipe> recipe : config->GetCombinerRecipeList()->GetRecipes()) {
      if (recipe->GetResultingProp()->GetComponent<PropComponent>()->GetPropCatalogEntry() == Entry) return true;
    }
    return false;
  }

  /// Eaten, left as litter, grown into another, opened, burst, beaten, driven away on the wheels that it came with, or
  /// one of many that a finger can pull out of something.
  bool MayGo() const {
    if (!Entry || HasLabel(PropLabel::Food) || HasLabel(PropLabel::Trash) || IsCombined()) return true;
    const auto loader = MakeShared<AssetLoader>(ManagerSystem::GetAssetManager());
    const auto load = [&](Ref<PropCatalogEntry> entry) {
      return loader->Load<SceneObject>(entry->GetPrefabReference())->GetTransform();
    };
    const Ref<Transform> thing = load(Entry);
    bool mayGo =
        thing->GetComponentInChildren<SpawnReplacerComponent>() || thing->GetComponentInChildren<PackagedComponent>() ||
        thing->GetComponentInChildren<TappableDestroyerComponent>() ||
        thing->GetComponentInChildren<MonsterPropComponent>() || thing->GetComponentInChildren<CarPropComponent>();
    for (const Ref<PropCatalogEntry> other : CatalogIndex::Instance()->GetPropCatalog()->GetEntries()) {
      if (mayGo) break;
      if (other->IsRoot() || !other->GetPrefabReference().RuntimeKeyIsValid()) continue;
      const Ref<Transform> giver = load(other);
      const Ref<CarPropComponent> car = giver->GetComponentInChildren<CarPropComponent>();
      mayGo |= car && car->GetOwnWheel() == Entry;
      for (const auto& dispenser : giver->GetComponentsInChildren<DraggableSpawnerComponent>()) {
        const Ref<PropComponent> given = dispenser->GetPropToSpawn();
        mayGo |= given && given->GetPropCatalogEntry() == Entry;
      }
    }
    loader->Dispose();
    return mayGo;
  }
};

/// Why something may be gone: what the player did since the last count, as the phone was told.
struct Farewells {
  std::multiset<std::string> ThrownAway;  // catalog ids, out of the builder
  std::multiset<std::string> Eaten;       // catalog ids
  std::set<std::string> Deleted;          // character ids
  std::set<std::string> OtherFaces;       // character ids of those who were wiped or changed
  std::set<std::string> DrawnOn;          // catalog ids of what was touched, by a finger or with a pen
  bool HasPaintedFaces = false;
  bool HasBuilt = false;
  bool WasReset = false;

  /// Moves on to the end of the events.
  explicit Farewells(int64_t& eventsRead) {
    const std::filesystem::path file = Native::DesktopPhone::GetFolder() / "analytics.log";
    const std::string events = TryReadFile(file).value_or("");
    const int64_t begin = std::exchange(eventsRead, std::ssize(events));
    if (begin > eventsRead) {  // a full file was put aside
      ReadAll(TryReadFile(file.string() + ".old").value_or(""), begin);
      ReadAll(events, 0);
    } else {
      ReadAll(events, begin);
    }
  }

 private:
  void ReadAll(const std::string& events, size_t begin) {
    for (size_t end; (end = events.find('\n', begin)) != events.npos; begin = end + 1) {
      Read(JsonValue::Parse(std::string_view(events).substr(begin, end - begin)));
    }
  }

  void Read(const JsonValue& event) {
    const std::string kind = event.At("gid").AsString() + " " + event.At("eid").AsString();
    const auto getText = [&](const char* key) {
      const JsonValue* text = event.Find(key);
      return text ? text->AsString() : "";
    };
    const auto getData = [&] { return JsonValue::Parse(getText("data")); };
    const auto addTo = [&](std::multiset<std::string>& ids, const JsonValue& children) {
      ids.insert(getText("p1"));
      for (const JsonValue& child : children.Items()) ids.insert(child.AsString());
    };

    HasBuilt |= kind.starts_with("builder");
    if (kind == "object tap") DrawnOn.insert(getText("p1"));
    if (kind == "object hover") DrawnOn.insert(getText("p2"));
    if (kind == "builder-object delete") addTo(ThrownAway, getData().At("deletedChildrenItems"));
    if (kind == "object drop" && getData().At("interaction").AsString() == "destroy")
      addTo(Eaten, getData().At("objectStructure").At("startObjectChildren"));
    if (kind == "object hover" && Kind(getText("p1")).HasLabel(PropLabel::Toiletries)) OtherFaces.insert(getText("p2"));
    if (kind == "character-creator edit") OtherFaces.insert(getText("p1"));
    if (kind == "screen screen-enter") HasPaintedFaces |= getText("p2").starts_with("FacePaintingMiniGameState");
    if (kind == "character-selector delete") Deleted.insert(getText("p1"));
    if (kind == "settings reset-decision") WasReset |= getText("p1") == "confirm";
  }
};

/// Lets the game post the events that tell what was touched, eaten and wiped, for as long as a script plays. A new
/// start and a new configuration switch them off, so every frame sees to it.
void ActivateObjectEvents() {
  if (RunOptions::Get().ScriptFile.empty() || BigQueryEventBuilder::IsGroupActive("object")) return;
  BigQueryEventBuilder::GroupIds groups = BigQueryEventBuilder::GetActiveGroupIds();
  groups.insert("object");
  BigQueryEventBuilder::SetActiveGroupIds(std::move(groups));
}

FRAME_STEP(Input, &ActivateObjectEvents)

bool IsAvailable(const std::string& id) {
  return ManagerSystem::Instance()->GetInventoryManager()->GetItemStatus(id).IsAvailable;
}

/// People of a place begin anew when its pack is taken back.
bool LivesInLockedPlace(const std::string& characterId) {
  const Shared<SavedProp> character = PersistentDataMigrator::ReadDefaultCharacters().GetOrDefault(characterId);
  const Text home = character ? character->CharacterCustomization->CurrentMapID : nullptr;
  return home && !IsAvailable(*home);
}

Shared<DiskSavedUserData> MakeNewWorld() {
  const auto world = MakeShared<DiskSavedUserData>();
  world->Characters = PersistentDataMigrator::ReadDefaultCharacters();
  return world;
}

int CountOf(const Belongings& belongings, const std::string& thing) {
  return belongings.Things.GetOrDefault(thing).Count();
}

/// Whether there are more than all places begin with, of something that nobody makes more of.
bool IsOneTooMany(const std::string& thing, int count) {
  if (Kind(thing).MayCome()) return false;
  const int first = CountOf(Belongings::Count(MakeNewWorld()), thing);
  return first > 0 && count > first;
}

/// One of the places where there are more than there are in the others.
std::string FindSurplus(const List<std::string>& places, const List<std::string>& others) {
  List<std::string> surplus = places.Clone();
  for (const std::string& place : others) surplus.Remove(place);
  return surplus.IsEmpty() ? places.Last() : surplus.Last();
}

}  // namespace

Belongings Belongings::Count(const Shared<DiskSavedUserData>& world) {
  Belongings all;
  const auto loader = MakeShared<AssetLoader>(ManagerSystem::GetAssetManager());
  for (const Ref<PropCatalogEntry> map : CatalogIndex::Instance()->GetPropCatalog()->GetEntries()) {
    if (!map->IsRoot()) continue;
    const Shared<SavedGame> saved = world->FindSavedGame(map->GetId());
    const Shared<SavedGame> game = saved ? saved : SaveGameManager::GetDefaultSaveGame(map->GetId(), loader);
    all.Add(game->Map->GetSavedProp(), *map->GetId());
  }
  loader->Dispose();

  for (const auto& [id, character] : world->Characters) {
    const Text map = character->CharacterCustomization->CurrentMapID;
    all.People.GetOrAdd(id).Add(map ? "in " + *map : "in the tray");
    all.AddWorn(character->CharacterCustomization, id, /*isDressedByCreator=*/true);
    // The recipe tells what they wear; the next visit forgets what that has no more.
    const auto worn = SaveGameManager::GetSurfacesOfWornProps(character);
    for (auto surface : SavedPropTree::GetOccupiedSurfaces(character)) {
      if (!worn.Contains(surface)) all.Add(SavedPropTree::MakeRoot(surface->Children), id + "'s hands");
    }
  }
  for (const auto& [id, look] : world->WaitingCharacters->Recipes) {
    all.People.GetOrAdd(id).Add("waiting for a pack");
    all.AddWorn(SavedPropTree::MakeCharacter(look)->CharacterCustomization, id, /*isDressedByCreator=*/true);
  }
  all.Add(SavedPropTree::MakeRoot(world->PropsThatNeedRespawning), "what is about to come back");
  all.Packs = world->SerializedCompletedNonConsumableIapSuffixes.Clone();
  all.IsRefundOpen = world->ShouldHandleRefund;
  return all;
}

void Belongings::AddDrawn(const Shared<SavedProp>& prop, const std::string& owner) {
  if (prop->Whiteboard && prop->Whiteboard->TextureBytes) {
    const std::string picture = ToHex(Sha1(ToFile(prop->Whiteboard->TextureBytes)));
    Drawings.GetOrAdd(Format("{0} {1}", prop->PropCatalogEntryId, picture)).Add("in " + owner);
  }
  if (!prop->PaintableSurfaces) return;
  for (const auto& [surface, paint] : prop->PaintableSurfaces) {
    if (paint) Walls.GetOrAdd(Format("{0} in {1}", surface, paint->OptionId)).Add("in " + owner);
  }
}

void Belongings::Add(const Shared<SavedProp>& prop, const std::string& owner) {
  AddDrawn(prop, owner);
  for (auto child : SavedPropTree::GetChildren(prop)) {
    const Shared<SavedProp> thing = child->PersistentSavedProp;
    if (child->CharacterId || !thing) continue;
    const std::string id = thing->PropCatalogEntryId.ToString();
    const std::string place = Format("on {0} in {1}", prop->PropCatalogEntryId, owner);
    BuiltPieces += thing->SpawnSource == static_cast<int>(PropSpawnSource::Builder);
    AddPaintings(id, thing->UserGeneratedWardrobeSkinParts, place);
    if (thing->UserGeneratedTexture) Paintings.GetOrAdd(id).Add(place);  // an egg, which can be painted on
    if (const auto combined = thing->RevertableCombinedProp; combined && combined->PropCatalogIds) {
      for (const Text& part : combined->PropCatalogIds) Things.GetOrAdd(*part).Add(place);  // it comes apart again
    } else if (thing->SpawnSource != static_cast<int>(PropSpawnSource::PropSpawner) ||
               Kind(id).HasLabel(PropLabel::WardrobeItem))
      Things.GetOrAdd(id).Add(place);
    AddWorn(thing->CharacterCustomization, id, /*isDressedByCreator=*/false);  // a mannequin
    Add(thing, owner);
  }
}

void Belongings::AddPaintings(const std::string& id, const UserGeneratedSkinPartMap& paintings,
                              const std::string& place) {
  if (!paintings) return;
  for (const auto& [part, painting] : paintings) Paintings.GetOrAdd(id + " " + *painting->Hash).Add(place);
}

void Belongings::AddWorn(const Shared<SavedCharacterCustomizationTag>& look, const std::string& wearer,
                         bool isDressedByCreator) {
  if (!look || !look->CharacterRecipe) return;
  for (const auto& [group, slot] : look->CharacterRecipe->GroupIdToSlot) {
    if (!slot->Equipped) continue;
    if (const Shared<SavedProp> thing = SaveGameManager::MakeThing(*slot)) {
      const std::string id = *thing->PropCatalogEntryId;
      AddPaintings(id, slot->UserGeneratedSkinParts, "worn by " + wearer);
      if (slot->UserGeneratedSkinParts || !isDressedByCreator) Things.GetOrAdd(id).Add("worn by " + wearer);
    } else if (!slot->UserGeneratedSkinParts.IsNullOrEmpty()) {
      Faces.GetOrAdd(wearer).Add("with a painted face");
    }
  }
}

bool Belongings::HasFewerPacks(const Belongings& before) const {
  for (const auto& [pack, isOwned] : before.Packs) {
    if (!Packs.ContainsKey(pack)) return true;
  }
  return false;
}

/// Also when it is nearly full, since the child may have put something away after it was.
bool Belongings::IsHouseFull() const {
  const Ref<GameplayConfig> config = ApplicationConfig::Instance()->GetGameplayConfig();
  return BuiltPieces * 10 > config->GetBuilderPropSpawnerPoolConfig().GetMaxSpawnedProps() * 9;
}

Text Belongings::FindMissing() {
  const std::filesystem::path file = Native::DesktopPhone::GetFolder() / "belongings.json";
  const auto counted = TryReadFile(file);
  const Belongings before = counted ? FromJson<Belongings>(*counted) : Count(MakeNewWorld());
  Belongings now = Count(Current::UserData());
  now.EventsRead = before.EventsRead;
  const Farewells farewells(now.EventsRead);

  std::string missing;
  const auto compare = [&](const PlacesByKind& then, const PlacesByKind& kinds, auto mayGo) {
    for (const auto& [kind, places] : then) {
      const List<std::string> left = kinds.GetOrDefault(kind);
      const int gone = places.Count() - left.Count();
      if (gone > 0 && !mayGo(kind, gone)) missing += Format("\n  {0} gone, last {1}", kind, FindSurplus(places, left));
    }
  };
  const bool hasLostPack = before.IsRefundOpen || now.HasFewerPacks(before);
  compare(before.People, now.People, [&](const std::string& id, int) { return farewells.Deleted.contains(id); });
  if (!farewells.WasReset) {
    compare(before.Paintings, now.Paintings, [&](const std::string& painting, int gone) {
      return static_cast<int>(farewells.Eaten.count(painting.substr(0, painting.find(' ')))) >= gone;
    });
    compare(before.Faces, now.Faces, [&](const std::string& id, int) {
      return farewells.HasPaintedFaces || farewells.OtherFaces.contains(id) || farewells.Deleted.contains(id) ||
             (hasLostPack && LivesInLockedPlace(id));
    });
    compare(before.Drawings, now.Drawings, [&](const std::string& drawing, int) {
      return hasLostPack || farewells.DrawnOn.contains(drawing.substr(0, drawing.find(' ')));
    });
    compare(before.Walls, now.Walls, [&](const std::string&, int) { return hasLostPack || farewells.HasBuilt; });
    for (const auto& [kind, places] : now.Things) {
      const List<std::string> others = before.Things.GetOrDefault(kind);
      if (places.Count() > others.Count() && IsOneTooMany(kind, places.Count()))
        missing += Format("\n  {0} once too often, {1}", kind, FindSurplus(places, others));
    }
    compare(before.Things, now.Things, [&](const std::string& id, int gone) {
      const Kind kind(id);
      if (kind.IsOfferedByBuilder()) {
        if (now.IsHouseFull()) return true;
        gone -= static_cast<int>(farewells.ThrownAway.count(id));
      }
      if (gone <= 0 || kind.MayGo()) return true;
      // A place that is taken back is as it was on the first day, and its people wear again what they had taken off.
      return hasLostPack && (!IsAvailable(id) || CountOf(now, id) >= CountOf(Count(MakeNewWorld()), id));
    });
  }
  if (!missing.empty()) return missing;
  WriteFile(file, ToJson(now));
  return nullptr;
}

}  // namespace Corvane::World
