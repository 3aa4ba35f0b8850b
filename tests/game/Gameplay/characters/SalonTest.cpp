/*
 * Plays through the ways in which hair, fur and toys change their look: a styling station,
 * scissors, foam and towel, dyes, a brush and props that merge. Each test sets up a room, moves
 * tools with a simulated finger and waits for the effect to run. Results are then read from the
 * recipe, the cover or the colour component, often after a save or a reopened room, so that a
 * change which is only visible but not stored is caught. Positions and waiting times belong
 * together: a tool has to stay in reach for long enough to act.
 */
#include "game/Gameplay/characters/salon/CharacterCustomizationOptionPreview.h"
#include "game/Gameplay/colors/PropColorComponent.h"
#include "game/Gameplay/relays/ConditionalActions.h"
#include "game/Gameplay/rendering/RendererSortOrders.h"
#include "game/data/customization/CharacterOption.h"
#include "game/managers/inventory/InventoryManager.h"
#include "tests/game/Gameplay/characters/People.h"

namespace Testing::SalonTest {

// The buttons are children of the station's screen, so "Next" taps the position of
// "Screen/NextStyle".
void Press(PlayRoom& room, Prop station, const std::string& button) {
  room.Tap(Vector2(station->GetTransform()->Find("Screen/" + button + "Style")->GetPosition()));
}

// Loads a station from a record that holds only its catalog id and a counter, here the index of
// the chosen style. No id is passed to LoadProp, so the one in the record has to serve.
Prop Restore(PlayRoom& room, const char* id, int index) {
  const auto record = MakeShared<SavedProp>();
  record->PropCatalogEntryId = id;
  record->NumericCounter = MakeShared<SavedNumericCounterTag>(index);
  return room.GetLifeTime()->LoadProp(nullptr, record);
}

TEST("the station goes round its styles, takes foam but not mud with the old hair, and leaves babies alone") {
  PlayRoom room;
  const Prop station = room.Put("TealStylingChair", {0, -3});
  const Prop amos = PutCharacter(room, "Amos", {0, -1.5f});
  Press(room, station, "Previous");
  Cover(amos, "Foam");
  Press(room, station, "Choose");
  // Pressed while the chosen style is still being put on, and must have no effect. Had it gone
  // back one style, the Next below would only return to "HairScarf" instead of reaching
  // "HairBraid".
  Press(room, station, "Previous");
  Wait(1.1f);
  CHECK(WornBy(amos, "Hair") == "HairScarf 0");
  CHECK(CoverOf(amos) == "");

  Press(room, station, "Next");
  // Unlike foam, which went with the old hair above, mud must still stick to Amos after the
  // change.
  Cover(amos, "Mud");
  Press(room, station, "Choose");
  Wait(1.1f);
  CHECK(WornBy(amos, "Hair") == "HairBraid 0");
  CHECK(CoverOf(amos) == "Mud");

  // Frees the seat, which the baby takes next.
  room.Drag(amos, {5, -3});
  const Prop bibi = PutCharacter(room, "Bibi", {0, -1.5f});
  // Without this the last check would prove nothing, as a baby that isn't seated couldn't be
  // styled anyway.
  REQUIRE(bibi->GetParentProp() == station);
  Press(room, station, "Choose");
  Wait(1.1f);
  CHECK(WornBy(bibi, "Hair") == "");
}

TEST("a saved style beyond the catalog is the first, and an empty catalog shows nothing") {
  PlayRoom room;
  // Pairs of saved and expected index. An index outside the catalog goes to the first style and
  // isn't clamped to the nearest end: 99 becomes 0, not the last.
  for (const auto& [saved, shown] : {std::pair(3, 3), std::pair(99, 0), std::pair(-1, 0)}) {
    CHECK(Restore(room, "TealStylingChair", saved)->Save()->NumericCounter->Value == shown);
  }

  // One tap calls next, previous and equip in turn on a catalog without entries, so going round
  // must cope with a count of zero.
  room.Define(R"({ "name": "Bare", "from": "kinds/chair", "picture": "art/salon/stool", "seat": [0, 1],
    "components": [{ "add": true, "is": "CharacterCustomizationBrowserComponent", "catalog": { "entries": [] },
      "propParent": "#Seat/Line", "preview": "#Preview", "equipTimelineDirector": "#Tap" },
      { "is": "TappableActionComponent", "onTap": [{ "call": "OnNextButtonClick" }, { "call": "OnPreviousButtonClick" },
        { "call": "EquipCurrentlySelectedEntry" }] }],
    "children": [{ "add": true, "name": "Preview", "components": [{ "is": "CharacterCustomizationOptionPreview" }] }] })");
  const Prop bare = room.Put("Bare", {0, -3});
  room.Tap(bare);
  CHECK(PartOf<CharacterCustomizationOptionPreview>(bare, "Preview")->GetRelativeRendererSortOrders().IsEmpty());
}

