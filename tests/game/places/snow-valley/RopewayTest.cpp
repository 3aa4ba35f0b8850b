#include "engine/math/Math.h"
#include "engine/queries/Collider.h"
#include "game/places/snow-valley/RopewayComponent.h"
#include "tests/support/PlayRoom.h"

namespace RopewayTest {

using namespace Testing;

/// Its path is 12 long: 7 level from (-6, 2), then 5 up to (5, 5). Riders get off at 2 and at 9.
struct Cableway : PlayRoom {
  explicit Cableway(int carts, const std::string& nodes = R"("#A", "#B", "#C")") {
    Put(R"({ "name": "Lift", "from": "test/furniture", "components": [
      { "add": true, "is": "RopewayComponent", "cartsParent": "#Cable", "absoluteMovementSpeed": 2,
        "pathNodes": [)" +
            nodes + R"(], "dropOffPoints": [2, 9], "visibilityRange": [1, 11] }],
      "children": [{ "name": "Top", "remove": true }, { "add": true, "name": "Cable", "components": [{ "is": "Surface" }] },
        { "add": true, "name": "A", "at": [-7, 5] }, { "add": true, "name": "B", "at": [0, 5] },
        { "add": true, "name": "C", "at": [4, 8] }] })",
        {1, GroundY});
    for (int i = 0; i < carts; ++i) {
      PartOf<PropParent>(Find("Lift"), "Cable")->ForceAddChild(Spawn("BlueGondola"), {0, -1, 0}, true);
      Settle();
    }
    Reopen();
  }

  Ref<RopewayComponent> GetRopeway() const { return Find("Lift")->GetTag<RopewayComponent>(); }
  Prop GetCart(int index) const { return Find("Lift")->GetChildren()[index]; }
  float GetSwing() const { return DeltaAngle(0, GetCart(0)->GetTransform()->GetLocalEulerAngles().z); }
};

TEST("carts spread evenly along the path, and go round in both directions") {
  Cableway lift(4);
  CHECK(IsNear(PlaceOf(lift.GetCart(0)), {-3, 2}));
  CHECK(IsNear(PlaceOf(lift.GetCart(1)), {0, 2}));
  CHECK(IsNear(PlaceOf(lift.GetCart(2)), {2.6f, 3.2f}));

  lift.GetRopeway()->SetMovementDirection(1);
  Step(120);
  CHECK(IsNear(PlaceOf(lift.GetCart(0)), {1, 2}));
  CHECK(IsNear(PlaceOf(lift.GetCart(2)), {-5, 2}));
  lift.GetRopeway()->SetMovementDirection(-1);
  Step(60);
  CHECK(IsNear(PlaceOf(lift.GetCart(2)), {4.2f, 4.4f}));
}

TEST("a ropeway resumes its saved direction, without a swing") {
  Cableway lift(4);
  for (const int direction : {-1, 1, 0}) {
    CAPTURE(direction);
    lift.GetRopeway()->SetMovementDirection(direction);
    const float before = lift.GetRopeway()->GetPositionOnPath(1);
    lift.Reopen();
    Step(30);
    CHECK(lift.GetRopeway()->GetPositionOnPath(1) - before == doctest::Approx(direction).epsilon(0.1));
    CHECK(lift.GetSwing() == 0);
  }
}

TEST("carts swing back at a start and on at a stop, but not anew early in a swing") {
  Cableway lift(4);
  lift.GetRopeway()->SetMovementDirection(1);
  Wait(0.3);
  CHECK(lift.GetSwing() < -3);
  Wait(2.5);
  CHECK(lift.GetSwing() == 0);

  lift.GetRopeway()->SetMovementDirection(0);
  Wait(0.1);
  lift.GetRopeway()->SetMovementDirection(1);
  Wait(0.2);
  CHECK(lift.GetSwing() > 3);
}

TEST("riders fall off at the limit that their cart heads for, beyond which it can't be tapped") {
  int direction = 1;
  SUBCASE("up") {}
  SUBCASE("down") { direction = -1; }
  Cableway lift(2);
  const Prop rider = lift.Put("Rider", {0, 0});
  REQUIRE(rider->GetParentProp() == lift.GetCart(0));
  CHECK(PartOf<Collider>(lift.GetCart(0), "Picture")->IsEnabled());

  lift.GetRopeway()->SetMovementDirection(direction);
  Wait(direction > 0 ? 1.4 : 1.9);
  CHECK(rider->GetParentProp() == lift.GetCart(0));
  Wait(0.2);
  CHECK(rider->GetParentProp() == lift.Map);
  CHECK(rider->GetTransform()->GetEulerAngles().z == 0);
  CHECK(!PartOf<Collider>(lift.GetCart(0), "Picture")->IsEnabled());
  CHECK(PartOf<PropParent>(lift.GetCart(0), "Seats")->GetOwner()->IsActiveInHierarchy());
  Wait(direction > 0 ? 1.1 : 0.6);
  CHECK(!PartOf<PropParent>(lift.GetCart(0), "Seats")->GetOwner()->IsActiveInHierarchy());
}

TEST("a ropeway without a length doesn't move") {
  std::string nodes;
  SUBCASE("two nodes in one place") { nodes = R"("#A", "#A")"; }
  SUBCASE("no nodes") {}
  Cableway lift(1, nodes);
  for (const int direction : {1, -1}) {
    lift.GetRopeway()->SetMovementDirection(direction);
    Step(5);
    CHECK(IsNear(PlaceOf(lift.GetCart(0)), {0, -1}));
  }
}

}  // namespace RopewayTest
