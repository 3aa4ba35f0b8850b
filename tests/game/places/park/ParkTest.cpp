/*
 * Tries out the things of a park one by one: a hanging bar, a jumping frog, a kite, a rain cloud,
 * litter, a seesaw and machines that cover whoever sits in them. The tests act through taps, drags
 * and waits, then read positions, parents and the values given to the renderers. Many waits are
 * chosen to fall just before or after a step of an animation, so they depend on its timing.
 */
#include "engine/graphics/LineRenderer.h"
#include "engine/graphics/SpriteRenderer.h"
#include "game/Gameplay/lighting/LightingManager.h"
#include "game/media/timeline/TimelineDirector.h"
#include "tests/game/Gameplay/characters/People.h"

namespace Testing::ParkTest {

constexpr float Ground = PlayRoom::GroundY;

TEST("whoever hangs on the bar stays there by the left hand; a toy falls past") {
  PlayRoom room;
  room.Put("HangingBar", {0, Ground});
  CHECK(room.Put("Teddy", {0, -1})->GetParentProp() == room.Map);
  const Prop kito = PutCharacter(room, "Kito", {-5, Ground});
  room.Drag(kito, {0, -1.5f});
  const Vector2 grip = room.Find("HangingBar")->GetTransform()->Find("Grip")->GetPosition();
  // Three samples 0.4 s apart show that the hand stays at the grip over time, and isn't just
  // passing it at one moment.
  for (int moment = 0; moment < 3; ++moment) {
    Wait(0.4f);
    CHECK(IsNear(kito->GetCharacterPropComponent()->GetLeftHandTransform()->GetPosition(), grip));
  }
}

TEST("the frog jumps to a free pad within its reach, one jump at a time, and is saved where it will land") {
  PlayRoom room;
  // Seen from 0, the pad at 3 is the one to take: the apple fills the one at -3, and 8.2 is too
  // far. From 3 the last pad is still 5.2 away, so the frog has to go back to 0.
  for (const float x : {0.0f, 3.0f, -3.0f, 8.2f}) room.Put("LilyPad", {x, Ground});
  room.Put("Apple", {-3, -2.5f});
  room.Put("Frog", {0, -2.5f});
  room.Reopen();

  Prop frog = room.Find("Frog");
  for (const float x : {3.0f, 0.0f, 3.0f, 0.0f}) {
    room.Tap(frog);
    // The second tap comes in mid-jump and must not start another. By then the frog already
    // belongs to the pad it will land on, although it is still more than 1 away from it.
    Wait(0.12f);
    room.Tap(frog);
    CHECK(PlaceOf(frog->GetParentProp()).x == x);
    CHECK(std::abs(PlaceOf(frog).x - x) > 1);
    Wait(1);
    CHECK(IsNear(PlaceOf(frog), {x, Ground}));
  }

  room.Tap(frog);
  Wait(0.3f);
  // The place is saved 0.3 s into the jump from 0 to 3. As the parent is already the target pad,
  // the frog comes back there and not in the air.
  room.Reopen();
  frog = room.Find("Frog");
  CHECK(IsNear(PlaceOf(frog), {3, Ground}));

  // With the banana on the pad at 0 and the apple at -3, no free pad is within reach, so the tap
  // must leave the frog where it is.
  room.Put("Banana", {0, -2.5f});
  room.Tap(frog);
  Wait(1);
  CHECK(IsNear(PlaceOf(frog), {3, Ground}));
}

TEST("a frog that is caught in mid-air stays in the hand") {
  PlayRoom room;
  for (const float x : {0.0f, 3.0f}) room.Put("LilyPad", {x, Ground});
  const Prop frog = room.Put("Frog", {0, -2.5f});
  room.Tap(frog);
  Wait(0.12f);
  room.Drag(frog, {-5, 0});
  CHECK(IsNear(PlaceOf(frog), {-5, Ground}));
  // The height of the picture has to be back at 0 as well, or the frog would be drawn above the
  // spot where it lies.
  CHECK(frog->GetTransform()->Find("Picture/Body")->GetLocalPosition().y == 0);
}

TEST("a kite flutters on a string that sags") {
  PlayRoom room;
  const Prop kite = room.Put("ParkKite", {-2, Ground});
  const Ref<Transform> knot = kite->GetTransform()->Find("Knot");
  const auto string = PartOf<LineRenderer>(kite, "String");
  const Vector2 before = knot->GetPosition();
  Wait(1);
  CHECK(distance(before, Vector2(knot->GetPosition())) > 0.02f);
  CHECK(distance(Vector2(knot->GetLocalPosition()), Vector2(2.2f, 6)) < 1.6f);

  // The string has points 0 to 19, so point 10 is near its middle.
  const Vector2 reel = string->GetTransform()->GetPosition(), top = knot->GetPosition(), middle = string->GetPoint(10);
  CHECK(IsNear(string->GetPoint(0), reel));
  CHECK(IsNear(string->GetPoint(19), top));
  // The fraction gives the height of a straight line from reel to knot at the x of the middle
  // point. With the reel at (0, 0), the knot at (2.2, 6) and the middle at x = 1.1 that is 3, so
  // the point would have to be below 2.5.
  CHECK(middle.y < reel.y + (top.y - reel.y) * (middle.x - reel.x) / (top.x - reel.x) - 0.5f);
}

TEST("the puddle fills in the rain, stays for a while, and dries; more rain keeps it full") {
  PlayRoom room;
  const Prop cloud = room.Put("RainCloud", {0, Ground});
  const auto dissolved = [&] {
    return PartOf<SpriteRenderer>(cloud, "Puddle")->GetPropertyBlock().GetFloat(PropertyId("_DissolveAmount"));
  };
  const auto near = [](float amount) { return doctest::Approx(amount).epsilon(0.03); };
  // The amount runs backwards: 1.15 is a dry puddle, and 0 a full one.
  CHECK(dissolved() == near(1.15f));
  room.Tap(cloud);
  Wait(1.25f);
  CHECK(dissolved() == near(0.575f));
  Wait(10);  // the shower takes 4.4 s, and the puddle waits 8 s
  CHECK(dissolved() == 0);
  // This tap comes 11.25 s after the first, shortly before the puddle would begin to dry at 4.4 +
  // 8 = 12.4 s. The wait starts anew, so it is still full 12.2 s later. After 14.9 s it has dried
  // for 2.5 s and is half gone, and after 17.9 s it is dry.
  room.Tap(cloud);
  Wait(12.2f);
  CHECK(dissolved() == 0);
  Wait(2.7f);
  CHECK(dissolved() == near(0.575f));
  Wait(3);
  CHECK(dissolved() == near(1.15f));
}

TEST("the rainbow fades with the day") {
  PlayRoom room;
  const auto rainbow = PartOf<SpriteRenderer>(room.Put("RainCloud", {0, Ground}), "Rainbow");
  for (const float daylight : {1.0f, 0.25f, 0.0f}) {
    room.Session->GetLightingManager()->SetCurrentLightingInterpolation(daylight);
    // The rainbow takes over the new daylight during a step, so the alpha can't be read before one
    // has passed.
    Step();
    CHECK(rainbow->GetPropertyBlock().GetColor(PropertyId("_Color")).A == daylight);
  }
}

TEST("each visit finds three pieces of litter; binning brings new litter only when none is left") {
  PlayRoom room;
  // There are four spots for three pieces of litter, so one spot stays empty on a visit.
  room.Put(R"({ "name": "Lawn", "from": "test/furniture",
    "components": [{ "add": true, "is": "TrashBehaviour", "spawners": ["#A", "#B", "#C", "#D"] }], "children": [
    { "add": true, "name": "A", "from": "places/park/kinds/litter-spot", "at": [2, 0] },
    { "add": true, "name": "B", "from": "places/park/kinds/litter-spot", "at": [4, 0] },
    { "add": true, "name": "C", "from": "places/park/kinds/litter-spot", "at": [6, 0] },
    { "add": true, "name": "D", "from": "places/park/kinds/litter-spot", "at": [8, 0] }] })",
           {-4, Ground});
  room.Put("ParkBin", {-7, Ground});
  const auto litter = [&] { return room.Find("Lawn")->GetChildren(); };
  room.Reopen();
  room.Settle();
  CHECK(litter().Count() == 3);

  // Binning takes the litter from 3 to 2 and then to 1. The third piece is the last, so a new one
  // appears and the count is 1 again instead of 0.
  for (const int left : {2, 1, 1}) {
    const Prop piece = litter().First();
    room.Drag(piece, {-7, -1});
    Wait(0.5f);
    CHECK(!piece);
    CHECK(litter().Count() == left);
  }
  room.Reopen();
  CHECK(litter().Count() == 3);
}

