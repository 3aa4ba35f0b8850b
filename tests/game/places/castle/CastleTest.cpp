/*
 * Plays with the castle's props in a simulated room: props are put down, dragged, tapped or told
 * of an event, time is let pass, and the states that result are checked. Each test builds a place
 * of its own, so none depends on another. The crowd tests share three helpers: one seats a
 * character, one raises an event on a prop, and one reads the layer on which reactions play. Where
 * a test reopens the room, props have to be looked up again afterwards instead of using the old
 * references.
 */
#include "engine/particles/ParticleSystem.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/reactions/RemoteEvents.h"
#include "tests/game/Gameplay/characters/Acting.h"
#include "tests/support/Town.h"

namespace Testing::Castle {

// Raises the event directly on the receiver found at that path, with the prop itself as the
// argument, so a test needs none of the things that would normally send it.
void Tell(Prop prop, std::string_view receiver) {
  PartOf<RemoteEventReceiverComponent>(prop, receiver)->EventTriggered(prop);
}

// Puts the character straight onto the seat's surface, at that surface's own position and without
// animation, so no drag has to hit the seat. The half second lets the character take its sitting
// pose before a test looks at it.
Prop Seat(PlayRoom& room, const std::string& character, Prop bleachers, std::string_view seat) {
  const Prop prop = PutCharacter(room, character);
  const auto surface = PartOf<PropParent>(bleachers, seat);
  surface->ForceAddChild(prop, surface->GetTransform()->GetPosition(), false);
  Wait(0.5f);
  return prop;
}

// Looks at the override layer alone. A spectator can therefore count as reacting here while
// IsInState, asked without a layer, still finds it in "Sit".
bool Reacts(Prop character, std::string_view state) {
  return IsInState(character, state, CharacterAnimatorControllerLayerEnum::OverrideActions);
}

TEST("a crowd reacts together, and stays seated until each reaction has ended") {
  PlayRoom room;
  const Prop bleachers = room.Put("Bleachers", {0, -2.8f});
  const Prop back = Seat(room, "Amos", bleachers, "BackRow/First");
  const Prop front = Seat(room, "Imani", bleachers, "FrontRow/Tenth");
  const Prop passer = PutCharacter(room, "Zola", {7, -3.5f});

  // The first pair spells out its type, which lets the second one be written in bare braces.
  for (const auto& [told, reaction] : {std::pair("Cheering", "CrowdCheer"), {"Sighing", "CrowdSigh"}}) {
    INFO(told);
    Tell(bleachers, told);
    Wait(1);
    for (Prop spectator : {back, front}) {
      CHECK(Reacts(spectator, reaction));
      CHECK(IsInState(spectator, "Sit"));
      // The reaction must not pass through the ordinary action index, which stays at 0 while the
      // crowd cheers or sighs.
      CHECK(ControllerOf(spectator)->GetActionIndex() == 0);
    }
    // Stands in the same room but not on the bleachers, so the event must not reach this one.
    CHECK(Reacts(passer, "NoAction"));
    // Three seconds after the event the reaction is over. The second round needs this too, as its
    // sigh has to start from "NoAction".
    Wait(2);
    CHECK(Reacts(back, "NoAction"));
  }
}

TEST("a crowd cheers a goal, and sighs at a ball that flies over the bar") {
  PlayRoom room;
  const Prop imani = Seat(room, "Imani", room.Put("Bleachers", {-5, -2.8f}), "FrontRow/Eighth");
  const Prop goal = room.Put("Goal", {5, -2.8f});
  const auto aim = goal->GetTransform()->Find("Throws/Aim");
  const Prop amos = PutCharacter(room, "Amos", {0, -3.5f});
  Give(room, amos, "Football");
  // A throw over the bar comes first, then one below it. The aim has to keep moving across the
  // local height of 1, since the loop before the throw steps until the aim is on the wanted side.
  for (const auto& [isHigh, reaction] : {std::pair(true, "CrowdSigh"), {false, "CrowdCheer"}}) {
    INFO(reaction);
    while ((aim->GetLocalPosition().y > 1) != isHigh) Step();
    Do(amos, "ThrowBall");
    // Counts the steps until the reaction shows. If it never does, the loop ends with exactly 300,
    // which the check below turns into a failure instead of an endless wait.
    int frames = 0;
    while (!Reacts(imani, reaction) && ++frames < 300) Step();
    CHECK(frames < 300);
    // The next throw has to start from rest, so the thrower finishes this one first.
    WaitUntilIdle(amos);
  }
}

TEST("a wave runs from left to right, whoever came first, and a new one begins at the left") {
  PlayRoom room;
  const Prop stadium = room.Put(R"({ "name": "Stadium", "components": [
    { "add": true, "is": "SoccerStadiumScenePropComponent", "bleacherProps": ["catalogs/props/bleachers"],
      "waveInterval": 0.5, "waveActionIndex": 33 },
    { "add": true, "is": "RemoteEventReceiverComponent", "onEventTriggered": { "call": "PlayWaveAnimation" } }] })",
                                {9, -3.5f});
  Tell(stadium, "");  // nobody sits there
  const Prop bleachers = room.Put("Bleachers", {0, -2.8f});
  // The right seat is filled before the left one, so a wave that followed the order of arrival
  // would start on the wrong side.
  const Prop right = Seat(room, "Amos", bleachers, "FrontRow/Ninth");
  const Prop left = Seat(room, "Imani", bleachers, "BackRow/Second");

  Tell(stadium, "");
  // With an interval of 0.5 seconds, the left spectator has its turn at once and the right one
  // half a second later. At 0.2 only the left one waves, and at 0.7 the right one does.
  Wait(0.2f);
  CHECK(Reacts(left, "CrowdWave"));
  CHECK(Reacts(right, "NoAction"));
  Wait(0.5f);
  CHECK(Reacts(right, "CrowdWave"));
  Wait(2);
  Tell(stadium, "");
  Wait(0.3f);
  // Starts a second wave 0.3 seconds into the first, before the right spectator's turn has come.
  Tell(stadium, "");
  Wait(0.3f);
  // This is 0.6 seconds after the first call but 0.3 after the second. Had the first wave run on,
  // the right spectator would have been waving since 0.5, so the second call must have replaced
  // it.
  CHECK(Reacts(right, "NoAction"));
  Wait(0.3f);
  CHECK(Reacts(right, "CrowdWave"));
}

