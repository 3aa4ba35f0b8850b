#include <set>

#include "engine/graphics/Camera.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/Gameplay/touch/SliderComponent.h"
#include "game/data/saved/SavedProp.h"
#include "game/places/play-hall/PaperPlaneComponent.h"
#include "tests/game/Gameplay/characters/Acting.h"
#include "tests/support/PlayRoom.h"

namespace Testing::PlayHallTest {

TEST("a slider follows the finger within its ends, chooses a state by thresholds, and is saved") {
  PlayRoom room;
  Prop lamp = room.Put("SliderLamp");
  const auto state = [&] { return lamp->GetTag<StateMachineComponent>()->GetCurrentStateName(); };
  const auto value = [&] { return lamp->GetTag<SliderComponent>()->GetValue(); };
  const auto atValue = [](float normalized) { return Vector2(0.4f, PlayRoom::GroundY + 0.92f + 1.36f * normalized); };

  const int finger = room.Press(atValue(0.5f));
  for (const auto& [place, expectedValue, expectedState] :
       {std::tuple(3.0f, 2.0, "Full"), {0.6f, 1.2, "Half"}, {-1, 0, "Asleep"}, {0.25f, 0.5, "Low"}}) {
    room.Move(finger, atValue(place));
    CHECK(value() == doctest::Approx(expectedValue).epsilon(0.01));
    CHECK(state() == expectedState);
  }
  room.Lift(finger);
  CHECK(room.Session->GetPotentialDragIds().IsEmpty());

  room.Reopen();
  lamp = room.Find("SliderLamp");
  CHECK(state() == "Low");
  CHECK(IsNear(lamp->GetTransform()->Find("Picture/Front/Knob")->GetPosition(), {0, atValue(0.25f).y}));
  CHECK(lamp->GetTransform()->Find("Picture/Glow")->GetLocalScale().x == doctest::Approx(0.5).epsilon(0.01));
}

/// A folded plane at x = 0, which glides above y = 2.2.
struct Airfield : PlayRoom {
  Prop Plane = Put("PaperPlane");

  Airfield() { Tap(Plane); }

