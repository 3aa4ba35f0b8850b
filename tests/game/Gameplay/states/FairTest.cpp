#include <set>

#include "engine/graphics/SpriteRenderer.h"
#include "tests/support/PlayRoom.h"

namespace Testing::FairTest {

int OrderOf(Prop prop, std::string_view path) { return PartOf<SpriteRenderer>(prop, path)->GetSortingOrder(); }
Vector2 Above(Prop prop, Vector2 offset) { return Vector2(prop->GetTransform()->GetPosition()) + offset; }

TEST("buttons choose the splash pool's show, and only a thing held over the spout brings the geyser") {
  PlayRoom room;
  const Prop pool = room.Put("SplashPool");
  room.Tap(room.Put("StarsPoolButton", {5, 0}));
  CHECK(StateOf(pool) == "Stars");
  room.Tap(Above(pool, {2.4f, 0.8f}));
  CHECK(StateOf(pool) == "Drops");

  room.Carry(room.Put("Teddy", {-5, 0}), Above(pool, {0, 3}));
  CHECK(StateOf(pool) == "Drops");
  Wait(0.8);
  CHECK(StateOf(pool) == "Geyser");
  SUBCASE("it dies down") {
    Wait(2.4);
    CHECK(StateOf(pool) == "Drops");
  }
  SUBCASE("the pool answers after a visit that ended in it") {
    room.Reopen();
    room.Tap(room.Find("StarsPoolButton"));
    CHECK(StateOf(room.Find("SplashPool")) == "Stars");
  }
}

TEST("the whale swims and blows in water only") {
  PlayRoom room;
  const Prop pool = room.Put("SplashPool"), whale = room.Put("Whale", {5, 0});
  room.Tap(whale);
  CHECK(StateOf(whale) == "Dry");

  room.Drag(whale, Above(pool, {1.4f, 0.55f}));
  CHECK(StateOf(whale) == "Swimming");
  CHECK(OrderOf(whale, "Picture") > OrderOf(pool, "Spout"));
  room.Tap(whale);
  CHECK(StateOf(whale) == "Blowing");
  room.Carry(whale, {5, 0});
  CHECK(StateOf(whale) == "Dry");
}

TEST("the ladybird runs on the ground, stops in the hand, and won't run off a table") {
  PlayRoom room;
  const Prop table = room.Put("LowTable", {5, 0}), ladybird = room.Put("Ladybird");
  const Ref<Transform> picture = ladybird->GetTransform()->Find("Picture");
  room.Tap(ladybird);
  Wait(1.5);
  CHECK(picture->GetLocalPosition().x < -1.5f);
  CHECK(picture->GetLocalScale().x < 0);

  room.Drag(ladybird, Above(table, {0, 2}));
  REQUIRE(ladybird->GetParentProp() == table);
  CHECK(picture->GetLocalPosition().x == 0);
  CHECK(picture->GetLocalScale().x > 0);
  CHECK(PartOf<SpriteRenderer>(ladybird, "Shadow")->IsEnabled());
  room.Tap(ladybird);
  CHECK(StateOf(ladybird) == "Resting");
}

TEST("the blower lets go of a ball that is taken out of its stream") {
  PlayRoom room;
  const Prop blower = room.Put("Blower"), ball = room.Put("RedStarBall", {4, 0});
  room.Drag(ball, Above(blower, {0, 2.5f}));
  REQUIRE(ball->GetParentProp() == blower);

  const int finger = room.Carry(ball, Above(blower, {0, 2.2f}));
  room.CarryOn(finger, ball, {4, 0});
  room.Lift(finger);
  room.Settle();
  CHECK(ball->GetParentProp() == room.Map);
}

TEST("a ball falls into any pocket of the board, whose lamp shines while it is there") {
  PlayRoom room;
  const Prop board = room.Put("BallBoard"), ball = room.Put("RedStarBall", {4, 0});
  std::set<std::string> pockets;
  for (int i = 0; i < 8; ++i) {
    room.Drag(ball, Above(board, {0, 4.6f}));
    const std::string pocket = ball->GetParentSurface()->GetName();
    pockets.insert(pocket);
    for (const std::string name : {"Red", "Yellow", "Green", "Blue"}) {
      const Color lamp = PartOf<SpriteRenderer>(board, "Pockets/" + name + "/Front")->GetColor();
      CHECK((lamp != Color()) == (name == pocket));
    }
  }
  CHECK(pockets.size() > 2);
}

TEST("the mole has a carrot to give only while he is out") {
  PlayRoom room;
  const Prop hill = room.Put("Molehill");
  const auto pullAt = [&](float height) {
    const int finger = room.Press(Above(hill, {0, height}));
    room.Move(finger, {2, 0});
    room.Move(finger, {4, 0});
    room.Lift(finger);
    room.Settle();
  };
  const auto isOut = [&] { return hill->GetTransform()->Find("Mole")->GetLocalPosition().y > 0; };
  pullAt(0.2f);
  CHECK(room.Count("Carrot") == 0);

  room.Tap(Above(hill, {0, 0.2f}));
  Wait(3);
  CHECK(isOut());
  pullAt(1);
  CHECK(room.Count("Carrot") == 1);
  CHECK_FALSE(isOut());
  pullAt(0.2f);
  CHECK(room.Count("Carrot") == 1);

  room.Tap(Above(hill, {0, 0.2f}));
  Wait(0.5);
  CHECK(isOut());
  room.Tap(Above(hill, {0, 1}));
  Wait(1);
  CHECK_FALSE(isOut());
}

TEST("rings pass round the giraffe's neck, each over the one before") {
  PlayRoom room;
  const Prop giraffe = room.Put("RingGiraffe"), red = room.Put("RedRing", {3, 0}), blue = room.Put("BlueRing", {5, 0});
  for (const Prop& ring : {red, blue}) room.Drag(ring, Above(giraffe, {0, 3.2f}));
  CHECK(red->GetParentSurface()->GetName() == "Bottom");
  CHECK(OrderOf(red, "Picture/Far") < OrderOf(giraffe, "Picture"));
  CHECK(OrderOf(giraffe, "Picture") < OrderOf(red, "Picture"));
  CHECK(OrderOf(red, "Picture") < OrderOf(blue, "Picture"));
}

}  // namespace Testing::FairTest