TEST("as many rockets as are asked for burst around the middle of the view") {
  Town town;
  town.Enter("Scene-DreamCastle-Background");
  const Ref<CameraDragComponent> view = town.GetSession()->GetMap()->GetCameraDragComponent();
  // Two scroll positions, because rockets at fixed places could pass for one view but not for
  // both.
  for (float x : {9.0f, 14.4f}) {
    view->ScrollTo(x);
    Step();
    const Vector2 button = Scene::Find("RocketLauncher/Picture/Front/Button")->GetTransform()->GetPosition();
    // Three presses must give three rockets. Four are looked at below, so one of them has to stay
    // unlit.
    for (int i = 0; i < 3; ++i) Town::Lift(town.Press(button));
    Wait(1.1f);

    int flying = 0;
    for (const char* name : {"First", "Second", "Third", "Fourth"}) {
      const auto rocket = Scene::Find(std::string("Fireworks/") + name)->GetComponent<ParticleSystem>();
      if (!rocket->IsPlaying()) continue;
      ++flying;
      // Measured from where the view is scrolled to now, and not from the launcher.
      CHECK(std::abs(rocket->GetTransform()->GetPosition().x - view->GetScrollPositionX()) <= 5);
    }
    CHECK(flying == 3);
    // Lets these rockets burn out, or the next round would count them as its own.
    Wait(4);
  }
}

