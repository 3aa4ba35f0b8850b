#include "engine/math/Math.h"
#include "engine/queries/Collider.h"
#include "game/Gameplay/landing/Sight.h"
#include "game/places/snow-valley/SlopeBehaviourComponent.h"
#include "tests/game/Gameplay/characters/People.h"
#include "tests/support/Diary.h"

namespace SlopeTest {

using namespace Testing;

constexpr int Skiing = 41;

/// From 3 units up at one side, 8 across and 6 down to the ground at the other. It catches within 1.5 of that line.
struct Hill : PlayRoom {
  explicit Hill(const std::string& fields = "", bool risesToRight = false) {
    const std::string side = risesToRight ? "-" : "";
    const std::string other = risesToRight ? "" : "-";
    Put(R"({ "name": "Hill", "from": "test/furniture", "children": [{ "name": "Top", "remove": true },
      { "add": true, "name": "Slope", "at": [0, 3], "components": [{ "is": "Surface" }, { "is": "RaycastTarget" },
        { "is": "PolygonCollider", "points": [[)" +
            other + "5, 3.75], [" + other + "5, 1.5], [" + side + "1, -2.5], [" + side + R"(3.3, -2.5]] },
        { "is": "SlopeBehaviourComponent", "slopeStart": "#Start", "slopeEnd": "#End", "acceleration": 2,
          "maxOffsetFromCenter": 0.5, "triggerSqrDistance": 1, "slopedToRight": )" +
            (risesToRight ? "true" : "false") + R"(,
          "cameraFollowCondition": { "is": "AlwaysFalseCondition" }, )" +
            fields + R"(
          "rollCondition": { "is": "PropHasTagCondition", "checkOtherProp": true, "tagType": "SlopeRollComponent" } }],
        "children": [{ "name": "Start", "at": [)" +
            other + R"(4, 3] }, { "name": "End", "at": [)" + side + "4, -3] }] }] }",
        {0, GroundY});
  }

  Ref<PropParent> GetSlope() const { return PartOf<PropParent>(Find("Hill"), "Slope"); }

  /// It has just landed.
  Prop Start(Prop prop, Vector2 place) {
    prop->GetTransform()->SetPosition({place, 0});
    GetSlope()->ForceAddChild(prop, {place, 0}, true);
    while (prop->IsFallingDown()) Step();
    return prop;
  }
  Prop Start(std::string_view what, Vector2 place) { return Start(Spawn(what), place); }

  /// To the left of the way down.
  static float OffsetOf(Prop prop) { return dot(PlaceOf(prop), Vector2(0.6f, 0.8f)); }
  static float WayOf(Prop prop) { return dot(PlaceOf(prop) - Vector2(-4, 3), Vector2(0.8f, -0.6f)); }
};

TEST("things run down a slope ever faster, each to the foot, and characters stay") {
  Hill hill;
  const Prop amos = hill.Start(PutCharacter(hill, "Amos", {-8, -3}), {0, 0});
  const Prop first = hill.Start("First", {3.2f, -2.4f});
  const Prop twin = hill.Start("Twin", {3.2f, -2.4f});
  const Prop last = hill.Start("Last", {-4, 3});

  Wait(1);
  CHECK(Hill::WayOf(last) == doctest::Approx(1).epsilon(0.03));
  Wait(1);
  CHECK(Hill::WayOf(last) == doctest::Approx(4).epsilon(0.03));
  Wait(2);
  for (Prop prop : {first, twin, last}) {
    CHECK(distance(PlaceOf(prop), Vector2(4, -3)) < 1.5f);
    CHECK(!Sight(hill.Session).IsLost(prop, 0.3f));  // beside one another
  }
  CHECK(IsNear(PlaceOf(amos), {0, 0}));
}

TEST("a prop weaves about the line, never farther than the slope allows") {
  Hill hill(R"("minMaxAmplitude": [2, 3], "minMaxWaveLength": [0.5, 0.6],)");
  const Prop toy = hill.Start("Toy", {-4.6f, 2.2f});
  Step();
  float least = 0;
  float most = 0;
  for (int frame = 0; frame < 400; ++frame, Step()) {
    least = std::min(least, Hill::OffsetOf(toy));
    most = std::max(most, Hill::OffsetOf(toy));
  }
  CHECK(least == doctest::Approx(-0.5).epsilon(0.01));
  CHECK(most == doctest::Approx(0.5).epsilon(0.01));
}

TEST("what is restored on a slope runs on, and what is only put there doesn't") {
  Hill hill;
  const Prop placed = hill.Spawn("Placed");
  hill.GetSlope()->ForceAddChild(placed, {0, 0, 0}, false);
  Wait(0.5);
  CHECK(IsNear(PlaceOf(placed), {0, 0}));

  hill.Reopen();
  Wait(1);
  CHECK(Hill::WayOf(hill.Find("Placed")) == doctest::Approx(6).epsilon(0.03));
}

TEST("a snowball rolls, and takes nothing until it rests") {
  Hill hill;
  const Prop ball = hill.Start("Snowball", {-4, 3});
  Wait(1);
  const float turn = DeltaAngle(0, PartOf<Transform>(ball, "Picture/Roll")->GetLocalEulerAngles().z);
  CHECK(turn == doctest::Approx(-Hill::WayOf(ball) / 0.78f * RadiansToDegrees).epsilon(0.02));
  CHECK(!PartOf<Collider>(ball, "Top")->IsEnabled());
  Wait(3);
  CHECK(PartOf<Collider>(ball, "Top")->IsEnabled());
}

TEST("a flag answers those that pass, once in its period") {
  Hill hill;
  const Prop flag = hill.Spawn(NotedProp{.Name = "Flag",
                                         .Components = R"(
    { "add": true, "is": "SlopeStaticObjectBehavior", "minTriggerPeriod": 2, "onPassedBy": { "call": "Note" } })",
                                         .From = "test/furniture"}
                                   .ToJson());
  hill.GetSlope()->ForceAddChild(flag, {0, 0, 0}, false);
  for (int run = 0; run < 2; ++run) {
    hill.Start("One", {-2, 1.5f});
    hill.Start("Other", {-2.4f, 1.8f});
    Wait(1);
    CHECK(Diary::Take(flag) == "");
    Wait(2.5);
    CHECK(Diary::Take(flag) == "Flag");
  }
}

TEST("skis point downhill, carry their rider to the foot, glide out and rest on the ground") {
  bool risesToRight = false;
  SUBCASE("down to the right") {}
  SUBCASE("down to the left") { risesToRight = true; }
  const float side = risesToRight ? -1 : 1;
  Hill hill("", risesToRight);
  const Prop skis = hill.Put("Skis", {-8, -3});
  const Prop amos = PutCharacter(hill, "Amos", {-8, 0});
  REQUIRE(amos->GetParentProp() == skis);
  if (!risesToRight) skis->MirrorProp(true);

  hill.Start(skis, {-4 * side, 3});
  Wait(0.5);
  CHECK(skis->IsMirrored() == risesToRight);
  CHECK(IsNear(skis->GetTransform()->TransformDirection({1, 0, 0}), {0.8f * side, -0.6f}));
  CHECK(IsInState(amos, "Ski"));

  Wait(4);
  CHECK(skis->GetParentSurface() == hill.Session->GetGroundSurface());
  CHECK(distance(PlaceOf(skis), Vector2(6 * side, -3)) < 0.15f);
  CHECK(IsNear(skis->GetTransform()->TransformDirection({1, 0, 0}), {side, 0}));
  CHECK(amos->GetParentProp() == skis);
  CHECK(ControllerOf(amos)->GetActionIndex() == -1);
}

TEST("skis and their rider can be lifted at any moment of the ride") {
  Hill hill;
  const Prop skis = hill.Put("Skis", {-8, -3});
  const Prop amos = PutCharacter(hill, "Amos", {-8, 0});
  for (const bool liftsRider : {false, true}) {
    for (const float seconds : {0.1f, 1.0f, 1.55f}) {  // at last they glide out
      CAPTURE(liftsRider);
      CAPTURE(seconds);
      hill.Start(skis, {2.4f, -1.8f});
      Wait(seconds);
      REQUIRE(skis->GetParentSurface() == hill.GetSlope());
      CHECK((ControllerOf(amos)->GetActionIndex() == Skiing) == (seconds < 1.5f));

      const Prop lifted = liftsRider ? amos : skis;
      const Vector2 grip = liftsRider ? Vector2(0, 2.4f) : Vector2(1.1f, -0.1f);
      const Vector2 place = lifted->GetTransform()->TransformPoint({grip, 0});
      const int finger = hill.Press(place);
      hill.Move(finger, place + Vector2(0, 0.5f));
      hill.CarryOn(finger, lifted, {-5.5f, -2});
      Wait(0.6);
      CHECK(lifted->GetParentSurface() == hill.Session->GetMap()->GetDragParent());
      CHECK(ControllerOf(amos)->GetActionIndex() == -1);
      hill.Lift(finger);
      Wait(2);
      CHECK(PlaceOf(lifted).x == doctest::Approx(-5.5).epsilon(0.02));
      CHECK(lifted->GetTransform()->TransformDirection({0, 1, 0}).y == doctest::Approx(1));
      if (liftsRider) hill.Drag(amos, PlaceOf(skis) + Vector2(0, 1));
      REQUIRE(amos->GetParentProp() == skis);
    }
  }
}

}  // namespace SlopeTest