TEST("the seesaw rocks while anybody sits on it, and comes to rest level") {
  PlayRoom room;
  const Ref<Transform> board = room.Put("Seesaw", {0, Ground})->GetTransform()->Find("Picture/Moving");
  // This is the height of a point 2 along the board against the board's own origin: 0 when level,
  // and positive whichever side is up.
  const auto rise = [&] { return std::abs(board->TransformPoint({2, 0, 0}).y - board->GetPosition().y); };
  const Prop kito = PutCharacter(room, "Kito", {-6, Ground});
  room.Lift(room.Carry(kito, {2, -1.8f}));
  Wait(0.6f);
  CHECK(rise() > 0.3f);

  const int finger = room.Carry(kito, {5, 0});
  // The check comes before each step, so all 60 frames on the way to rest are held to the limit of
  // 0.5, and not just the final position.
  for (int frame = 0; frame < 60; ++frame, Step()) CHECK(rise() < 0.5f);
  CHECK(rise() < 0.01f);
  room.Lift(finger);
  room.Settle();
  CHECK(std::abs(kito->GetTransform()->GetRotation().z) < 0.001f);
}

TEST("a machine runs once for two fingers, does nothing to an empty seat, and its slimes go round") {
  PlayRoom room;
  const Prop machine = room.Put("MudMachine", {-4, -3});
  const auto buttonAt = [](Prop of, const char* name) {
    return Vector2(of->GetTransform()->Find(name)->GetPosition());
  };
  room.Tap(buttonAt(machine, "Picture/MudButton"));
  Wait(2);
  const Prop kito = PutCharacter(room, "Kito", {-2.8f, -1});
  REQUIRE(kito->GetParentProp() == machine);
  // The machine was run while its seat was empty. That mud must not be kept for whoever sits down
  // next.
  CHECK(CoverOf(kito) == "");

  // Both buttons are down before either finger is lifted. The first one decides, so the result is
  // ice and the stink button has no effect.
  const int first = room.Press(buttonAt(machine, "Picture/IceButton"));
  const int second = room.Press(buttonAt(machine, "Picture/StinkButton"));
  room.Lift(first);
  room.Lift(second);
  Wait(2);
  CHECK(CoverOf(kito) == "Ice");

  const Prop slimer = room.Put("SlimeMachine", {4, -3});
  room.Drag(kito, {4, -2});
  // Kito stays seated, so each slime has to replace the one before. The fourth start gives the
  // first slime again.
  for (const char* slime : {"Slime", "BlueSlime", "PinkSlime", "Slime"}) {
    room.Tap(buttonAt(slimer, "Picture/StartButton"));
    Wait(1.6f);
    CHECK(CoverOf(kito) == slime);
  }
}

}  // namespace Testing::ParkTest
