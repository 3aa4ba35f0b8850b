#include "engine/scene/Scene.h"
#include "game/Gameplay/characters/wardrobe/EquipWardrobeItemComponent.h"
#include "game/Gameplay/combining/CombinerManager.h"
#include "game/Gameplay/packaging/PackingComponent.h"
#include "game/Gameplay/props/DespawnTags.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/Gameplay/session/PropSpawnerPool.h"
#include "game/data/config/GameplayConfig.h"
#include "game/data/props/CombinerRecipeList.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/media/timeline/TimelineDirector.h"
#include "tests/game/Gameplay/characters/People.h"
#include "tests/support/PlayRoom.h"
#include "tests/support/Templates.h"

namespace Testing::PropLifeTimeTest {

constexpr const char* Tray =
    R"({ "name": "Tray", "children": [{ "add": true, "name": "Top", "from": "test/surface", "at": [0, 1.2] }] })";

/// A short timeline, as a component.
constexpr const char* Shrinking = R"({ "is": "TimelineDirector", "timelineBinder": { "timelineAsset":
  { "is": "TimelineAsset", "duration": 0.3 } } })";

Shared<PropSpawnerPool> MakePool(PlayRoom& room, const std::string& config) {
  const auto gameplay =
      ReadAsset<GameplayConfig>(R"({ "is": "GameplayConfig", "propSpawnerPoolConfig": )" + config + "}");
  return MakeShared<PropSpawnerPool>(room.GetLifeTime(), gameplay->GetPropSpawnerPoolConfig());
}

TEST("what rests on a despawned prop goes with it, or falls off") {
  PlayRoom room;
  const Prop desk = room.Put(R"({ "name": "Desk", "from": "test/furniture" })");
  const Prop tray = room.Put(Tray, {0, 1});
  const Prop acorn = room.Put("Acorn", {0, 2});
  REQUIRE(acorn->GetParentProp() == tray);

  SUBCASE("it goes") {
    room.GetLifeTime()->Despawn(tray);
    Step();
    CHECK_FALSE(acorn);
    CHECK(PartOf<Surface>(desk, "Top")->GetChildren().IsEmpty());
    CHECK(desk->GetChildren().IsEmpty());
  }
  SUBCASE("it falls") {
    room.GetLifeTime()->Despawn(tray, true, true);
    room.Settle();
    CHECK_FALSE(tray);
    CHECK(acorn->GetParentProp() == desk);
    CHECK(IsNear(PlaceOf(acorn), {0, -1}));
  }
}

TEST("a prop is despawned once, whoever asks again, and leaves no finger behind") {
  PlayRoom room;
  const Prop acorn = room.Put("Acorn");
  const int finger = room.Carry(acorn, {1, 1});
  std::string heard;
  const Connection before = room.GetBus()->OnPropWillDespawn.Add([&](Prop prop) {
    heard += "will ";
    room.GetLifeTime()->Despawn(prop);
  });
  const Connection after = room.GetBus()->OnPropDespawned.Add([&](Prop) { heard += "did "; });

  room.GetLifeTime()->Despawn(acorn);
  room.GetLifeTime()->Despawn(acorn);
  CHECK(heard == "will did ");
  CHECK_FALSE(room.Session->GetLastDraggedProp());
  CHECK(room.Session->GetActiveDrags().IsEmpty());
  CHECK(room.Session->GetPotentialDragIds().IsEmpty());
  room.Move(finger, {2, 2});
  room.Lift(finger);
}

TEST("the session's pool keeps the newest of the spawned props, also over a visit") {
  PlayRoom room;
  const auto spawn = [&](const char* id) { return room.Put(id, {}, PropSpawnSource::PropSpawner); };
  const Prop kept = spawn("Kept");
  kept->SetSpawnSource(PropSpawnSource::None);
  spawn("Moved")->SetSpawnSource(PropSpawnSource::Builder);  // into that pool
  spawn("Oldest");
  while (room.Count("Acorn") < 59) spawn("Acorn");

  room.Reopen();
  CHECK(room.Count("Oldest") == 1);
  spawn("Acorn");
  Wait(1);  // it leaves in a puff
  CHECK(room.Count("Oldest") == 0);
  CHECK(room.Count("Acorn") == 60);
  CHECK(room.Count("Kept") == 1);
  CHECK(room.Count("Moved") == 1);
}

