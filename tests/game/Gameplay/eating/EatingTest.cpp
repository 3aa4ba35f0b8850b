/*
 * Checks a meal from the open mouth to the food's end, for people, animals and a dinosaur. Most
 * tests put an eater into a PlayRoom, then either hold food at its "Eating" part to see the mouth
 * open or feed it outright, and wait for the bite and its effects. What they compare are animator
 * states, effects, parents, and the notes that events leave in a Diary. Food is gone only some
 * time after the bite, and several tests act in that gap: they save, pull at the food, or remove
 * the eater.
 */
#include "engine/particles/ParticleSystem.h"
#include "game/Gameplay/covers/MudMachineVFXHolder.h"
#include "game/Gameplay/covers/RandomChanceMudMachineVfxApplicatorComponent.h"
#include "game/Gameplay/eating/FoodPropComponent.h"
#include "game/Gameplay/pets/DinoPropComponent.h"
#include "game/media/timeline/TimelineDirector.h"
#include "tests/game/Gameplay/characters/People.h"
#include "tests/game/Gameplay/pets/Animals.h"
#include "tests/support/Diary.h"

namespace Testing::EatingTest {

constexpr Vector2 Middle(0, PlayRoom::GroundY);
// The eating states are on this additive layer, so each look at an animator state has to name it.
constexpr auto Jaws = CharacterAnimatorControllerLayerEnum::AdditiveEat;

// The components are pasted between the brackets as they are, so one string may hold several,
// parted by commas.
std::string Snack(const std::string& name, const std::string& components) {
  return R"({ "name": ")" + name + R"(", "from": "kinds/food", "picture": "art/food/apple", "components": [)" +
         components + "] }";
}

std::string Tasting(const std::string& type) {
  return Snack(type + "Snack", R"({ "is": "FoodPropComponent", "foodType": ")" + type + R"(" })");
}

// The base kind brings a food component; taking it away leaves food without a taste of its own,
// which must still be eaten like an apple.
const std::string Plain = Snack("Untagged", R"({ "is": "FoodPropComponent", "remove": true })");

TEST("every body opens its mouth for food, and eats it as it tastes; a potion that is eaten does nothing") {
  for (const char* id : {"Amos", "Kito", "Bibi"}) {
    // The loop gives each eater a subcase of its own, so each gets a fresh room, while the four
    // foods follow one another with the same eater.
    SUBCASE(id) {
      PlayRoom room;
      const Prop eater = PutCharacter(room, id);
      const std::pair<std::string, const char*> cases[] = {
          {"Apple", "Eat"}, {Plain, "Eat"}, {"Chilli", "EatChilli"}, {Tasting("Potion1"), "NotEating"}};
      for (const auto& [what, state] : cases) {
        INFO(what);
        const Prop food = room.Put(what, {-6, -3});
        const int finger = HoldAt(room, food, eater, "Eating");
        CHECK(IsInState(eater, "EatReady", Jaws));
        room.Lift(finger);
        Wait(0.3f);
        CHECK(IsInState(eater, state, Jaws));
        Wait(2);
        // A reference to a prop turns false when the prop is gone.
        CHECK(!food);
        // The jaws must be at rest again, for the next food in the list starts from here.
        CHECK(IsInState(eater, "NotEating", Jaws));
      }
    }
  }
}

TEST("a mouth opens for a drink too, but not for a toy, and not for food that falls past it") {
  PlayRoom room;
  const Prop amos = PutCharacter(room, "Amos");
  const Prop teddy = room.Put("Teddy", {-6, -3});
  const int finger = HoldAt(room, teddy, amos, "Eating");
  CHECK(IsInState(amos, "NotEating", Jaws));
  room.Lift(finger);

  const Prop apple = room.Put("Apple", {-6, -3});
  // The apple is let go above the character and falls past the mouth. It must end on the map, not
  // in the mouth, nor in a hand like the teddy.
  room.Drag(apple, {0, 2});
  Wait(1);
  CHECK(teddy->GetParentProp() == amos);  // in a hand
  CHECK(apple->GetParentProp() == room.Map);

  // The jug stays in the finger's hold, since the mouth is open only during the hover.
  room.Carry(room.Put("MilkJug", {-6, -3}), {0, 0.2f});
  Wait(0.2f);
  CHECK(IsInState(amos, "EatReady", Jaws));
}

TEST("plain food may make an eater stink, spicy food never; medicine cures it") {
  PlayRoom room;
  // The chance of 101 leaves nothing to luck, and the applicator sits on the eater itself, where
  // the eating part and the check both find it.
  const Prop eater = room.Put(R"({ "name": "Piglet", "from": "animals/kinds/wild-animal", "picture": "art/park/duck",
    "voice": "sounds/quack", "mouth": [0.8, 0.95], "rear": -1.1, "labels": ["Pet"],
    "components": [{ "add": true, "is": "RandomChanceMudMachineVfxApplicatorComponent", "vfxHolder": "#",
      "vfxCatalogEntry": "catalogs/effects/stink", "chanceToApply": 101 }],
    "children": [{ "name": "Eating", "components": [{ "is": "EatingComponent", "randomStinkyApplicator": "#/" }] }] })",
                              Middle);
  // The order matters, as one eater takes all four: the first chilli shows that spice brings no
  // stink, the second that it doesn't cure it either, and only the medicine does.
  const std::pair<const char*, bool> meals[] = {
      {"Chilli", false}, {"Apple", true}, {"Chilli", true}, {"Medicine", false}};
  for (const auto& [what, stinks] : meals) {
    INFO(std::string(what));
    Feed(room, eater, what);
    CHECK(eater->GetTag<RandomChanceMudMachineVfxApplicatorComponent>()->GetHasVfxApplied() == stinks);
  }
}

