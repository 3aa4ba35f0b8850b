#include "game/Gameplay/destroyers/DestroyerComponent.h"
#include "game/Gameplay/destroyers/TrashcanComponent.h"
#include "tests/game/Gameplay/characters/People.h"
#include "tests/support/Diary.h"
#include "tests/support/Templates.h"

namespace Testing::DestroyersTest {

/// Half a second of scaling the prop that goes.
std::string Scaling(const std::string& tween) {
  return R"({ "is": "TimelineDirector", "timelineBinder": { "timelineAsset": { "is": "TimelineAsset", "tracks": [
    { "is": "TransformTweenTrack", "name": "DraggedVfxRootTransform", "clips": [{ "for": 0.5, "scale": )" +
         tween + " }] }] } } }";
}

struct RoomWithEffect : PlayRoom {
  Ref<SceneObject> Library = Build(R"({ "components": [{ "is": "VfxLibrary" }], "children": [
    { "name": "Shrink", "active": false, "components": [)" +
                                   Scaling(R"({ "to": 0.1 })") + "] }] }");

  int CountEffects() const { return Library->GetTransform()->GetChildCount() - 1; }
};

float SizeOf(Prop prop) { return prop->GetTransform()->GetLocalScale().x; }

/// At x = 4. It keeps nothing that is an apple.
Prop PutCan(PlayRoom& room) {
  return room.Put(NotedProp{"Can",
                            R"({ "is": "TrashcanComponent", "propParent": "#Top", "retrieveTimelineDirector": "#",
    "destroyVfxPrefabIdentifier": { "id": "Shrink" }, "onPropDestroyed": { "call": "Note" }, "retrievePositionOffset": [0, 3],
    "retrievableCondition": { "is": "NegateCondition", "condition":
      { "is": "IsPropCondition", "checkOtherProp": true, "propCatalogEntry": "catalogs/props/apple" } } },)" +
                                Scaling(R"({ "from": 0.1, "to": 1 })"),
                            "",
                            {},
                            "test/furniture"}
                      .ToJson(),
                  {4, 0});
}

TEST("a prop vanishes once with its effect, on a call or a tap, and the effect goes too") {
  RoomWithEffect room;
  const Prop smoke = room.Put(
      NotedProp{"Smoke", R"({ "is": "DestroyerComponent", "despawnVfx": { "id": "Shrink" } })"}.ToJson(), {3, 0});
  const Prop bubble = room.Put(
      NotedProp{"Bubble", R"({ "is": "TappableDestroyerComponent", "despawnVfx": { "id": "Shrink" } })"}.ToJson());
  for (int i = 0; i < 2; ++i) {
    PartOf<DestroyerComponent>(smoke)->Destroy();
    room.Tap(bubble);
  }
  CHECK(room.CountEffects() == 2);
  Wait(0.2);
  CHECK(SizeOf(smoke) < 0.7);
  CHECK(SizeOf(bubble) < 0.7);
  Wait(0.5);
  CHECK(room.Map->GetChildren().IsEmpty());
  CHECK(room.CountEffects() == 0);
}

TEST("a snowflake lasts as long as it is carried") {
  PlayRoom room;
  room.Define(NotedProp{"Flake", R"({ "is": "DestroyOnReleaseComponent" })"}.ToJson());
  const Prop flake = room.Spawn("Flake");
  room.Session->GetMap()->GetDragParent()->ForceAddChild(flake, {}, false);
  const int finger = room.Carry(flake, {2, 2});
  room.Lift(finger);
  CHECK_FALSE(flake);
  CHECK(room.Session->GetActiveDrags().IsEmpty());
}

TEST("a trash can gives back the newest first, also at the next visit, whole and ready to be carried") {
  for (const bool leaves : {false, true}) {
    SUBCASE(leaves ? "after leaving" : "at once") {
      RoomWithEffect room;
      const Prop can = PutCan(room);
      for (const char* thing : {"Acorn", "Apple", "Chestnut"}) room.Drag(room.Put(thing), {4, 0});
      CHECK(Diary::Take(can) == "Acorn Apple Chestnut");
      CHECK(room.Count("Apple") == 0);
      CHECK(room.CountEffects() == 0);
      if (leaves) room.Reopen();

      const auto retrieve = [&] { PartOf<TrashcanComponent>(room.Find("Can"))->TryRetrieveDestroyedProp(); };
      const Prop acorn = room.Find("Acorn"), chestnut = room.Find("Chestnut");
      retrieve();
      Wait(0.1);
      CHECK_FALSE(acorn->GetOwner()->IsActive());
      CHECK(SizeOf(chestnut) < 0.5);
      retrieve();
      CHECK(SizeOf(chestnut) == 1);
      room.Settle();
      retrieve();
      CHECK(distance(PlaceOf(acorn), Vector2(4, -3)) < 1.5f);  // beside the others
      room.Drag(acorn, {-2, 0});
      room.Drag(chestnut, {-4, 0});
      CHECK(SizeOf(acorn) == 1);
    }
  }
}

TEST("a full trash can forgets the oldest that a spawner made, and nothing that has no like") {
  PlayRoom room;
  const Ref<PropParent> inside = PartOf<PropParent>(PutCan(room), "Top");
  const auto fill = [&](const char* id, PropSpawnSource source) {
    const Prop prop = room.Spawn(id, source);
    inside->ForceAddChild(prop, {4, 0, 0}, /*animate=*/false);
    return prop;
  };
  room.Define(R"({ "name": "Crate", "children": [{ "add": true, "name": "Top", "from": "test/surface" }] })");
  for (int i = 0; i < 31; ++i) fill("Bear", PropSpawnSource::None);
  const Prop crate = fill("Crate", PropSpawnSource::PropSpawner);
  PartOf<PropParent>(crate, "Top")->ForceAddChild(room.Spawn("Ring"), {4, 0, 0}, /*animate=*/false);
  fill("Acorn", PropSpawnSource::PropSpawner);
  for (int i = 0; i < 30; ++i) fill("Chestnut", PropSpawnSource::PropSpawner);

  room.Reopen();
  Step();
  CHECK(room.Count("Bear") == 31);
  CHECK(room.Count("Ring") == 1);
  CHECK(room.Count("Acorn") == 0);
  CHECK(room.Count("Chestnut") == 30);
}

TEST("a trash can takes nothing that falls without a finger") {
  RoomWithEffect room;
  const Prop can = PutCan(room);
  const Prop acorn = room.Put("Acorn", {4, 0});
  CHECK(acorn->GetParentProp() == room.Map);
  room.Drag(acorn, {4, 0});
  CHECK(acorn->GetParentProp() == can);
}

TEST("a trash can takes no characters, wherever they sit") {
  RoomWithEffect room;
  PutCan(room);
  const Prop rider = PutCharacter(room, "Amos");
  Prop load = rider;
  for (const auto& [name, x] : {std::pair("Crate", -3.0f), {"Cart", -6.0f}}) {
    const Prop holder = room.Put(std::string(R"({ "name": ")") + name +
                                     R"(", "children": [{ "add": true, "name": "Top", "from": "test/surface" }] })",
                                 {x, 0});
    PartOf<PropParent>(holder, "Top")->ForceAddChild(load, holder->GetTransform()->GetPosition(), /*animate=*/false);
    load = holder;
  }
  room.Drag(load, {4, 0});
  CHECK(!load->GetOwner()->IsActiveInHierarchy());
  CHECK(rider->GetParentProp() == room.Map);
}

