/*
 * Has characters kick and throw balls and follows the flight to its end: in a goal, back in the
 * hand, on the ground or against another character. A ball counts as launched once the character
 * is no longer its parent, which WaitForLaunch waits for before a test interferes. CheckIsFree
 * then makes sure that no flight leaves the ball locked or wrongly sorted.
 */
#include "engine/math/Math.h"
#include "game/Gameplay/balls/BallLaunchReceiverComponent.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/data/actions/BallLaunchCharacterAction.h"
#include "tests/game/Gameplay/characters/Acting.h"

namespace Testing::BallTest {

// Read from what the goal would save, so the score is checked as a saved game would keep it.
int ScoreOf(Prop goal) { return goal->Save()->NumericCounter->Value; }

void WaitForLaunch(Prop ball, Prop character) {
  // Gives up after 120 frames, and the REQUIRE then ends the test, since what follows would look
  // at a ball still in the hand.
  for (int frame = 0; frame < 120 && ball->GetParentProp() == character; ++frame) Step();
  REQUIRE(ball->GetParentProp() != character);
}

/// It is sorted like anything else, a finger can take it, and it falls.
void CheckIsFree(PlayRoom& room, Prop ball) {
  CHECK(ball->GetOrderableComponent()->GetPositionYOffset() == 0);
  room.Drag(ball, {-6, 2});
  CHECK(IsNear(PlaceOf(ball), {-6, PlayRoom::GroundY}));
}

TEST("a ball goes into the nearest goal on the side of its hand, from near and from far") {
  PlayRoom room;
  std::string action = "KickBall", kicker = "Amos";
  float goalX = 5;
  // Empty on purpose: doctest runs the test once for each subcase, and this one keeps the values
  // above.
  SUBCASE("in one arc") {}
  SUBCASE("bouncing") { goalX = 10; }
  SUBCASE("by a mini") { kicker = "Kito"; }
  SUBCASE("thrown by a baby") { action = "ThrowBall", kicker = "Bibi"; }

  // The goal behind is 3 away and the right one 5, so distance alone would choose wrongly. The one
  // beyond makes sure that the nearer of two on the same side is taken.
  const Prop behind = room.Put("Goal", {-3, -3}), goal = room.Put("Goal", {goalX, -3});
  const Prop beyond = room.Put("Goal", {goalX + 5, -3});
  const Prop character = PutCharacter(room, kicker, {0, -3.5f});
  const Prop ball = Give(room, character, "Football");
  Do(character, action);
  WaitForLaunch(ball, character);
  Step();
  // A finger must not take the ball out of its flight.
  CHECK(!ball->GetMovableComponent()->IsEnabled());
  CHECK(DoingOf(character) == action);

  CHECK(WaitUntilIdle(character));
  room.Settle();
  CHECK(ball->GetParentProp() == goal);
  CHECK(ScoreOf(goal) == 1);
  CHECK(ScoreOf(behind) + ScoreOf(beyond) == 0);
  if (goalX < 8) CheckIsFree(room, ball);
}

TEST("however a flight ends, the ball can be picked up again") {
  PlayRoom room;
  const Prop amos = PutCharacter(room, "Amos", {-4, -3});
  const Prop ball = Give(room, amos, "Football");
  const Ref<PropParent> hand = ball->GetParentSurface();
  Do(amos, "KickBall");

  SUBCASE("stopped between its drop and the kick") {
    Wait(0.65f);
    CHECK(PlaceOf(ball).y == doctest::Approx(PlayRoom::GroundY).epsilon(0.05));
    ActionsOf(amos)->StopCurrentAction();
    Wait(0.5f);
    CHECK(IsNear(PlaceOf(ball), hand->GetTransform()->GetPosition()));
  }
  SUBCASE("nobody takes it, and it comes back") {
    Wait(1.4f);
    CHECK(PlaceOf(ball).x > 2);
    Wait(2);
    CHECK(ball->GetParentSurface() == hand);
  }
  SUBCASE("a pause saves it on the ground") {
    WaitForLaunch(ball, amos);
    Wait(0.2f);
    const auto heightOf = [&](Vector3 local) {
      // The saved position is local to the surface, so it has to be turned into a place in the
      // world before its height can be compared with that of the flying ball.
      return ball->GetParentSurface()->GetTransform()->TransformPoint(local).y;
    };
    const float saved = heightOf(ball->Save()->LocalPosition);
    CHECK(saved < PlaceOf(ball).y - 0.3f);
    ball->GetGravityComponent()->FallToSurfaceFromPoint(false);
    CHECK(PlaceOf(ball).y == doctest::Approx(saved).epsilon(0.02));
    Wait(3);
  }
  SUBCASE("the hand is full by then") {
    WaitForLaunch(ball, amos);
    Give(room, amos, "Teddy");
    Wait(3);
    CHECK(ball->GetParentProp() == room.Map);
  }
  SUBCASE("the kicker is gone by then") {
    WaitForLaunch(ball, amos);
    room.GetLifeTime()->Despawn(amos);
    Wait(3);
  }
  SUBCASE("the player leaves") {
    Wait(1.2f);
    room.GetBus()->OnBeforeGamePlayStateExitSave.Raise();
    // No frame passes after the event, so the ball has to be back in the hand at once, before the
    // game is saved.
    CHECK(ball->GetParentSurface() == hand);
    CHECK(DoingOf(amos) == "NoneAction");
  }
  CheckIsFree(room, ball);
}

TEST("a kick can wait, miss on purpose and stay where it ends, and a goal can face away") {
  PlayRoom room;
  const Prop goal = room.Put("Goal", {2, -3});
  const auto mouth = PartOf<BallLaunchReceiverComponent>(goal, "Kicks");
  const auto kick = ActionUtils::GetActionCatalog()->GetEntry("KickBall").As<BallLaunchCharacterAction>();
  const Prop amos = PutCharacter(room, "Amos", {-4, -3.5f});
  const Prop ball = Give(room, amos, "Football");

  SUBCASE("stopped while it waits") {
    kick->SetAnimationStartDelay(1);
    Do(amos, "KickBall");
    Wait(0.9f);
    // While the kick still waits, the ball isn't in flight and can be taken.
    CHECK(ball->GetMovableComponent()->IsEnabled());
    ActionsOf(amos)->StopCurrentAction();
    Wait(3);
    CHECK(ball->GetParentProp() == amos);
  }
  SUBCASE("wide") {
    mouth->MissTarget = room.Put("Teddy", {6, -3})->GetTransform();
    kick->SetMissTarget(true);
    kick->SetShouldBounce(false);
    kick->SetShouldReturn(false);
    Do(amos, "KickBall");
    REQUIRE(WaitUntilIdle(amos));
    Wait(1);
    CHECK(PlaceOf(ball).x == doctest::Approx(6).epsilon(0.01));
    CheckIsFree(room, ball);
  }
  SUBCASE("from behind") {
    for (float turn : {-90.0f, 90.0f}) {
      mouth->BallTarget->SetLocalRotation(FromEuler({0, turn, 0}));
      // The direction stays the same and the goal is turned: at -90 degrees it takes the ball, at
      // 90 it faces away and refuses.
      CHECK(mouth->CanReceiveBall(ball, {1, 0, 0}) == (turn < 0));
    }
  }
  CHECK(ScoreOf(goal) == 0);
}

TEST("a flight ends at the edge of the place, and with its ball") {
  PlayRoom room;
  const Prop amos = PutCharacter(room, "Amos", {17, -3});
  const Prop ball = Give(room, amos, "Ball");
  Do(amos, "ThrowBall");
  float farthest = 0;
  for (int frame = 0; frame < 120; ++frame, Step()) farthest = std::max(farthest, PlaceOf(ball).x);
  // Thrown from x 17, the ball gets no further than about 20, and then comes back to its thrower.
  CHECK(farthest == doctest::Approx(20).epsilon(0.02));
  REQUIRE(ball->GetParentProp() == amos);

  Do(amos, "ThrowBall");
  WaitForLaunch(ball, amos);
  room.GetLifeTime()->Despawn(ball);
  Step(2);
  CHECK(DoingOf(amos) == "NoneAction");
}

TEST("a snowball bursts on the nearest character but its thrower") {
  PlayRoom room;
  const Prop amos = PutCharacter(room, "Amos", {4, -3});
  PutCharacter(room, "Hedda", {6, -3});
  PutCharacter(room, "Kito", {-3, -3});
  PutCharacter(room, "Runa", {-6, -3});
  const Prop snowball = Give(room, amos, "SmallSnowball", CharacterHand::Left);
  Do(amos, "ThrowSnowballLeft");
  REQUIRE(WaitUntilIdle(amos));
  // Hedda is nearest, 2 away, but on the other side of the left hand. Of the two on the left, Kito
  // is 7 away and Runa 10, so the snowball ends at Kito's x of -3, give or take 0.8.
  CHECK(PlaceOf(snowball).x == doctest::Approx(-3).epsilon(0.2));
  Wait(1);
  CHECK(!snowball);
}

}  // namespace Testing::BallTest