TEST("an animal breathes fire after a chilli, and after nothing else") {
  PlayRoom room;
  const Prop dog = room.Put("Dog", Middle);
  // Juice comes after the chilli to show that the fire belongs to one meal and doesn't stay with
  // the dog.
  for (const auto& [what, burns] : {std::pair("Apple", false), {"Chilli", true}, {"Juice", false}}) {
    INFO(std::string(what));
    Feed(room, dog, what);
    Wait(1.5);
    CHECK((PartOf<ParticleSystem>(dog, "Eating/Fire")->GetParticleCount() > 0) == burns);
    // The flames get time to die out, or the next meal would count those of the last one.
    Wait(2);
  }
}

TEST("a save in the middle of a meal keeps none of it, however much is in the mouth") {
  PlayRoom room;
  const Prop amos = PutCharacter(room, "Amos");
  const Prop first = Feed(room, amos, "Apple");
  Feed(room, amos, "Banana");
  // The first food must still be in the mouth when the second is there, or the save would meet
  // only one.
  REQUIRE(first->GetParentProp() == amos);

  const std::string saved = room.Save();
  CHECK(saved.find("Apple") == std::string::npos);
  CHECK(saved.find("Banana") == std::string::npos);
  // The food is gone from the room as well, not just left out of the text.
  CHECK(room.Count("Apple") + room.Count("Banana") == 0);
  Wait(2);  // the effects play on without their food
  // The eater must not be stuck in the broken meal: its jaws take the next apple as usual.
  Feed(room, amos, "Apple");
  CHECK(IsInState(amos, "Eat", Jaws));
}

TEST("food in a mouth can't be taken out again, and goes with an eater that goes") {
  PlayRoom room;
  const Prop dog = room.Put("Dog", Middle);
  const Prop apple = Feed(room, dog, "Apple");
  // This plays a whole drag by hand, just above the apple's origin: press, hold, move away, lift.
  // The apple must stay the dog's child throughout.
  const int finger = room.Press(PlaceOf(apple) + Vector2(0, 0.3f));
  Wait(0.2f);
  room.Move(finger, {4, 0});
  room.Lift(finger);
  CHECK(apple->GetParentProp() == dog);
  // The eater goes in the middle of the meal, and the food must not be left behind.
  room.GetLifeTime()->Despawn(dog);
  Wait(2);
  CHECK(!apple);
}

TEST("a character that stands on food gets off before it is eaten") {
  PlayRoom room;
  const Prop dog = room.Put("Dog", Middle);
  const Prop cake =
      room.Put(R"({ "name": "Cake", "from": "kinds/food", "picture": "art/food/birthday-cake", "children": [
    { "add": true, "name": "Top", "from": "kinds/parts/board", "at": [0, 1], "width": 1 }] })",
               {-6, -3});
  const Prop bibi = PutCharacter(room, "Bibi", {-6, 0});
  // Bibi has to stand on the cake for the rest to mean anything; she was put above it and came
  // down on its board.
  REQUIRE(bibi->GetParentProp() == cake);
  // The cake is put straight into the bite, without a hover or a drop, while its rider is still on
  // it.
  PartOf<PropParent>(dog, "Eating/Lips/Bite")->ForceAddChild(cake, {0, -2, 0}, true);
  Wait(2);
  CHECK(!cake);
  CHECK(bibi->GetParentProp() == room.Map);
}