TEST("scissors cut another style three times in four seconds, also a baby's, and end when there is none to give") {
  PlayRoom room;
  const Prop scissors = room.Put("Scissors", {-5, -3});
  // Returns the number of styles cut during one visit of the scissors. The target lies half a unit
  // below the given height: 2.5 above the place of Amos, 0.5 above that of Bibi.
  const auto countCuts = [&](Prop character, float height) {
    int cuts = 0;
    const Connection counting =
        character->GetCharacterCustomizationComponent()->GetUnsavedCharacterRecipe()->OnOptionChanged.Add(
            [&](auto before, auto now) { cuts += now && now != before && now->GetId() != "HairScarf"; });
    const int finger = room.Carry(scissors, PlaceOf(character) + Vector2(0, height - 0.5f));
    Wait(4);
    room.CarryOn(finger, scissors, {-5, -3});
    room.Lift(finger);
    // Time for a late cut to show up, so a count of 3 also means that cutting has stopped.
    Wait(2);
    return cuts;
  };
  CHECK(countCuts(PutCharacter(room, "Amos"), 3) == 3);
  CHECK(countCuts(PutCharacter(room, "Bibi", {3, -3}), 1) == 3);

  // An adult built for this test alone, whose hair changer is pointed at the group "Wigs", where
  // there is no style to pick.
  room.Define(R"({ "name": "Picky", "from": "people/kinds/character", "body": "big", "size": "Large", "height": 3,
    "hipX": 0, "hipY": 1, "ankleDrop": 1, "neckY": 2, "neckRise": 1, "mouthRise": 0, "shoulderX": 0, "shoulderY": 2,
    "shoulderRise": 1, "handOut": 0, "handDrop": 1, "children": [
      { "name": "Picture", "children": [{ "name": "Doll", "children": [
        { "add": true, "name": "Root", "from": "people/kinds/person-doll" }] }] },
      { "name": "Haircut", "components": [{ "is": "CharacterHairChangerComponent",
        "adultGroup": { "is": "CharacterCustomizationGroup", "id": "Wigs" } }] }] })");
  CHECK(countCuts(room.Put("Picky", {6, -3}), 3) == 0);
}

TEST("a dog is lathered, and rubbed dry with a towel") {
  PlayRoom room;
  const Prop dog = room.Put("Dog", {0, -3});
  // Rubs with one tool and returns what then sticks to the dog. Both calls share the dog, so the
  // towel has to follow the shampoo: an empty result proves something only if there was foam.
  const auto rub = [&](const char* tool) {
    const int finger = room.Carry(room.Put(tool, {-5, -3}), {0, -2.6f});
    Wait(1);
    room.Lift(finger);
    Wait(1);
    return CoverOf(dog);
  };
  CHECK(rub("RoseShampoo") == "Foam");
  CHECK(rub("TealFoldedTowel") == "");
}

