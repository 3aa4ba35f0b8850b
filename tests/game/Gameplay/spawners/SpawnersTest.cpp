#include <regex>
#include <set>

#include "engine/math/Math.h"
#include "game/Gameplay/spawners/SpawnerComponent.h"
#include "game/Gameplay/spawners/StockSpawners.h"
#include "game/data/props/PropCatalogEntry.h"
#include "tests/support/Diary.h"

namespace Testing::SpawnersTest {

constexpr const char* Slot = R"({ "name": "Slot", "at": [2, 1], "components": [{ "is": "SnapPoint" }] })";

/// Furniture at (1, -3), with its top at y = -1.
Prop PutMachine(PlayRoom& room, const std::string& components, const std::string& children = Slot) {
  return room.Put(NotedProp{"Machine", components, children, {}, "test/furniture"}.ToJson(), {1, 0});
}

TEST("a spawner puts its prop where content says") {
  const struct {
    std::string Fields, Parent;
    Vector2 Place;
  } cases[] = {
      {R"("targetSurface": "#Top", "baseOffset": [0, 2])", "Machine", {1, -1}},
      {R"("targetSurface": "#Top", "spawnOnGroundSurface": true)", "Room", {1, -3}},
      {R"("animated": false)", "Room", {1, -3}},
      {R"("targetSurface": "#Top", "baseOffset": [3, 0], "fallDown": true)", "Room", {4, -3}},
  };
  for (const auto& [fields, parent, place] : cases) {
    SUBCASE(fields.c_str()) {
      PlayRoom room;
      const Prop machine = PutMachine(room, R"({ "is": "SpawnerComponent", "mode": "SpawnSpecificProp",
      "propToSpawn": "templates/props/egg", "onPropSpawned": { "call": "Note" }, )" +
                                                fields + " }");
      PartOf<SpawnerComponent>(machine)->Spawn();
      room.Settle();
      REQUIRE(Diary::Take(machine) == "Egg");
      CHECK(room.Find("Egg")->GetParentPropName() == parent);
      CHECK(room.Find("Egg")->GetSpawnSource() == PropSpawnSource::PropSpawner);
      CHECK(IsNear(PlaceOf(room.Find("Egg")), place));
    }
  }
}

TEST("chance chooses from a list, within a range, and by weight") {
  PlayRoom room;
  const Prop machine = PutMachine(room, R"(
    { "is": "SpawnerComponent", "mode": "SpawnRandomPropFromList", "dontSetSpawnSource": true, "animated": false,
      "spawnableProps": ["templates/props/egg", "templates/props/apple"], "useRandomPositionOffset": true, "randomRange": [2, 0] },
    { "is": "RandomSpawnerComponent", "spawnLocation": "#Slot", "propsWithWeights": [
      { "prop": "catalogs/props/milk", "weight": 1 }, { "prop": "catalogs/props/egg" }, { "prop": "catalogs/props/ball", "weight": 3 }] })");
  for (int i = 0; i < 16; ++i) PartOf<SpawnerComponent>(machine)->Spawn();
  CHECK(room.Count("Egg") * room.Count("Apple") > 0);
  std::set<float> places;
  for (Prop egg : room.FindAll("Egg")) places.insert(PlaceOf(egg).x);
  CHECK((places.size() > 1 && *places.begin() >= -1 && *places.rbegin() <= 3));
  CHECK(room.Find("Egg")->GetSpawnSource() == PropSpawnSource::None);

  const auto lottery = PartOf<RandomSpawnerComponent>(machine);
  std::map<std::string, int> wins;
  for (int i = 0; i < 1000; ++i) ++wins[lottery->GetRandomProp()->GetId().ToString()];
  CHECK(wins["Egg"] == 0);
  CHECK(wins["Milk"] == doctest::Approx(250).epsilon(0.2));
  lottery->SpawnRandomProp();
  room.Settle();
  CHECK(distance(PlaceOf(room.Map->GetChildren().Last()), Vector2(3, -3)) < 1.5f);  // eggs lie there
}

TEST("a tap fills a slot; a full one does nothing, or pushes the old prop out") {
  for (const std::string waits : {"true", "false"}) {
    SUBCASE(waits.c_str()) {
      PlayRoom room;
      const Prop machine =
          PutMachine(room, R"({ "is": "TappableSpawnerComponent", "propsToSpawn": ["templates/props/egg"],
      "targetSnapPoint": "#Slot", "offset": [2, 3], "dropMinRandomOffset": [1, 0], "dropMaxRandomOffset": [1, 0],
      "disableOnContainerOccupied": )" +
                               waits + " }");
      for (int i = 0; i < 2; ++i) {
        room.Tap(machine);
        room.Settle();
      }
      const List<Prop> eggs = room.FindAll("Egg");
      REQUIRE(eggs.Count() == (waits == "true" ? 1 : 2));
      CHECK(machine->GetChildren().Count() == 1);
      CHECK(IsNear(PlaceOf(eggs.Last()), {3, -2}));
      if (waits == "false") CHECK(IsNear(PlaceOf(eggs.First()), {4, -3}));
    }
  }
}

TEST("a slot that catches all that falls over it still loses its old prop to the new one, and the room keeps both") {
  PlayRoom room;
  const Prop machine = PutMachine(room, R"({ "is": "TappableSpawnerComponent", "targetSnapPoint": "#Slot",
    "propsToSpawn": ["templates/props/egg"], "offset": [2, 3], "disableOnContainerOccupied": false })",
                                  R"({ "name": "Slot", "from": "test/target", "at": [2, 1], "components": [
      { "add": true, "is": "SnapPoint" }] })");
  for (int i = 0; i < 2; ++i) {
    room.Tap(machine);
    room.Settle();
  }
  CHECK(room.Count("Egg") == 2);
  CHECK(room.Find("Egg")->GetParentProp() == room.Map);
  CHECK(machine->GetChildren().Count() == 1);
}