TEST("a flag swings while its holder waves, and the hand that it leaves holds a cup upright") {
  PlayRoom room;
  const Prop amos = PutCharacter(room, "Amos");
  const Prop flag = Give(room, amos, "HandFlag");
  // The size of the tilt without its direction, so a swing to either side counts.
  const auto lean = [](Prop prop) { return std::abs(prop->GetTransform()->GetRotation().z); };
  CHECK(lean(flag) < 0.01f);
  for (const char* action : {"Jump", "Cheer", "Wave"}) {
    INFO(action);
    float most = 0;
    Do(amos, action);
    while (DoingOf(amos) == action) {
      Step();
      // Keeps the largest tilt of the whole action, since a swinging flag passes through upright
      // again and again.
      most = std::max(most, lean(flag));
    }
    // A jump must leave the flag below 0.05, while cheering and waving must take it above. The
    // std::string makes this a comparison of text and not of two pointers.
    CHECK((most > 0.05f) == (action != std::string("Jump")));
    Step();
    CHECK(lean(flag) < 0.01f);
  }

  Do(amos, "Cheer");
  Wait(0.5f);
  // Takes the flag away in the middle of the cheer, while it is swinging. The hand must lock the
  // rotation of its children again even though the action has not ended, or the next thing held
  // would tilt.
  room.Drag(flag, {6, -3.5f});
  CHECK(ActionsOf(amos)->GetRightHandSurface()->GetLockChildRotation());
}

// The test body runs anew for each subcase, so the slimes are merged afresh each time and isHeld
// is true in the last one alone.
TEST("two slimes make one, which bursts into the same two, whenever it is saved") {
  PlayRoom room;
  room.Put("YellowSlime", {-2, -3.5f});
  const Prop blue = room.Put("BlueSlime", {2, -3.5f});
  room.Drag(blue, {-2, -3});
  Prop green = room.Find("GreenSlime");
  REQUIRE(green);
  // The blue slime isn't destroyed by the merge: it becomes a child of the green one, from which
  // it can come out again.
  CHECK(blue->GetParentProp() == green);

  SUBCASE("at once") {}
  SUBCASE("after a restart") { room.Reopen(); }
  SUBCASE("after a restart in the middle of the burst") {
    room.Tap(green);
    Wait(0.3f);
    room.Reopen();
  }
  bool isHeld = false;
  SUBCASE("in a hand, which doesn't keep both") {
    isHeld = true;
    const auto hand = ActionsOf(PutCharacter(room, "Amos", {5, -3.5f}))->GetRightHandSurface();
    hand->ForceAddChild(green, hand->GetTransform()->GetPosition(), false);
  }
  // After a reopening the old reference no longer serves, so the green slime is looked up again in
  // all four cases.
  green = room.Find("GreenSlime");
  room.Tap(green);
  Wait(0.3f);
  // Saves while the burst is under way. The checks below make sure that this neither loses a slime
  // nor leaves a second copy, and that both have their full size again.
  room.Save();  // as a pause does
  Wait(2);
  CHECK(room.Count("GreenSlime") == 0);
  for (const char* id : {"YellowSlime", "BlueSlime"}) {
    REQUIRE(room.Count(id) == 1);
    // In the held case one of the two may stay in the hand, so the map isn't demanded as their
    // parent.
    if (!isHeld) CHECK(room.Find(id)->GetParentProp() == room.Map);
    CHECK(room.Find(id)->GetTransform()->GetLocalScale().x == doctest::Approx(1));
  }
  // Demands different surfaces in the held case alone. The extra brackets are needed because
  // doctest can't take an expression with || apart.
  CHECK((!isHeld || room.Find("YellowSlime")->GetParentSurface() != room.Find("BlueSlime")->GetParentSurface()));
}

TEST("a slime let go on one that is still carried takes it out of the hand, and the two burst apart again") {
  PlayRoom room;
  const Prop yellow = room.Put("YellowSlime", {-2, -3.5f});
  const Prop blue = room.Put("BlueSlime", {2, -3.5f});
  // This finger stays down while the yellow slime is dropped on the blue one, and is lifted a
  // second later. By then the blue slime belongs to the green one and must not be pulled out or
  // dropped elsewhere by the late release.
  const int carrying = room.Carry(blue, {0, 0});
  room.Lift(room.Carry(yellow, {0, 0.5f}));
  Wait(1);
  room.Lift(carrying);
  Wait(1);
  REQUIRE(room.Count("GreenSlime") == 1);
  CHECK(room.Find("GreenSlime")->GetParentProp() == room.Map);
  CHECK(blue->GetParentProp() == room.Find("GreenSlime"));
  room.Tap(room.Find("GreenSlime"));
  Wait(2);
  CHECK(room.Count("GreenSlime") == 0);
  CHECK(blue->GetParentProp() == room.Map);
  CHECK(yellow->GetParentProp() == room.Map);
}

