/*
 * Holds scissors at a character's head and counts the new hairstyles through the recipe's change
 * event. The same steps run for an adult, a baby and a figure whose hair group has no styles.
 */
#include "game/data/customization/CharacterOption.h"
#include "tests/game/Gameplay/characters/People.h"

namespace Testing::HaircutTest {

TEST("scissors cut another style three times in four seconds, also a baby's, and end when there is none to give") {
  PlayRoom room;
  const Prop scissors = room.Put("Scissors", {-5, -3});
  const auto countCuts = [&](Prop character, float height) {
    int cuts = 0;
    // Declared after cuts, so it is destroyed before the counter that its handler refers to.
    // Removals, repeats and changes to "HairScarf" don't count.
    const Connection counting =
        character->GetCharacterCustomizationComponent()->GetUnsavedCharacterRecipe()->OnOptionChanged.Add(
            [&](auto before, auto now) { cuts += now && now != before && now->GetId() != "HairScarf"; });
    const int finger = room.Carry(scissors, PlaceOf(character) + Vector2(0, height - 0.5f));
    Wait(4);
    // The scissors leave the head before the finger lifts; a cut that still came during the last
    // wait would be counted too.
    room.CarryOn(finger, scissors, {-5, -3});
    room.Lift(finger);
    Wait(2);
    return cuts;
  };
  CHECK(countCuts(PutCharacter(room, "Amos"), 3) == 3);
  CHECK(countCuts(PutCharacter(room, "Bibi", {3, -3}), 1) == 3);

  room.Define(R"({ "name": "Picky", "from": "people/kinds/character", "body": "big", "size": "Large", "height": 3,
    "hipX": 0, "hipY": 1, "ankleDrop": 1, "neckY": 2, "neckRise": 1, "mouthRise": 0, "shoulderX": 0, "shoulderY": 2,
    "shoulderRise": 1, "handOut": 0, "handDrop": 1, "children": [
      { "name": "Picture", "children": [{ "name": "Doll", "children": [
        { "add": true, "name": "Root", "from": "people/kinds/person-doll" }] }] },
      { "name": "Haircut", "components": [{ "is": "CharacterHairChangerComponent",
        "adultGroup": { "is": "CharacterCustomizationGroup", "id": "Wigs" } }] }] })");
  // The figure's changer draws on the group "Wigs", which offers nothing, so the count must stay
  // 0.
  CHECK(countCuts(room.Put("Picky", {6, -3}), 3) == 0);
}

}  // namespace Testing::HaircutTest