TEST("a dye colours hair of any set, a baby's too, after enough rubbing") {
  // The override set is "Things" where the dye's colour is recorded from that set, and empty where
  // the hair's own set serves. Height moves the tool to the head, to -0.4 for 3 and to -2.4 for 1.
  const struct {
    const char *Character, *Dye, *Group, *Worn, *OverrideSet;
    float Height;
  } cases[] = {{"Amos", "BlueDye", "Hair", "HairShort 7", "Things", 3},
               {"Amos", "RoseDye", "Hair", "HairShort 8", "", 3},
               {"Samira", "LeafDye", "Hair", "HairScarf 4", "", 3},
               {"Bibi", "VioletDye", "BabyHair", "BabyCurls 9", "", 1}};
  for (const auto& [id, dye, group, worn, overrideSet, height] : cases) {
    // The test body is run again for each dye, so every case gets a fresh room. The dyes must
    // differ, as they name the subcases.
    SUBCASE(dye) {
      PlayRoom room;
      const Prop character = PutCharacter(room, id);
      const int finger = room.Carry(room.Put(dye, {-5, -3}), {0, -3.4f + height});
      // Touching the hair isn't enough; the colour may come only during the rubbing that follows.
      CHECK(WornBy(character, group) != worn);
      Wait(0.8f);
      room.Lift(finger);
      CHECK(WornBy(Reload(room, character), group) == worn);
      // Reload has taken the old character away, so the recipe is read from the one found by id.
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
  // The brush goes from pot to toy without being let go, and stays half a second at each to take
  // the colour and to give it.
  room.CarryOn(finger, brush, {4, -2.1f});
  Wait(0.5f);
  CHECK(colorOf(toy) == yellow);
  CHECK(colorOf(pot) == yellow);
}

TEST("a colour that a set lacks becomes its nearest") {
  PlayRoom room;
  // The child copies a colour to the root's component, limited to the hair set. The conditional
  // action lets the test start the copy with a prop of its choice.
  room.Define(R"({ "name": "Copier", "components": [{ "add": true, "is": "PropColorComponent" }], "children": [
    { "add": true, "name": "From", "components": [
      { "is": "CopyColorDataFromPropComponent", "propColorComponent": "#/",
        "referenceColorVariationSet": "catalogs/colors/hair" },
      { "is": "ConditionalPropActionComponent", "action": { "call": "CopyColorDataFrom" } }] }] })");
  const Prop copier = room.Put("Copier", {3, -3});
  PartOf<ConditionalPropActionComponent>(copier, "From")->Invoke(room.Put("YellowPaint", {0, -3}));
  const Guid copied = copier->GetTag<PropColorComponent>()->GetColorVariation();
  const auto hair = CharacterRecipe::GetOptionDefinition("HairBob")->GetColorVariationSet();
  // The paint's yellow isn't in the hair set, so the stored colour must be one that the set does
  // know, "Blond".
  CHECK(hair->TryGetVariation(copied)->GetDisplayName() == "Blond");
}

TEST("two toys keep their colours while they are one, and when they part") {
  PlayRoom room;
  // An empty part means the prop itself; a name picks one half of the merged toy.
  const auto colorOf = [](Prop prop, const char* part = "") {
    return PartOf<PropColorComponent>(prop, part)->GetColorVariation();
  };
  const Prop boat = room.Put("ToyBoat", {0, -3});
  const Prop elephant = room.Put("ToyElephant", {4, -3});
  const Guid teal = colorOf(boat), sky = colorOf(elephant);
  room.Drag(elephant, {0, -2});
  // Reopened while merged, so both colours have to be in the record of the combined prop.
  room.Reopen();
  CHECK(colorOf(room.Find("ElephantBoat"), "Boat") == teal);
  CHECK(colorOf(room.Find("ElephantBoat"), "Elephant") == sky);

  // Recoloured while merged. The elephant must leave with teal and not with the sky colour it came
  // with, which shows that parting reads the present colour.
  PartOf<PropColorComponent>(room.Find("ElephantBoat"), "Elephant")->SetColorVariation(teal);
  room.Tap(room.Find("ElephantBoat"));
  room.Settle();
  CHECK(colorOf(room.Find("ToyElephant")) == teal);
}

}  // namespace Testing::SalonTest