TEST("a bat perches on the ground, and hangs from hooks and hands, also after a restart") {
  PlayRoom room;
  const Prop bat = room.Put("Bat", {-6, -3.5f});
  room.Put("CostumeHooks", {0, 1});
  room.Drag(bat, {-5, -3.5f});
  CHECK(StateOf(bat) == "Perched");

  // The finger is kept down, because "Flying" can be seen only while the bat is being carried.
  const int finger = room.Carry(bat, {0, 0.4f});
  CHECK(StateOf(bat) == "Flying");
  room.Lift(finger);
  room.Settle();
  CHECK(bat->GetParentProp() == room.Find("CostumeHooks"));
  CHECK(StateOf(bat) == "Hanging");
  room.Reopen();
  CHECK(StateOf(room.Find("Bat")) == "Hanging");

  const auto hand = ActionsOf(PutCharacter(room, "Amos", {5, -3.5f}))->GetRightHandSurface();
  // Goes back to the ground first. The bat was already "Hanging" from the hooks, so without this
  // step the last check would prove nothing about the hand.
  room.Drag(room.Find("Bat"), {-5, -3.5f});
  CHECK(StateOf(room.Find("Bat")) == "Perched");
  hand->ForceAddChild(room.Find("Bat"), hand->GetTransform()->GetPosition(), true);
  room.Settle();
  CHECK(StateOf(room.Find("Bat")) == "Hanging");
}

TEST("a pumpkin glows on the scarecrow only, also after a restart") {
  PlayRoom room;
  room.Put("CastleScarecrow", {4, -3});
  room.Put("PumpkinHead", {-4, -3.5f});
  // Finds the pumpkin anew on each call, which keeps it usable after the room has been reopened.
  const auto glows = [&] {
    return room.Find("PumpkinHead")->GetTransform()->Find("Picture/Glow")->GetOwner()->IsActive();
  };
  CHECK(!glows());
  room.Drag(room.Find("PumpkinHead"), {4, -0.5f});
  CHECK(room.Find("PumpkinHead")->GetParentProp() == room.Find("CastleScarecrow"));
  CHECK(glows());
  room.Reopen();
  CHECK(glows());
  room.Drag(room.Find("PumpkinHead"), {-4, -3.5f});
  CHECK(!glows());
}

TEST("painted eyes follow a finger within their rim, and rest three seconds after it") {
  PlayRoom room;
  const Prop painting = room.Put("HauntedPainting", {0, 2});
  const auto eyes = painting->GetTransform()->Find("Picture/Eyes");
  const Vector2 rest = eyes->GetPosition();
  const auto offset = [&] { return Vector2(eyes->GetPosition()) - rest; };

  // The finger is five units to the right, yet the eyes may move by no more than 0.05. Four
  // seconds pass with it held down, longer than the three after which the eyes return, so the
  // count must not start before the finger is lifted.
  const int finger = room.Press(rest + Vector2(5, 0));
  Wait(4);
  CHECK(IsNear(offset(), {0.05f, 0}));
  room.Lift(finger);
  // At 2.5 seconds after the release the eyes still look aside, and at 4.5 they are back, which
  // encloses the three seconds.
  Wait(2.5f);
  CHECK(offset().x > 0.04f);
  Wait(2);
  CHECK(glm::length(offset()) < 0.01f);
}

TEST("a suit of armour shows one pose after the other") {
  PlayRoom room;
  const Prop armour = room.Put("Armour", {0, -3.2f});
  const auto shows = [&](std::string_view picture) {
    return armour->GetTransform()->Find("Picture")->Find(picture)->GetOwner()->IsActive();
  };
  for (const char* picture : {"Second", "Third", "Fourth"}) {
    room.Tap(armour);
    Wait(0.5f);
    // Checks all three pictures after each tap, so a pose that stays visible beneath the next one
    // is noticed as well.
    for (const char* other : {"Second", "Third", "Fourth"}) CHECK(shows(other) == (other == std::string(picture)));
  }
}

}  // namespace Testing::Castle
