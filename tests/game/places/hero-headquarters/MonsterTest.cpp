/*
 * Damages and taps a slime monster through its tag, checking its mood, its animator's state and
 * whether the saved text still names it, and then reopens a place to see that a shield kept its
 * position there.
 */
#include "game/places/hero-headquarters/MonsterPropComponent.h"
#include "tests/support/PlayRoom.h"

namespace Testing::MonsterTest {

TEST("the eighth deed makes a monster give up: nothing hurts it any more, and it isn't saved") {
  PlayRoom room;
  const Prop monster = room.Put("SlimeMonster");
  const auto tag = monster->GetTag<MonsterPropComponent>();
  const auto isSaved = [&] { return room.Save().find("SlimeMonster") != std::string::npos; };
  for (const char* mood : {"Startled", "Surprised", "Puzzled", "Tickled", "Smiling", "Giggling", "Laughing"}) {
    tag->GetDamage();
    CHECK(StateOf(monster) == mood);
  }
  CHECK(isSaved());
  // Seven moods have used up seven deeds, so the first round here is the eighth. The other two
  // must leave the state as it is.
  for (int deed = 0; deed < 3; ++deed) {
    tag->GetDamage();
    CHECK(StateOf(monster) == "GaveUp");
  }
  CHECK(!isSaved());
}

TEST("a tap makes a monster laugh in place of what it was about to do") {
  PlayRoom room;
  const Prop monster = room.Put("SlimeMonster");
  const auto controller = PartOf<MonsterAnimatorController>(monster, "Picture/Doll");
  // Nothing steps the game between the trigger and the tap, so the request to hide is still
  // waiting when the tap comes, and the hit has to win over it.
  controller->SetHideTrigger();
  monster->GetTag<MonsterPropComponent>()->OnTap();
  Wait(0.2f);
  CHECK(controller->GetAnimator()->GetCurrentState(0).Number == AnimatorHash("Hit"));
  CHECK(controller->GetIsAlive());
  controller->PlayOneShot(monster);  // no sound, and no error
}

TEST("in a place of others the shield is a toy, which stays where it is put") {
  PlayRoom room;
  room.Put("HeroShield", {3, 0});
  room.Reopen();
  const Prop shield = room.Find("HeroShield");
  CHECK(PlaceOf(shield).x == doctest::Approx(3));
  CHECK(shield->GetParentProp() == room.Map);
}

}  // namespace Testing::MonsterTest