  bool IsGliding() const { return Plane->GetTag<PaperPlaneComponent>()->IsGliding(); }
  /// The finger's last move is to that side.
  void Throw(Vector2 place, float direction) {
    const int finger = Carry(Plane, place);
    const Vector2 pixels = *Plane->GetMovableComponent()->GetActiveDragScreenPosition();
    Move(finger, Session->GetWorldCamera()->ScreenToWorldPoint(pixels) + Vector2(0.2f * direction, 0));
    Step(3);
    Lift(finger);
  }
};

TEST("a plane that is let go high up glides the way that it faces, and then falls") {
  for (const float direction : {-1.0f, 1.0f}) {
    SUBCASE(direction < 0 ? "left" : "right") {
      Airfield field;
      field.Throw({0, 2.1f}, direction);
      CHECK(!field.IsGliding());
      field.Settle();

      field.Throw({0, 4}, direction);
      const Vector2 before = PlaceOf(field.Plane);
      Step();
      const Vector2 way = (PlaceOf(field.Plane) - before) * 3600.0f;
      CHECK(way.x == doctest::Approx(280 * direction).epsilon(0.02));
      CHECK(way.y == doctest::Approx(-190).epsilon(0.02));

      Wait(2);
      CHECK(!field.IsGliding());
      CHECK(PlaceOf(field.Plane).y == doctest::Approx(PlayRoom::GroundY));
      CHECK(PlaceOf(field.Plane).x * direction > 2);
    }
  }
}

TEST("a glide ends at the wall, in a hand, by unfolding and by saving, and the plane finds surfaces afterwards") {
  Airfield field;
  const Prop table = field.Put("LowTable", {-4, 0});
  field.Throw({0, 4.2f}, 1);
  REQUIRE(field.IsGliding());

  SUBCASE("at the wall") {
    field.Plane->GetTransform()->SetPosition({18.5f, 4, 0});
    Wait(1.5);
    CHECK(PlaceOf(field.Plane).x < 18.8f);
    CHECK(PlaceOf(field.Plane).y == doctest::Approx(PlayRoom::GroundY));
  }
  SUBCASE("caught") {
    field.Drag(field.Plane, {-4, 0});
    CHECK(field.Plane->GetParentProp() == table);
  }
  SUBCASE("unfolded") {
    field.Plane->GetTag<StateMachineComponent>()->EnterNextState();
    field.Settle();
    CHECK(PlaceOf(field.Plane).x < 0.3f);
    field.Drag(field.Plane, {-4, 3});
    CHECK(field.Plane->GetParentProp() == table);
    field.Plane->GetTag<StateMachineComponent>()->EnterNextState();
    CHECK(!field.IsGliding());
  }
  SUBCASE("saved") {
    Wait(0.2);
    field.Reopen();
    CHECK(PlaceOf(field.Find("PaperPlane")).y == doctest::Approx(PlayRoom::GroundY));
  }
}

TEST("a drummer drops what it holds for two sticks, which are never saved and stay with the kit") {
  PlayRoom room;
  room.Put("DrumKit", {3, 0});
  const Prop amos = PutCharacter(room, "Amos", {-3, -3});
  const Prop duck = Give(room, amos, "Duck", CharacterHand::Left);
  const auto sticksLieThere = [&] {
    return room.Find("DrumKit")->GetTransform()->Find("Picture/Front/Sticks")->GetOwner()->IsActiveInHierarchy();
  };

  room.Drag(amos, {3, -1.5f});
  CHECK(duck->GetParentProp() == room.Map);
  CHECK(room.Count("Drumstick") == 2);
  CHECK(!sticksLieThere());
  CHECK(room.Save().find("Drumstick") == std::string::npos);

  const int finger = room.Press({3, -0.5f});
  room.Move(finger, {2.5f, -0.5f});
  room.Move(finger, {-3, -0.5f});
  Wait(0.3);
  room.Lift(finger);
  CHECK(room.Count("Drumstick") == 0);
  CHECK(sticksLieThere());
}

TEST("a ball that is dropped or thrown through the hoop scores, a teddy doesn't, and the score is saved") {
  PlayRoom room;
  room.AddDropOffPoints();
  room.Put("ScoreCounter", {-5, 0});
  room.Session->GetGroundSurface()->ForceAddChild(room.Spawn("Hoop"), {3, 1.5f, 0}, /*animate=*/false);
  for (const char* id : {"Basketball", "Teddy", "Ball"}) {
    const Prop prop = room.Put(id, {-2, 0});
    room.Drag(prop, {3.3f, 3});
    room.Settle();
    CHECK(IsNear(PlaceOf(prop), {3, PlayRoom::GroundY}));
    room.GetLifeTime()->Despawn(prop);  // else the next one lands beside it
  }

  // From far, from near, and from right below.
  const Prop amos = PutCharacter(room, "Amos");
  for (const float x : {-3.0f, 0.0f, 2.5f}) {
    room.Drag(amos, {x, -2.5f});
    const Prop ball = Give(room, amos, "Basketball");
    Do(amos, "ThrowBall");
    CHECK(WaitUntilIdle(amos));
    Wait(1.5);
    CHECK(PlaceOf(ball).x == doctest::Approx(3));
    room.GetLifeTime()->Despawn(ball);
  }
  room.GetLifeTime()->Despawn(amos);
  room.Reopen();
  CHECK(room.Find("ScoreCounter")->Save()->NumericCounter->Value == 5);

  room.Lift(room.Carry(room.Put("Robot", {-2, 0}), {3.3f, 3}));
  REQUIRE(room.Find("Robot")->GetParentProp() == room.Find("Hoop"));
  room.Reopen();
  room.Settle();
  CHECK(IsNear(PlaceOf(room.Find("Robot")), {6, PlayRoom::GroundY}));
}

TEST("balls of several colours come out of the ball pit, keep their colour, and vanish in it again") {
  PlayRoom room;
  room.AddDropOffPoints();
  room.Put("BallPit", {3, 0});
  const auto colors = [&] {
    std::multiset<std::string> names;
    for (Prop ball : room.FindAll("PitBall")) names.insert(StateOf(ball));
    return names;
  };
  for (int i = 0; i < 6; ++i) {
    const int finger = room.Press({3, -2.6f});
    room.Move(finger, {2, -1});
    room.Move(finger, {-1.0f - static_cast<float>(i), -1});
    Wait(0.4);
    room.Lift(finger);
  }
  room.Settle();
  const std::multiset<std::string> before = colors();
  CHECK(before.size() == 6);
  CHECK(*before.begin() != *before.rbegin());
  room.Reopen();
  CHECK(colors() == before);

  room.Drag(room.Find("PitBall"), {3, -1});
  const Prop falling = room.Spawn("PitBall");  // from no finger, but out of somebody's hand
  falling->GetTransform()->SetPosition({3, 1, 0});
  falling->GetGravityComponent()->FallToSurfaceFromPoint(true);
  room.Settle();
  CHECK(room.Count("PitBall") == 5);

  room.Put("Teddy", {3, -1});
  room.Lift(room.Carry(room.Find("PitBall"), {3, -1}));
  room.Reopen();
  CHECK(room.Count("PitBall") == 4);
  CHECK(room.Find("Teddy")->GetParentProp() == room.Find("BallPit"));
}

TEST("a big bubble bursts when it is let go, and also when the child leaves with it in hand") {
  PlayRoom room;
  room.Put("BubbleWhale");
  for (const bool leaves : {false, true}) {
    const int finger = room.Press({0, -2.5f});
    room.Move(finger, {-2, -1});
    room.Move(finger, {-4, 1});
    Wait(1);
    REQUIRE(room.Count("BigBubble") == 1);
    leaves ? room.Reopen() : room.Lift(finger);
    Wait(0.5);
    CHECK(room.Count("BigBubble") == 0);
  }
}

}  // namespace Testing::PlayHallTest
