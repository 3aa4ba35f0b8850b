#include "game/Gameplay/characters/CharacterFaceControllerComponent.h"
#include "game/Gameplay/characters/actions/CharacterHandHoldComponent.h"
#include "game/data/actions/CharacterEmojiCatalog.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/util/SynchronizeTransformComponent.h"
#include "tests/game/Gameplay/characters/Acting.h"

namespace Testing::ActionsTest {

using Layer = CharacterAnimatorControllerLayerEnum;

std::string FeelingOf(Prop character) { return ActionsOf(character)->GetCurrentEmoji()->GetId().ToString(); }

TEST("a looping action runs until it is replaced, the others end by themselves, and a lift or a poke ends any") {
  PlayRoom room;
  const Prop amos = PutCharacter(room, "Amos");
  std::string told;
  const Connection set = ActionsOf(amos)->OnCharacterActionSet.Add(
      [&](Ref<CharacterActionBase> action) { told += action->GetId().ToString() + " "; });

  Do(amos, "Wave");
  Wait(0.5f);
  Do(amos, "Wave");
  Do(amos, "Dance");
  Wait(6);
  CHECK(told == "Wave NoneAction Dance ");
  CHECK(IsInState(amos, "Dance", Layer::OverrideActions));

  for (int round = 0; round < 2; ++round) {
    Do(amos, "Jump");
    Wait(1);
    CHECK(IsInState(amos, "Jump", Layer::OverrideActions));
    REQUIRE(WaitUntilIdle(amos));
  }
  Wait(0.5f);
  CHECK(IsInState(amos, "NoAction", Layer::OverrideActions));

  Do(amos, "Dance");
  room.Tap(Vector2(0, -1.5f));
  CHECK(DoingOf(amos) == "NoneAction");
  Do(amos, "Cheer");
  const int finger = room.Press(Vector2(0, -1.5f));
  room.Move(finger, {2, 0});
  CHECK(DoingOf(amos) == "NoneAction");
}

TEST("hands and seat offer their actions, the left hand's first, as far as their conditions allow") {
  PlayRoom room;
  const Prop amos = PutCharacter(room, "Amos");
  CHECK(OffersOf(amos) == "");

  Give(room, amos, "Ball");
  CHECK(OffersOf(amos) == "KickBall ThrowBall of Ball");
  Give(room, amos, "Guitar", CharacterHand::Left);
  CHECK(OffersOf(amos) == "MakeMusicLeft KickBall ThrowBall ");

  PartOf<PropParent>(room.Put("ParkBench", {4, -3}), "Seat/Line")->ForceAddChild(amos, {4, -2, 0}, false);
  CHECK(OffersOf(amos) == "MakeMusicLeft ThrowBall Lounge ");

  const Prop baby = PutCharacter(room, "Bibi", {-5, -3});
  Give(room, baby, "Football");
  CHECK(OffersOf(baby) == "ThrowBall of Football");

  Do(baby, "Dance");
  for (const char* action : {"Toss", "ThrowBallLeft", "Hopscotch"}) Do(baby, action);
  CHECK(DoingOf(baby) == "Dance");
}

TEST("music makes those near clap and smile, and takes back only what is still its own") {
  PlayRoom room;
  const Prop amos = PutCharacter(room, "Amos", {-6, -3}), kito = PutCharacter(room, "Kito", {-3, -3});
  const Prop runa = PutCharacter(room, "Runa", {-1, -3}), far = PutCharacter(room, "Hedda", {3, -3});
  Give(room, amos, "Guitar");

  Do(amos, "MakeMusic");
  Wait(1);
  CHECK(IsInState(kito, "ClapAlong", Layer::OverrideActions));
  CHECK(FeelingOf(amos) + FeelingOf(kito) + FeelingOf(far) == "HappyLoveNoneEmoji");
  Do(runa, "Dance");
  ActionsOf(runa)->SetCurrentEmoji(ActionUtils::GetEmojiCatalog()->GetEntry("Sad"), false);

  SUBCASE("to its end") {
    Wait(2.5f);
    CHECK(FeelingOf(kito) + DoingOf(kito) == "NoneEmojiClapAlong");
    CHECK(WaitUntilIdle(amos));
  }
  SUBCASE("stopped") { ActionsOf(amos)->StopCurrentAction(); }
  CHECK(FeelingOf(amos) + FeelingOf(kito) + DoingOf(kito) == "NoneEmojiNoneEmojiNoneAction");
  CHECK(FeelingOf(runa) + DoingOf(runa) == "SadDance");
}

TEST("an instrument is heard for as long as its player plays it, in either hand") {
  PlayRoom room;
  const Prop amos = PutCharacter(room, "Amos");
  for (const auto& [hand, action] :
       {std::pair(CharacterHand::Left, "MakeMusicLeft"), std::pair(CharacterHand::Right, "MakeMusic")}) {
    INFO(action);
    const Prop guitar = Give(room, amos, "Guitar", hand);
    const auto tune = PartOf<TimelineDirector>(guitar, "Tune")->GetPlayer();
    Do(amos, action);
    Wait(0.5f);
    CHECK(tune->GetState() == GraphPlaybackState::Playing);
    Do(amos, "Dance");
    CHECK(tune->GetState() == GraphPlaybackState::Stopped);
    room.GetLifeTime()->Despawn(guitar);
  }
}

TEST("a stopped tune doesn't stop the next one") {
  PlayRoom room;
  const Prop amos = PutCharacter(room, "Amos");
  Give(room, amos, "Guitar");
  Do(amos, "MakeMusic");
  const auto first = ActionsOf(amos)->GetCurrentActionExecutionHandle();
  ActionsOf(amos)->StopCurrentAction();
  Do(amos, "MakeMusic");
  Wait(0.5f);
  ActionsOf(amos)->StopCurrentAction();

  // Asked for again while its state still fades.
  Step(2);
  Do(amos, "MakeMusic");
  Wait(2);
  CHECK(IsInState(amos, "MakeMusicRight", Layer::OverrideActions));
}

TEST("a balloon that is let go is saved no more, and flies away") {
  PlayRoom room;
  const Prop kito = PutCharacter(room, "Kito");
  const Prop balloon = Give(room, kito, "Balloon", CharacterHand::Left);
  Do(kito, "TossLeft");
  Wait(0.4f);
  CHECK(balloon->GetParentProp() == kito);
  Wait(0.4f);
  CHECK(balloon->GetParentProp() == room.Map);
  CHECK(IsInState(kito, "TossLeft", Layer::OverrideActions));
  CHECK(room.Save().find("Balloon") == std::string::npos);
  Wait(4);
  CHECK(!balloon);
  CHECK(DoingOf(kito) == "NoneAction");
}

TEST("toys answer a wand after its delay, however far away, and one may be gone by then") {
  PlayRoom room;
  const Prop amos = PutCharacter(room, "Amos");
  const Prop teddy = room.Put("Teddy", {17, -3}), duck = room.Put("Duck", {3, -3});
  const auto heightOfTeddy = [&] { return teddy->GetTransform()->Find("Picture")->GetLocalPosition().y; };
  Give(room, amos, "MagicWand");

  Do(amos, "WaveWand");
  Wait(0.8f);
  CHECK(DoingOf(amos) == "CastSpell");
  CHECK(heightOfTeddy() == 0);
  int glitters = 0;
  for (const auto& follower : Scene::FindComponents<SynchronizeTransformComponent>()) {
    glitters += follower->GetTargetTransform() == teddy->GetTransform()->Find("Enchanted");
  }
  CHECK(glitters == 1);

  room.GetLifeTime()->Despawn(duck);
  Wait(0.8f);
  CHECK(heightOfTeddy() > 0.5f);
  CHECK(WaitUntilIdle(amos));
}

TEST("hops lead from row to row, and the last row offers none") {
  PlayRoom room;
  const Prop court = room.Put("HopscotchCourt", {0, -3.5f});
  const Prop kito = PutCharacter(room, "Kito", {-2, -2});
  REQUIRE(kito->GetParentSurface()->GetName() == "One");

  SUBCASE("to the end") {
    for (int hop = 0; hop < 6; ++hop) {
      const float from = PlaceOf(kito).x;
      Do(kito, "Hopscotch");
      Step(3);
      CHECK(PlaceOf(kito).x == from);
      REQUIRE(WaitUntilIdle(kito));
      CHECK(PlaceOf(kito).x > from + 0.6f);
      CHECK(IsNear(PlaceOf(kito), kito->GetParentSurface()->GetTransform()->GetPosition()));
    }
    CHECK(kito->GetParentSurface()->GetName() == "Star");
    CHECK(OffersOf(kito) == "");
  }
  SUBCASE("stopped in the air, it falls") {
    Do(kito, "Hopscotch");
    Wait(0.3f);
    ActionsOf(kito)->StopCurrentAction();
    room.Settle();
    CHECK(kito->GetParentProp() == court);
    CHECK(IsNear(PlaceOf(kito), kito->GetParentSurface()->GetTransform()->GetPosition()));
  }
  SUBCASE("caught in the air, it stays on the finger") {
    Do(kito, "Hopscotch");
    Wait(0.15f);
    const int finger = room.Press(PlaceOf(kito) + Vector2(0, 1.6f));
    room.Move(finger, {-1, 0});
    room.Move(finger, {4, 2});
    Wait(0.5f);
    CHECK(kito->GetParentSurface() == room.Session->GetMap()->GetDragParent());
    CHECK(PlaceOf(kito).x > 3);
  }
}

TEST("the trampoline gives way under a somersault, and no longer once the jumper has left") {
  PlayRoom room;
  const Ref<Transform> frame = room.Put("Trampoline", {0, -3})->GetTransform()->Find("Picture");
  const Prop kito = PutCharacter(room, "Kito", {0, 0});
  Do(kito, "Somersault");
  Wait(0.2f);
  CHECK(frame->GetLocalScale().y < 0.9f);
  room.Session->GetGroundSurface()->ForceAddChild(kito, {5, -3, 0}, false);
  Step();
  CHECK(frame->GetLocalScale().y == 1);
}

TEST("a hand is held out for what hovers over it or lies in it") {
  PlayRoom room;
  const Prop amos = PutCharacter(room, "Amos");
  const Prop teddy = room.Put("Teddy", {4, -3});
  const Vector2 hand = ActionsOf(amos)->GetRightHandSurface()->GetTransform()->GetPosition();

  const int finger = room.Carry(teddy, hand + Vector2(0.3f, 0.8f));
  Wait(0.1f);
  CHECK(ControllerOf(amos)->GetHoldRight());
  CHECK(!ControllerOf(amos)->GetHoldLeft());
  room.Lift(finger);
  room.Settle();
  REQUIRE(teddy->GetParentProp() == amos);
  CHECK(ControllerOf(amos)->GetHoldRight());

  const auto hold = PartOf<CharacterHandHoldComponent>(amos, "RightHand/Reach");
  hold->SetAnimationEnabledState(false);
  CHECK(!ControllerOf(amos)->GetHoldRight());
  hold->SetAnimationEnabledState(true);
  CHECK(ControllerOf(amos)->GetHoldRight());
  room.Drag(teddy, {5, -3});
  CHECK(!ControllerOf(amos)->GetHoldRight());
}

TEST("the emoji is saved, and a default action for as long as it runs") {
  PlayRoom room;
  const Shared<SavedProp> record = DefaultCharacter("Amos");
  const int dance =
      ActionUtils::GetActionCatalog()->GetEntries().IndexOf(ActionUtils::GetActionCatalog()->GetEntry("Dance"));
  record->DefaultActionId = dance;
  const Prop amos = PutCharacter(room, "Amos", {0, -3}, record);
  CHECK(DoingOf(amos) == "Dance");
  ActionsOf(amos)->SetCurrentEmoji(ActionUtils::GetEmojiCatalog()->GetEntry("Angry"), true);

  const Shared<SavedProp> saved = amos->Save();
  CHECK(saved->DefaultActionId == dance);
  Do(amos, "Wave");
  CHECK(amos->Save()->DefaultActionId == -1);

  room.GetLifeTime()->Despawn(amos);
  const Prop again = PutCharacter(room, "Amos", {0, -3}, saved);
  CHECK(FeelingOf(again) + DoingOf(again) == "AngryDance");
  CHECK(again->GetCharacterPropComponent()->GetCharacterFaceControllerComponent()->AreEmojisActive());
}

TEST("a saved emoji or action beyond its catalog counts as none, and is reported") {
  PlayRoom room;
  const Shared<SavedProp> record = DefaultCharacter("Amos");
  record->EmojiId = record->DefaultActionId = 999;
  const Prop amos = PutCharacter(room, "Amos", {0, -3}, record);
  ExpectError("CharacterEmojiEntry 999");
  ExpectError("CharacterActionBase 999");
  CHECK(FeelingOf(amos) + DoingOf(amos) == "NoneEmojiNoneAction");
  CHECK(amos->Save()->EmojiId == 0);
  CHECK(amos->Save()->DefaultActionId == 0);
}

}  // namespace Testing::ActionsTest