TEST("food tells that it is eaten, by whom if it cares, and that it is gone; not when it goes another way") {
  PlayRoom room;
  // Two components write to the same diary. The food notes a fixed word for the bite and one for
  // the end; the other notes the eater's name, and only if the eater has the label "Pet".
  const std::string cookie = Snack("Cookie", R"({ "add": true, "is": "Diary" },
    { "is": "FoodPropComponent", "onEaten": { "call": "Note", "with": "bitten" },
      "onEatenDespawned": { "call": "Note", "with": "gone" } },
    { "add": true, "is": "OnGotEatenComponent", "onPropGotEaten": { "call": "Note" },
      "condition": { "is": "PropHasLabelCondition", "checkOtherProp": true, "propLabel": "Pet" } })");
  const Prop eaten = Feed(room, room.Put("Dog", Middle), cookie);
  // Taking the notes also clears them, so the next look finds just "gone" and not the bite again.
  CHECK(Diary::Take(eaten) == "bitten Dog");
  room.GetLifeTime()->Despawn(eaten);
  CHECK(Diary::Take(eaten) == "gone");
  // Amos doesn't meet the condition, so his name is missing while the bite is still noted.
  CHECK(Diary::Take(Feed(room, PutCharacter(room, "Amos", {4, -3}), "Cookie")) == "bitten");

  // This cookie goes without a bite, and so must leave no note of an eaten end.
  const Prop lost = room.Put("Cookie", {-6, -3});
  room.GetLifeTime()->Despawn(lost);
  CHECK(Diary::Take(lost) == "");
}

TEST("food keeps the taste that it was given") {
  PlayRoom room;
  room.Put("Chilli", Middle)->GetFoodPropComponent()->SetFoodType(FoodType::Potion3);
  room.Reopen();
  CHECK(room.Find("Chilli")->GetFoodPropComponent()->GetFoodType() == FoodType::Potion3);
}

TEST("a dinosaur waits for food and is fed; of an eater's timelines the first that fits plays") {
  // Each timeline writes its own name into the diary of the prop above it almost at once, so the
  // notes tell which ones played and in what order. The text ends in a comma because another child
  // must follow it.
  const auto timeline = [](const std::string& name) {
    return R"({ "name": ")" + name + R"(", "components": [{ "is": "TimelineDirectorHelper", "timelineDirector": "#" },
      { "is": "TimelineDirector", "timelineBinder": { "timelineAsset": { "is": "TimelineAsset", "duration": 0.1,
        "markers": [{ "at": 0.01, "do": { "target": "#/", "call": "Note", "with": ")" +
           name + R"(" } }] } } }] },)";
  };
  PlayRoom room;
  // The controller has the parameters that the dinosaur sets but no transitions, so nothing uses
  // up a trigger, and the test can still read it as set afterwards.
  const Prop dino = room.Put(NotedProp{.Name = "Dino",
                                       .Components = R"(
    { "is": "Animator", "controller": { "is": "AnimatorController",
      "parameters": { "Poke": "Trigger", "EatReady": "Bool", "Eat": "Trigger", "AdditivePoke": "Trigger", "Bounce": "Trigger",
        "AdditiveFeed": "Bool", "IsDragging": "Bool", "PokeIndex": "Int" },
      "layers": [{ "name": "Base", "states": [{ "name": "Idle" }] }] } },
    { "is": "DinoAnimatorController", "animator": "#" },
    { "is": "DinoPropComponent", "dinoAnimatorComponent": "#", "onFeed": { "call": "Note", "with": "fed" } })",
                                       .Children = timeline("sniffs") + timeline("sighs") + timeline("gulps") +
                                                   timeline("chews") + timeline("burps") + R"(
    { "name": "Eating", "from": "kinds/parts/eater", "at": [0, 2], "size": [1, 1], "components": [{ "is": "EatingComponent",
      "onPotentialDropStartedTimelines": [{ "TimelineDirectorHelper": "#sniffs" }],
      "onPotentialDropEndedTimelines": [{ "TimelineDirectorHelper": "#sighs" }],
      "eatTimelines": [
        { "TimelineDirectorHelper": "#gulps",
          "Condition": { "is": "PropHasLabelCondition", "checkOtherProp": true, "propLabel": "Drink" } },
        { "TimelineDirectorHelper": "#chews" }, { "TimelineDirectorHelper": "#burps" }] }] })"}
                                 .ToJson(),
                             Middle);
  const auto controller = PartOf<DinoAnimatorController>(dino);

  const int finger = HoldAt(room, room.Put("Apple", {-6, -3}), dino, "Eating");
  CHECK(controller->GetEatReady());
  CHECK(Diary::Take(dino) == "sniffs");
  room.Lift(finger);
  Wait(0.2f);
  CHECK(!controller->GetEatReady());
  CHECK(controller->GetAnimator()->GetBool(AnimatorHash("Eat")));
  // The feeding is noted first, then the end of the hover, then one eating timeline. "gulps" is
  // skipped since an apple is no drink; "chews" has no condition and fits, so "burps" is never
  // reached.
  CHECK(Diary::Take(dino) == "fed sighs chews");

  // The index and the trigger have to be set together: the one picks the poke, the other starts
  // it.
  PartOf<DinoPropComponent>(dino)->TriggerAlternatePoke(2);
  CHECK(controller->GetPokeIndex() == 2);
  CHECK(controller->GetAnimator()->GetBool(AnimatorHash("AdditivePoke")));
}

}  // namespace Testing::EatingTest
