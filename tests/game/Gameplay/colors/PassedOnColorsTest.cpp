#include "game/Gameplay/colors/PropColorComponent.h"
#include "game/Gameplay/relays/ConditionalActions.h"
#include "game/data/customization/CharacterOption.h"
#include "tests/game/Gameplay/characters/People.h"

namespace Testing::PassedOnColorsTest {

TEST("a dye colours hair of any set, a baby's too, after enough rubbing") {
  const struct {
    const char *Character, *Dye, *Group, *Worn, *OverrideSet;
    float Height;
  } cases[] = {{"Amos", "BlueDye", "Hair", "HairShort 7", "Things", 3},
               {"Amos", "RoseDye", "Hair", "HairShort 8", "", 3},
               {"Samira", "LeafDye", "Hair", "HairScarf 4", "", 3},
               {"Bibi", "VioletDye", "BabyHair", "BabyCurls 9", "", 1}};
  for (const auto& [id, dye, group, worn, overrideSet, height] : cases) {
    SUBCASE(dye) {
      PlayRoom room;
      const Prop character = PutCharacter(room, id);
      const int finger = room.Carry(room.Put(dye, {-5, -3}), {0, -3.4f + height});
      CHECK(WornBy(character, group) != worn);
      Wait(0.8f);
      room.Lift(finger);
      CHECK(WornBy(Reload(room, character), group) == worn);
      const auto recipe = room.Find(id)->GetCharacterCustomizationComponent()->GetUnsavedCharacterRecipe();
      CHECK(recipe->GroupIdToSlot[group]->OverrideColorVariationSetId.ToString() == overrideSet);
    }
  }
}

TEST("the brush takes a pot's colour and gives it to a toy, and the pot keeps its own") {
  PlayRoom room;
  const auto colorOf = [](Prop prop) { return prop->GetTag<PropColorComponent>()->GetColorVariation(); };
  const Prop pot = room.Put("YellowPaint", {0, -3});
  const Prop toy = room.Put("ToyBoat", {4, -3});
  const Prop brush = room.Put("ColourBrush", {-4, -3});
  const Guid yellow = colorOf(pot);

  const int finger = room.Carry(brush, {0, -2.3f});
  Wait(0.5f);
  room.CarryOn(finger, brush, {4, -2.1f});
  Wait(0.5f);
  CHECK(colorOf(toy) == yellow);
  CHECK(colorOf(pot) == yellow);
}

TEST("a colour that a set lacks becomes its nearest") {
  PlayRoom room;
  room.Define(R"({ "name": "Copier", "components": [{ "add": true, "is": "PropColorComponent" }], "children": [
    { "add": true, "name": "From", "components": [
      { "is": "CopyColorDataFromPropComponent", "propColorComponent": "#/",
        "referenceColorVariationSet": "catalogs/colors/hair" },
      { "is": "ConditionalPropActionComponent", "action": { "call": "CopyColorDataFrom" } }] }] })");
  const Prop copier = room.Put("Copier", {3, -3});
  PartOf<ConditionalPropActionComponent>(copier, "From")->Invoke(room.Put("YellowPaint", {0, -3}));
  const Guid copied = copier->GetTag<PropColorComponent>()->GetColorVariation();
  const auto hair = CharacterRecipe::GetOptionDefinition("HairBob")->GetColorVariationSet();
  CHECK(hair->TryGetVariation(copied)->GetDisplayName() == "Blond");
}

TEST("two toys keep their colours while they are one, and when they part") {
  PlayRoom room;
  const auto colorOf = [](Prop prop, const char* part = "") {
    return PartOf<PropColorComponent>(prop, part)->GetColorVariation();
  };
  const Prop boat = room.Put("ToyBoat", {0, -3});
  const Prop elephant = room.Put("ToyElephant", {4, -3});
  const Guid teal = colorOf(boat), sky = colorOf(elephant);
  room.Drag(elephant, {0, -2});
  room.Reopen();
  CHECK(colorOf(room.Find("ElephantBoat"), "Boat") == teal);
  CHECK(colorOf(room.Find("ElephantBoat"), "Elephant") == sky);

  PartOf<PropColorComponent>(room.Find("ElephantBoat"), "Elephant")->SetColorVariation(teal);
  room.Tap(room.Find("ElephantBoat"));
  room.Settle();
  CHECK(colorOf(room.Find("ToyElephant")) == teal);
}

}  // namespace Testing::PassedOnColorsTest
