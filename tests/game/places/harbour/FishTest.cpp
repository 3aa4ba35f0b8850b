/*
 * Builds fish and a tank from JSON and samples them once a second over 200 seconds against the
 * bounds of the water. MakeFish and PutTank supply the props, and AreInWater is the yardstick: the
 * roaming test requires it at each sample, while the hiding test counts how often it changes. Food
 * and threats are checked against the durations that PutTank sets.
 */
#include <regex>

#include "game/data/props/PropCatalogEntry.h"
#include "game/places/harbour/FishComponent.h"
#include "game/places/harbour/FishManager.h"
#include "tests/support/Diary.h"

namespace Testing::FishTest {

// The component's name is spliced into otherwise equal JSON, so different kinds of fish share
// speeds and states. A food response chance of 100 percent keeps luck out of the feeding test.
std::string MakeFish(const std::string& name, const std::string& component) {
  const std::string timeline =
      R"({ "is": "TimelineDirector", "timelineBinder": { "timelineAsset": { "is": "TimelineAsset", "duration": 1 } } })";
  // The id becomes both the child's name, which references such as "#Slow" look up, and the id of
  // the state. The action is pasted inside the PropState object, so it must be empty or begin with
  // a comma, as plays does.
  const auto state = [&](const std::string& id, const std::string& action) {
    return R"({ "name": ")" + id + R"(", "components": [)" + timeline + R"(, { "is": "PropState", "id": ")" + id +
           "\"" + action + " }] }";
  };
  const std::string plays = R"(, "enterAction": { "timelineDirector": "#" })";
  return NotedProp{
      name,
      R"({ "is": "StateMachineComponent", "allStates": [{ "state": "#Slow" }, { "state": "#Fast" },
      { "state": "#Come" }, { "state": "#Go" }] },
    { "is": "DespawnSignalHandler" },
    { "is": ")" +
          component + R"(", "meshTransform": "#Mesh", "bodyBoundsCollider": "#Body", "animationStateMachine": "#",
      "swimSlowAnimationState": "#Slow", "swimFastAnimationState": "#Fast", "spawnAnimationState": "#Come",
      "despawnAnimationState": "#Go", "destinationPickingRadius": 4, "destinationPickingConeAngleDegrees": 30,
      "roamMovementSpeed": 1, "threatScatterMovementSpeed": 4, "foodAttractMovementSpeed": 3,
      "foodAttractResponseChancePercents": 100 })",
      R"({ "name": "Mesh" }, { "name": "Body", "components": [{ "is": "BoxCollider", "size": [0.6, 0.3] }] },)" +
          state("Slow", "") + "," + state("Fast", "") + "," + state("Come", plays) + "," + state("Go", plays)}
      .ToJson();
}

/// 8 by 4 units, around (0, 0).
Prop PutTank(PlayRoom& room) {
  return room.Put(
      NotedProp{"Tank",
                R"({ "is": "FishManager", "aquariumCollider": "#Water", "propSurface": "#Floor",
      "fishSurface": "#Swimming", "tapThreatDuration": 2, "tapThreatRadius": 1, "propThreatDuration": 3,
      "foodStimulusDuration": 5, "foodStripeWidth": 1 })",
                R"({ "name": "Water", "at": [0, 3], "components": [{ "is": "BoxCollider", "size": [8, 4] }] },
       { "name": "Swimming", "components": [{ "is": "Surface" }] },
       { "name": "Floor", "from": "test/surface", "at": [0, 2.5] })",
                {},
                "test/furniture"}
          .ToJson(),
      {0, 0});
}

/// Of all fish, whether each is in the water now.
bool AreInWater(Ref<FishManager> tank) {
  // The body's extents are added to the distance from the centre, so a fish that sticks out over
  // the edge counts as outside. In water 8 wide, a fish with an extent of 0.3 passes up to 3.7
  // from the centre, plus 0.01 for rounding. A tank without fish gives true.
  const Bounds water = tank->GetAquariumBounds();
  for (Ref<FishComponent> fish : tank->GetFish()) {
    const Vector2 away = glm::abs(fish->GetPosition() - Vector2(water.Center)) + fish->GetBodyExtents();
    if (away.x > water.Extents.x + 0.01f || away.y > water.Extents.y + 0.01f) return false;
  }
  return true;
}

