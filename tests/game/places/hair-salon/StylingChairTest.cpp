/*
 * Taps a salon station's screen buttons and checks what the character in the seat wears and is
 * covered with. Restore loads a station from a saved record instead, which lets a test hand it a
 * style index outside the catalog. The last test defines a chair whose catalog has no entries and
 * runs the browser's calls on it.
 */
#include "game/Gameplay/rendering/RendererSortOrders.h"
#include "game/places/hair-salon/CharacterCustomizationOptionPreview.h"
#include "tests/game/Gameplay/characters/People.h"

namespace Testing::StylingChairTest {

void Press(PlayRoom& room, Prop station, const std::string& button) {
  room.Tap(Vector2(station->GetTransform()->Find("Screen/" + button + "Style")->GetPosition()));
}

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
  // The second press of Previous comes before the wait, so the checks also cover a change of style
  // made right after Choose.
  Press(room, station, "Previous");
  Cover(amos, "Foam");
  Press(room, station, "Choose");
  Press(room, station, "Previous");
  Wait(1.1f);
  CHECK(WornBy(amos, "Hair") == "HairScarf 0");
  CHECK(CoverOf(amos) == "");

  Press(room, station, "Next");
  Cover(amos, "Mud");
  Press(room, station, "Choose");
  Wait(1.1f);
  CHECK(WornBy(amos, "Hair") == "HairBraid 0");
  CHECK(CoverOf(amos) == "Mud");

  room.Drag(amos, {5, -3});
  const Prop bibi = PutCharacter(room, "Bibi", {0, -1.5f});
  // Without a seated baby the empty hair below would prove nothing, because Choose would have had
  // nobody to act on.
  REQUIRE(bibi->GetParentProp() == station);
  Press(room, station, "Choose");
  Wait(1.1f);
  CHECK(WornBy(bibi, "Hair") == "");
}

TEST("a saved style beyond the catalog is the first, and an empty catalog shows nothing") {
  PlayRoom room;
  // Index 3 is inside the catalog and stays. Both 99 and -1 become 0, so a bad index goes to the
  // first style and not to the nearest end.
  for (const auto& [saved, shown] : {std::pair(3, 3), std::pair(99, 0), std::pair(-1, 0)}) {
    CHECK(Restore(room, "TealStylingChair", saved)->Save()->NumericCounter->Value == shown);
  }

  // One tap calls next, previous and equip in turn, so all three meet a catalog of zero entries.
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

}  // namespace Testing::StylingChairTest