TEST("leaving while the can swallows loses nothing, and leaves no effect behind") {
  RoomWithEffect room;
  PutCan(room);
  room.Lift(room.Carry(room.Put("Acorn"), {4, 0}));
  Wait(0.3);
  REQUIRE(room.CountEffects() == 1);
  room.Reopen();
  room.Settle();
  CHECK(room.CountEffects() == 0);
  PartOf<TrashcanComponent>(room.Find("Can"))->TryRetrieveDestroyedProp();
  CHECK(room.Find("Acorn")->GetParentProp() == room.Map);
}

TEST("a drain without an effect takes what it wants at once, and says so before") {
  PlayRoom room;
  const Prop drain = room.Put(NotedProp{"Drain",
                                        R"({ "is": "OnChildLandedDestroyerComponent", "propParent": "#Top",
    "condition": { "is": "IsPropCondition", "checkOtherProp": true, "propCatalogEntry": "catalogs/props/apple" } })",
                                        "",
                                        {},
                                        "test/furniture"}
                                  .ToJson(),
                              {4, 0});
  const Connection heard =
      room.GetBus()->OnWillDestroyProp.Add([](Prop victim, Prop by) { PartOf<Diary>(by)->Note(victim); });
  for (const char* thing : {"Acorn", "Apple"}) room.Drag(room.Put(thing), {4, 0});
  CHECK(Diary::Take(drain) == "Apple");
  CHECK(room.Count("Acorn") == 1);
  CHECK(room.Count("Apple") == 0);
}

}  // namespace Testing::DestroyersTest