TEST("a timed spawner offers the next prop a while after the last was taken, and only what was taken is saved") {
  PlayRoom room;
  const Prop machine = PutMachine(room, R"({ "is": "TimedSpawnerComponent", "targetSurface": "#Slot", "offset": [2, 1],
    "propsToSpawn": ["templates/props/plate", "templates/props/egg"], "spawnInterval": 2, "disableInBuilderMode": true,
    "blockSavingOnlyOnTargetSurface": true, "onPropSpawned": { "call": "Note" } })",
                                  R"({ "name": "Slot", "components": [{ "is": "SnapPoint",
      "onChildRemoved": { "target": "#:TimedSpawnerComponent", "call": "SetEnabled", "with": true } }] })");
  Wait(3);
  CHECK(Diary::Take(machine) == "Plate");
  CHECK(room.Put("Acorn", {3, 0})->GetParentProp() == room.Map);

  room.Drag(room.Find("Plate"), {1, 0});
  CHECK(room.Put("Chestnut", {1, 1})->GetParentProp() == room.Find("Plate"));
  CHECK(room.Find("Plate")->GetSpawnSource() == PropSpawnSource::PropSpawner);
  room.Session->SetBuilderModeActive(true);
  Wait(3);
  room.Session->SetBuilderModeActive(false);
  Wait(0.2);
  CHECK(Diary::Take(machine) == "");
  Wait(0.5);
  CHECK(Diary::Take(machine) == "Egg");

  room.Reopen();
  CHECK(room.Count("Egg") == 0);
  CHECK(room.Count("Plate") == 2);
}

TEST("a new tree bears its fruit at other places, so many at once, and the rest one by one") {
  PlayRoom room;
  std::string points, twigs;
  for (const std::string n : {"1", "2", "3", "4"}) {
    points += R"({ "name": "Point)" + n + R"(", "components": [{ "is": "SnapPoint" }] },)";
    twigs += R"({ "name": "Twig)" + n + R"(", "at": [)" + n + ", 3] },";
  }
  PutMachine(
      room, R"({ "is": "SpawnPropOnRandomLocationsComponent", "spawnToSurface": "#Crown", "spawnAtStart": true,
    "possibleLocations": ["#Twig1", "#Twig2", "#Twig3", "#Twig4"], "maxSpawnCount": 2, "spawnProp": "catalogs/props/apple",
    "spawnInterval": 1 })",
      twigs +
          R"({ "name": "Crown", "from": "test/target", "components": [{ "add": true, "is": "SnapContainer" }], "children": [)" +
          std::regex_replace(points, std::regex("\"name\""), "\"add\": true, \"name\"") + "] }");
  CHECK(room.Count("Apple") == 2);

  PartOf<SpawnPropOnRandomLocationsComponent>(room.Find("Machine"))->SpawnSequentially(true);
  Wait(0.9);
  CHECK(room.Count("Apple") == 3);
  Wait(0.2);
  std::set<int> places;
  for (Prop apple : room.FindAll("Apple")) places.insert(RoundToInt(PlaceOf(apple).x));
  CHECK(places == std::set{2, 3, 4, 5});
}

TEST("a new letter box has its first item, and the next at each visit after it was emptied") {
  const std::string three = R"(["catalogs/props/egg", "catalogs/props/apple", "catalogs/props/milk"])";
  const struct {
    std::string Items, FirstOnlyOnce, SavedIndex, Visits;
  } cases[] = {
      {three, "false", "-1", "Egg Apple Milk Egg "},         {three, "true", "-1", "Egg Apple Milk Apple "},
      {three, "false", "1", "Milk Egg Apple Milk "},         {three, "false", "-7", "Egg Apple Milk Egg "},
      {three, "false", "2147483647", "Egg Apple Milk Egg "}, {R"(["catalogs/props/egg"])", "true", "-1", "Egg "},
  };
  for (const auto& [items, firstOnlyOnce, savedIndex, expected] : cases) {
    SUBCASE((items + firstOnlyOnce + savedIndex).c_str()) {
      PlayRoom room;
      const Prop box =
          PutMachine(room, R"({ "is": "OneTimePerSessionPropSpawner", "snapPoint": "#Slot", "availableItems": )" +
                               items + R"(, "spawnFirstItemOnlyOnFirstSceneEnter": )" + firstOnlyOnce + " }");
      REQUIRE(box->GetChildren().Count() == 1);
      CHECK(box->GetChildren().First()->GetId() == "Egg");
      room.GetLifeTime()->Despawn(box->GetChildren().First());
      room.Reopen(std::regex_replace(room.Save(), std::regex("\"lsI\":0"), "\"lsI\":" + savedIndex));

      std::string visits;
      for (int i = 0; i < 4; ++i) {
        room.Reopen();  // with the item still there
        for (Prop item : room.Find("Machine")->GetChildren().Clone()) {
          visits += item->GetId().ToString() + " ";
          room.GetLifeTime()->Despawn(item);
        }
      }
      CHECK(visits == expected);
    }
  }
}

}  // namespace Testing::SpawnersTest