TEST("the session's pool takes no only one, even if an older version counted it, and nothing out of a parcel") {
  PlayRoom room;
  const auto wrap = [&](const char* package, PropSpawnSource source, const char* thing) {
    room.Put(package, {-4, 0}, source)
        ->GetTag<PackingComponent>()
        ->Package(room.Put(thing, {4, 0}, PropSpawnSource::PropSpawner), /*playAnimation=*/false, nullptr);
  };
  room.Put("FoldedPaintedTshirt", {}, PropSpawnSource::PropSpawner);
  wrap("GiftCapsule", PropSpawnSource::PropSpawner, "Teddy");
  wrap("Parcel", PropSpawnSource::None, "Bread");
  room.Reopen();

  const auto fillPool = [&] {
    for (int i = 0; i < 61; ++i) room.Put("Acorn", {8, 0}, PropSpawnSource::PropSpawner);
    room.Settle();
    CHECK(room.Count("Acorn") == 60);
  };
  fillPool();
  CHECK(room.Count("Bread") == 1);
  room.Tap(room.Find("Parcel"));
  room.Tap(room.Find("GiftCapsule"));
  Wait(1.5);
  fillPool();
  CHECK(room.Count("Bread") == 0);
  CHECK(room.Count("Teddy") == 1);
  CHECK(room.Count("FoldedPaintedTshirt") == 1);
}

