/*
 * Lets plants be replaced, sown and picked in a PlayRoom, and reopens the room in between to see
 * what a saved game brings back. MakePlant writes the JSON of a plant with a
 * SpawnReplacerComponent, and the tests count props by name, so that a follower that is missing or
 * there twice shows up.
 */
#include "game/Gameplay/Tags/Farm/SpawnReplacerComponent.h"
#include "tests/support/AuthoredField.h"
#include "tests/support/Diary.h"

namespace Testing::FarmTest {

/// The follower appears after 0.5 seconds, the old plant goes after 1.
constexpr const char* Wilting = R"({ "name": "Wilting", "components": [
  { "is": "TimelineDirector", "timelineBinder": { "timelineAsset": { "is": "TimelineAsset", "duration": 1,
    "markers": [{ "is": "TimelineBookmark", "name": "Spawn", "at": 0.5, "onReach": "Continue" }] } } }] },)";

std::string MakePlant(const std::string& name, const std::string& replacer, const std::string& children = "") {
  // The text of the replacer goes in just before the closing brace of its component. It can
  // therefore add fields, or close the component and open another, as the bed does below.
  return NotedProp{name, R"({ "is": "SpawnReplacerComponent")" + replacer + " }", children, {}, "test/furniture"}
      .ToJson();
}

TEST("a plant gives way to its next stage: one of them is there after a restart at any moment") {
  // One moment before the follower comes at 0.5, one while both plants are there, and one after
  // the old plant has gone at 1.
  for (const double leaving : {0.2, 0.7, 1.5}) {
    SUBCASE(std::to_string(leaving).c_str()) {
      PlayRoom room;
      const Prop sprout = room.Define(MakePlant("Sprout", ""));
      const Prop seed = room.Put(MakePlant("Seed", R"(, "timelineDirector": "#Wilting")", Wilting), {2, 0});
      const auto replacer = PartOf<SpawnReplacerComponent>(seed);
      replacer->SetPropToSpawn(sprout);
      replacer->Spawn();
      Wait(leaving / 2);
      // A second call halfway, while the first is still at work or done, must not bring a second
      // follower.
      replacer->Spawn();
      Wait(leaving / 2);

      room.Reopen();
      CHECK(room.Count("Seed") == (leaving < 0.5 ? 1 : 0));
      CHECK(room.Count("Sprout") == (leaving < 0.5 ? 0 : 1));
      Wait(2);
      CHECK(room.Count("Seed") + room.Count("Sprout") == 1);
      if (leaving > 0.5) CHECK(IsNear(PlaceOf(room.Find("Sprout")), {2, -3}));
    }
  }
}

TEST("a packet that is held over a bed sows it once, and stays in the hand") {
  PlayRoom room;
  const std::string bed = MakePlant("Bed", R"( }, { "is": "FarmRaycastTargetSpawnerComponent", "spawnReplacer": "#")",
                                    R"({ "name": "Soil", "from": "test/target", "at": [0, 1], "components": [
      { "add": true, "is": "TimedPotentialDropHandler", "timedEvents": [
        { "Time": 0.5, "Event": { "target": "#/", "call": "TrySpawn" } }] }] })");
  const Prop packet = room.Put(
      R"({ "name": "Packet", "components": [{ "add": true, "is": "FarmRaycastSourceSpawnerComponent" }] })", {-3, 0});
  // The sprout is a copy of the bed under another name, soil included, so it could be sown as
  // well. That makes the second visit of the packet below a real trial.
  const Prop sprout = room.Define(std::string(bed).replace(bed.find("Bed"), 3, "Sprout"));
  FieldOf<Prop>(*packet->GetTags().GetAll().Last(), "_propToSpawn") = sprout;
  room.Put(bed, {2, 0});

  const int finger = room.Carry(packet, {2, 0});
  Wait(1);
  REQUIRE(room.Count("Sprout") == 1);
  CHECK(room.Count("Bed") == 0);
  const Prop sown = room.Find("Sprout");
  room.CarryOn(finger, packet, {-3, 0});
  room.CarryOn(finger, packet, {2, 0});
  Wait(1);
  CHECK(room.Find("Sprout") == sown);
  CHECK(packet->GetMovableComponent()->IsDragActive());
}

TEST("a fruit plant tells when the last fruit is picked, and again when it was saved before its follower came") {
  PlayRoom room;
  const std::string twig = R"({ "name": "Twig", "from": "test/surface", "at": [0, 1], "components": [
    { "add": true, "is": "SpawnerComponent", "mode": "SpawnSpecificProp", "propToSpawn": "templates/props/apple",
      "targetSurface": "#", "animated": false }] })";
  const Prop tree = room.Put(NotedProp{"Tree",
                                       R"({ "is": "FarmPlantComponent",
    "onAllChildrenRemoved": { "call": "Note", "with": "bare" } })",
                                       twig,
                                       {},
                                       "test/furniture"}
                                 .ToJson(),
                             {2, 0});
  REQUIRE(room.Count("Apple") == 1);
  room.Reopen();
  // Still one apple: the twig must not grow another beside the saved one, and a plant that has its
  // fruit must note nothing on loading.
  REQUIRE(room.Count("Apple") == 1);
  Wait(0.1);
  CHECK(Diary::Take(room.Find("Tree")) == "");

  room.Drag(room.Find("Apple"), {-3, 0});
  CHECK(Diary::Take(room.Find("Tree")) == "bare");
  room.Reopen();
  Wait(0.1);
  // The tree was saved bare and still stands there, so it has to tell once more, or its follower
  // would never come.
  CHECK(Diary::Take(room.Find("Tree")) == "bare");
  CHECK(room.Count("Apple") == 1);
}

}  // namespace Testing::FarmTest
