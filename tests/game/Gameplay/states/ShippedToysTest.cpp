#include <set>

#include "game/Gameplay/reactions/LandingComponent.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/props/PropCatalog.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/platform/assets/AssetLoader.h"
#include "tests/support/PlayRoom.h"

namespace Testing::ShippedToysTest {

TEST("every shipped prop is found in the state in which it was left") {
  PlayRoom room;
  const auto catalog = CatalogIndex::Instance()->GetPropCatalog();
  for (const Ref<PropCatalogEntry>& entry : catalog->GetEntries()) {
    const std::string id = entry->GetId().ToString();
    if (!entry->GetPrefabReference().RuntimeKeyIsValid()) continue;
    const auto prefab = room.Session->GetAssetLoader()->Load<SceneObject>(entry->GetPrefabReference());
    if (!prefab->GetComponent<StateMachineComponent>() || prefab->GetComponent<MapComponent>()) continue;
    // One swims only in a pool, the other belongs to its station.
    if (id == "Whale" || id == "Scene-SpaceStation-GravityButton") continue;
    INFO(id);

    room.Put(id);
    const auto machine = [&] { return room.Find(id)->GetTag<StateMachineComponent>(); };
    for (int state = 0; machine()->GetSaveEnabled() && state < machine()->GetAllStates().Count(); ++state) {
      machine()->EnterState(machine()->GetAllStates()[state].GetState(), /*force=*/true);
      const int left = machine()->GetCurrentStateIndex();
      room.Reopen();
      CHECK(machine()->GetCurrentStateIndex() == left);
    }
    room.GetLifeTime()->Despawn(room.Find(id));
  }
}

TEST("every shipped prop can be poked and carried") {
  // They ask for the place that they belong to.
  const std::set<std::string> bound = {"AddCharacter", "ChangeCharacter", "Whale", "Scene-SpaceStation-GravityButton",
                                       "FlySign",      "MissionScreen"};
  PlayRoom room;
  room.AddDropOffPoints();
  for (const auto& entry : CatalogIndex::Instance()->GetPropCatalog()->GetEntries()) {
    const std::string id = entry->GetId().ToString();
    if (entry->IsRoot() || !entry->GetPrefabReference().RuntimeKeyIsValid()) continue;
    if (bound.contains(id)) continue;
    INFO(id);
    const Prop prop = room.Put(id);
    int finger = room.Press(prop);
    room.Move(finger, {1, 0});
    // Whatever can land is carried; furniture and fish can't.
    if (prop && prop->HasTag<LandingComponent>()) CHECK(prop->GetMovableComponent()->IsDragActive());
    room.Move(finger, {0, 0});
    room.Lift(finger);
    Wait(0.3);

    if (prop) room.Tap(prop);
    Wait(0.3);
    finger = room.Press({0, -2.5f});
    room.Move(finger, {2, 0});
    Wait(0.3);
    room.Lift(finger);
    if (prop && !prop->IsDespawning()) room.GetLifeTime()->Despawn(prop);
    Step();
  }
}

TEST("a sparkler lights the lantern and the fire, and a snowball puts them out") {
  PlayRoom room;
  const Prop lantern = room.Put("Lantern", {0, 0});
  const Prop fire = room.Put("Campfire", {4, 0});
  const auto holdIntoBoth = [&](const char* id) {
    const Prop prop = room.Put(id, {-4, 0});
    const int finger = room.Carry(prop, {0, -2.6f});
    Wait(0.2);
    room.CarryOn(finger, prop, {4, -2.4f});
    Wait(0.2);
    room.CarryOn(finger, prop, {7, 0});
    room.Lift(finger);
  };
  holdIntoBoth("Sparkler");
  CHECK(StateOf(lantern) == "Burning");
  CHECK(StateOf(fire) == "On");

  // As in a parcel.
  lantern->GetOwner()->SetActive(false);
  Step();
  lantern->GetOwner()->SetActive(true);
  Step();
  CHECK(PartOf<TimelineDirector>(lantern, "Burning")->GetPlayer()->GetState() == GraphPlaybackState::Playing);

  holdIntoBoth("SmallSnowball");
  CHECK(StateOf(lantern) == "Off");
  CHECK(StateOf(fire) == "Off");
}

TEST("what is there anew at each visit makes room once it was taken, or the place would fill up for ever") {
  PlayRoom room;
  const Prop tomato = room.Put("TomatoPlant4", {-4, -3})->GetChildren().First();
  for (const Prop& thing : {tomato, room.Put("Egg"), room.Put("SurpriseParcel", {2, 0})}) {
    CHECK(thing->GetSpawnSource() == PropSpawnSource::None);
    room.Drag(thing, {6, 0});
    CHECK(thing->GetSpawnSource() == PropSpawnSource::PropSpawner);
  }
}

TEST("a blanket takes things only while it is spread, also after a visit") {
  PlayRoom room;
  room.Put("Blanket");
  room.Tap(room.Find("Blanket"));
  Wait(0.5);
  room.Drag(room.Put("Teddy", {-4, 0}), {1, 0});
  room.Reopen();
  const Prop blanket = room.Find("Blanket"), teddy = room.Find("Teddy");
  CHECK(teddy->GetParentProp() == blanket);
  CHECK(teddy->GetOwner()->IsActiveInHierarchy());

  room.Drag(blanket, {5, 0});
  CHECK(StateOf(blanket) == "Folded");
  CHECK(IsNear(PlaceOf(teddy), {1, PlaceOf(teddy).y}));
  room.Drag(teddy, {5, 0});
  CHECK(teddy->GetParentProp() == room.Map);
}

TEST("a pot cooks under its lid only with food in it, also after a visit") {
  PlayRoom room;
  room.Put("Pot");
  const auto tap = [&] {
    room.Tap({0.45f, -2.85f});
    Wait(0.6);
    return StateOf(room.Find("Pot"));
  };
  CHECK(tap() == "Open");
  CHECK(tap() == "Shut");
  tap();
  room.Drag(room.Put("Apple", {-4, 0}), {0, 0});
  room.Tap({-0.85f, -2.5f});  // the lid
  CHECK(StateOf(room.Find("Pot")) == "Cooking");
  room.Reopen();
  CHECK(StateOf(room.Find("Pot")) == "Cooking");
  CHECK(tap() == "Open");
  CHECK(room.Find("Apple")->GetOwner()->IsActiveInHierarchy());
}

}  // namespace Testing::ShippedToysTest