TEST("a full pool only tells a prop that leaves in its own way") {
  PlayRoom room;
  const Shared<PropSpawnerPool> pool = MakePool(room, R"({ "maxSpawnedProps": 1 })");
  const Prop fish = room.Put(std::string(R"({ "name": "Carp", "components": [
    { "add": true, "is": "DespawnSignalHandler" }, { "add": true, "is": "AnimatedDespawnComponent", "helper": "#Fade" }],
    "children": [{ "add": true, "name": "Fade", "components": [{ "is": "TimelineDirectorHelper", "timelineDirector": "#" },)") +
                             Shrinking + "] }] }");
  const Connection leaving = fish->GetTag<DespawnSignalHandler>()->OnDespawnSignalReceived.Add(
      [&] { fish->GetTag<AnimatedDespawnComponent>()->StartDespawn(); });

  pool->AddToSpawnPool(fish);
  pool->AddToSpawnPool(room.Put("Acorn"));
  Wait(0.2);
  CHECK(room.Count("Carp") == 1);
  Wait(0.3);
  CHECK_FALSE(fish);
}

TEST("a full pool takes nothing out of a finger's hold, but the oldest beside it") {
  PlayRoom room;
  const Shared<PropSpawnerPool> pool = MakePool(room, R"({ "maxSpawnedProps": 1 })");
  const Prop carried = room.Put("Acorn");
  const Prop lying = room.Put("Chestnut", {4, 0});
  const int finger = room.Carry(carried, {0, 2});
  for (const Prop& prop : {carried, lying, room.Put("Acorn", {6, 0})}) pool->AddToSpawnPool(prop);
  Step();
  CHECK(carried);
  CHECK_FALSE(lying);

  room.Lift(finger);
  pool->AddToSpawnPool(room.Put("Acorn", {8, 0}));
  Step();
  CHECK_FALSE(carried);
}

TEST("a full pool takes nothing that is held or worn, and what was put away after what lies on the ground") {
  PlayRoom room;
  const Prop amos = PutCharacter(room, "Amos", {-4, PlayRoom::GroundY});
  const Prop cup =
      room.Put("Cup", amos->GetTransform()->Find("RightHand")->GetPosition(), PropSpawnSource::PropSpawner);
  REQUIRE(cup->GetParentProp() == amos);
  const Prop mannequin = room.Put("BigMannequin", {4, 0});
  room.Drag(room.Put("PartyHat", {-7, 0}, PropSpawnSource::PropSpawner), PlaceOf(mannequin) + Vector2(0, 3));
  room.Put(R"({ "name": "Desk", "from": "test/furniture" })");
  room.Put("Teddy", {0, 2}, PropSpawnSource::PropSpawner);
  for (int i = 0; i < 61; ++i) room.Put("Acorn", {7, -3}, PropSpawnSource::PropSpawner);
  room.Settle();
  CHECK(cup);
  room.GetLifeTime()->Despawn(amos);

  for (int visit = 0; visit < 2; ++visit) {
    CHECK(room.Find("PartyHat")->GetParentPropName() == "BigMannequin");
    CHECK(room.Find("Teddy")->GetParentPropName() == "Desk");
    CHECK(room.Count("Acorn") == 59);
    room.Reopen();
  }

  const Ref<PropParent> desk = room.Find("Teddy")->GetParentSurface();
  for (int i = 0; i < 61; ++i) {
    const Prop chestnut = room.Put("Chestnut", {0, 2}, PropSpawnSource::PropSpawner);
    desk->ForceAddChild(chestnut, desk->GetTransform()->GetPosition(), /*animate=*/false);
  }
  room.Settle();
  CHECK(room.Count("Acorn") + room.Count("Teddy") == 0);
  CHECK(room.Count("PartyHat") == 1);

  for (float x : {-7.0f, 7.0f}) room.Put("Apple", {x, -3}, PropSpawnSource::PropSpawner);
  room.Settle();
  CHECK(room.Count("Apple") == 2);  // although all else was put away
}

TEST("a pool with an effect lets the children fall, and takes the prop when the effect is over") {
  PlayRoom room;
  Build(std::string(R"({ "components": [{ "is": "VfxLibrary" }], "children": [{ "name": "Shrink", "components": [)") +
        Shrinking + "] }] }");
  const Shared<PropSpawnerPool> pool = MakePool(room, R"({ "maxSpawnedProps": 1, "despawnVfx": { "id": "Shrink" } })");
  const Prop tray = room.Put(Tray);
  const Prop acorn = room.Put("Acorn", {0, 2});

  pool->AddToSpawnPool(tray);
  pool->AddToSpawnPool(acorn);
  CHECK(acorn->GetParentProp() == room.Map);
  CHECK(room.Put("Chestnut", {0, 2})->GetParentProp() == room.Map);
  CHECK_FALSE(tray->IsDespawning());
  room.Settle();
  CHECK_FALSE(tray);
  CHECK(Scene::FindAll("Shrink").Count() == 1);
}

TEST("what has to make room leaves what it was given to wear, and what it has swallowed") {
  PlayRoom room;
  const Shared<PropSpawnerPool> pool = MakePool(room, R"({ "maxSpawnedProps": 1 })");
  const Prop mannequin = room.Put("BigMannequin", {-4, 0});
  const auto dressing = mannequin->GetTag<EquipWardrobeItemComponent>();
  dressing->EquipWardrobeItem(room.Put("FoldedRaincoat"));
  const Prop bin = room.Put("Bin", {4, 0});
  room.Drag(room.Put("Acorn"), PlaceOf(bin) + Vector2(0, 2));
  REQUIRE_FALSE(room.Find("Acorn")->GetOwner()->IsActive());

  for (const Prop& prop : {mannequin, bin, room.Put("Chestnut")}) pool->AddToSpawnPool(prop);
  room.Settle();
  CHECK((!mannequin && !bin));
  CHECK(room.Find("FoldedRaincoat")->GetParentProp() == room.Map);
  CHECK(room.Find("Acorn")->GetParentProp() == room.Map);
  CHECK(room.Find("Acorn")->IsActiveAndEnabled());
}

TEST("no finger lifts what vanishes, also one that was on it before") {
  PlayRoom room;
  Build(std::string(R"({ "components": [{ "is": "VfxLibrary" }], "children": [{ "name": "Shrink", "components": [)") +
        Shrinking + "] }] }");
  const Shared<PropSpawnerPool> pool = MakePool(room, R"({ "maxSpawnedProps": 1, "despawnVfx": { "id": "Shrink" } })");
  const Prop acorn = room.Put("Acorn");
  const int before = room.Press(acorn);
  pool->AddToSpawnPool(acorn);
  pool->AddToSpawnPool(room.Put("Chestnut", {4, 0}));
  const int after = room.Press(acorn);
  for (const int finger : {before, after}) {
    room.Move(finger, {0, 1});
    CHECK(room.Session->GetActiveDrags().IsEmpty());
  }
}

TEST("a recipe takes its two props either way round") {
  PlayRoom room;
  const Shared<CombinerManager> combiner = room.Session->GetCombinerManager();
  const Shared<CombinationPair> pair = combiner->GetRecipeList()->GetRecipes().First()->_combinationPairs.Last();
  const Prop one = room.GetLifeTime()->Spawn(pair->GetProp1CatalogEntry());
  const Prop other = room.GetLifeTime()->Spawn(pair->GetProp2CatalogEntry());

  CHECK(combiner->GetCombineItemsResult(one, other).Pair == pair);
  CHECK(combiner->GetCombineItemsResult(other, one).Pair == pair);
  CHECK_FALSE(combiner->AreItemsCombinable(one, room.Put("Acorn")));
  CHECK(combiner->AreItemsCombinable(one, other));
  other->GetMovableComponent()->SetEnabled(false);
  CHECK_FALSE(combiner->AreItemsCombinable(one, other));
}

TEST("a map that is despawning sorts nothing any more") {
  PlayRoom room;
  room.Put("Acorn");
  bool hasSorted = false;
  const Connection sorting = room.Map->GetOrderableComponent()->OnAfterSortOrderSet.Add([&] { hasSorted = true; });
  room.Session->RequestSortingOrderUpdate();
  room.GetLifeTime()->Despawn(room.Map);
  Step();
  CHECK_FALSE(hasSorted);
}

TEST("no session outlives its visit") {
  PlayRoom room;
  room.Drag(room.Put(Tray), {2, 2});
  const Weak<GameplaySession> session = room.Session;
  room.Reopen();
  CHECK_FALSE(session);
}

}  // namespace Testing::PropLifeTimeTest