TEST("fish roam the whole tank for minutes, and come to the food") {
  PlayRoom room;
  const Prop carp = room.Define(MakeFish("Carp", "SurfaceFishComponent"));
  const auto tank = PartOf<FishManager>(PutTank(room));
  for (int i = 0; i < 8; ++i) tank->Spawn(carp->GetPropCatalogEntry(), {}, PropSpawnSource::None);
  // The timeline of the Come state lasts 1 s. At 0.5 s and again at 0.8 s the first fish is
  // therefore still arriving, and has to stay on its spot near the right end.
  Wait(0.5);
  const Vector2 start = tank->GetFish()[0]->GetPosition();
  CHECK(start.x > 3);
  Wait(0.3);
  CHECK(tank->GetFish()[0]->GetPosition() == start);

  // These are the extremes of all the fish together, so the checks below ask that the group
  // reaches both sides, not that one fish does.
  float left = 0, right = 0;
  for (int second = 0; second < 200; ++second) {
    Wait(1);
    REQUIRE(AreInWater(tank));
    for (Ref<FishComponent> fish : tank->GetFish()) {
      left = std::min(left, fish->GetPosition().x);
      right = std::max(right, fish->GetPosition().x);
    }
  }
  CHECK(left < -2.5);
  CHECK(right > 2.5);

  tank->HandleFeedButtonPressed({-2, 0});
  // The food lasts 5 s, so it is still there after 4.5 s. Even from x = 3.7 the way to -2 is 5.7
  // units, about 1.9 s at the food speed of 3. The tolerance of Approx grows with the numbers:
  // here it lets x lie between about -3.29 and -1.1.
  Wait(4.5);
  for (Ref<FishComponent> fish : tank->GetFish()) CHECK(fish->GetPosition().x == doctest::Approx(-2).epsilon(0.3));
}

TEST("the button below the harbour's big tank brings food there") {
  PlayRoom room;
  const Prop tank = room.Put("BigTank");
  const Vector2 button = tank->GetTransform()->Find("Front/FeedButton")->GetPosition();
  room.Tap(button);
  CHECK(PartOf<FishManager>(tank)->GetFood().IsValid());
}

TEST("what falls into the water frightens them out of its way, and those that hide come back") {
  PlayRoom room;
  // The key is replaced by four new fields followed by the key itself, which inserts the fields
  // and leaves its value in place.
  const Prop eel = room.Define(std::regex_replace(MakeFish("Eel", "PeriodicallyHidingSurfaceFishComponent"),
                                                  std::regex("\"roamMovementSpeed\""),
                                                  R"("visibleDurationSeconds": 10, "hiddenDurationSeconds": 2,
      "offScreenXOffset": 1, "showHideMovementSpeed": 3, "roamMovementSpeed")"));
  const auto tank = PartOf<FishManager>(PutTank(room));
  for (int i = 0; i < 4; ++i) tank->Spawn(eel->GetPropCatalogEntry(), {}, PropSpawnSource::None);
  int trips = 0, returns = 0;
  bool wereInWater = true;
  for (int second = 0; second < 200; ++second) {
    Wait(1);
    const bool areInWater = AreInWater(tank);
    // One fish outside is enough to make the whole group count as out. Trips and returns take
    // turns, so more than five trips also mean at least five returns.
    trips += wereInWater && !areInWater;
    returns += !wereInWater && areInWater;
    wereInWater = areInWater;
  }
  CHECK(trips > 5);
  CHECK(returns >= trips - 1);

  const Prop acorn = room.Put("Acorn", {0, 1});
  REQUIRE(acorn->GetParentSurface()->GetName() == "Floor");
  CHECK(tank->GetThreat().IsValid());
  // A fallen prop frightens for 3 s in this tank, so the threat has to be over after 3.5 s.
  Wait(3.5);
  CHECK(!tank->GetThreat().IsValid());
}

}  // namespace Testing::FishTest
