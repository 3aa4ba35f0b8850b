/*
 * Tests how a tray that is let go over the bin sorts itself: the tray goes onto a pile, and what
 * lay on it goes into the rubbish. Bin and tray are described here with bare surfaces and snap
 * points. The bin has to be defined before the tray, since the tray stores the bin's catalogue
 * entry in order to recognise it. Everything after that is dragging, and then asking who is whose
 * parent.
 */
#include "game/data/props/PropCatalogEntry.h"
#include "tests/support/AuthoredField.h"
#include "tests/support/Diary.h"

namespace Testing::TraysTest {

// The entry exists only once the bin has been defined, so it can't stand in the tray's text and is
// written into the field afterwards.
void DefineTray(PlayRoom& room, Prop can) {
  const Prop tray = room.Define(R"({ "name": "Tray", "components": [
    { "add": true, "is": "FastFoodTray", "FoodParent": "#Food", "gravityRaycastSource": "#", "trayStackingParent": "#Pile" }],
    "children": [
      { "add": true, "name": "Food", "from": "test/surface", "at": [0, 1] },
      { "add": true, "name": "Pile", "components": [{ "is": "SnapPoint" }], "at": [0, 0.1] }] })");
  for (Ref<PropTag> tag : tray->GetTags().GetAll()) {
    // A prop has other tags too, and just the tray's own component has this field.
    if (Type::Of(*tag).GetName() != "FastFoodTray") continue;
    FieldOf<Ref<PropCatalogEntry>>(*tag, "_fastFoodTrashcanEntry") = can->GetPropCatalogEntry();
  }
}

TEST("a tray over the bin empties itself, with what is in boxes, and lands on the pile") {
  PlayRoom room;
  const Prop can = room.Define(NotedProp{
      "Can",
      R"({ "is": "FastFoodTrashcan", "TrashParent": "#Rubbish", "TrayParent": "#Trays" })",
      R"({ "name": "Rubbish", "from": "test/target", "at": [0, 1], "components": [{ "add": true, "is": "Surface" }] },
       { "name": "Trays", "at": [2, 0], "components": [{ "is": "SnapPoint" }] })",
      {},
      "test/furniture"}
                                   .ToJson());
  DefineTray(room, can);
  const Prop bin = room.Put("Can", {3, 0});
  const Prop first = room.Put("Tray", {-3, 0});
  // The box falls onto the tray and the egg into the box, which makes contents two levels deep.
  const Prop box = room.Put(
      R"({ "name": "Box", "children": [{ "add": true, "name": "Inside", "from": "test/surface" }] })", {-3, 2});
  const Prop food = room.Put("Egg", {-3, 3});
  REQUIRE(food->GetParentProp() == box);
  REQUIRE(box->GetParentProp() == first);

  // Moves the tray somewhere else first, since only the bin may empty it.
  room.Drag(first, {-5, 0});
  CHECK(box->GetParentProp() == first);

  room.Drag(first, {3, 0});
  CHECK(first->GetParentSurface()->GetName() == "Trays");
  CHECK(first->GetChildren().IsEmpty());
  CHECK(box->GetParentSurface()->GetName() == "Rubbish");
  // The egg's surface is the rubbish itself and no longer the inside of the box.
  CHECK(food->GetParentSurface()->GetName() == "Rubbish");

  const Prop second = room.Put("Tray", {-3, 0});
  room.Drag(second, {3, 0});
  // The bin holds the first tray, and later ones go onto the tray that is already there.
  CHECK(second->GetParentProp() == first);
  CHECK(bin->GetChildren().Contains(first));

  // One stands on the other.
  const Prop lower = room.Put("Tray", {-3, 0}), upper = room.Put("Tray", {-3, 3});
  REQUIRE(upper->GetParentProp() == lower);
  room.Drag(lower, {3, 0});
  // Climbs from parent to parent until it meets the first tray or runs out. The order within the
  // pile is therefore left open.
  const auto isPiled = [&](Prop tray) {
    while (tray && tray != first) tray = tray->GetParentProp();
    return tray == first;
  };
  CHECK(isPiled(lower));
  CHECK(isPiled(upper));
  // Trays are piled up and never thrown away, so all four must still exist.
  CHECK(room.Count("Tray") == 4);
}

}  // namespace Testing::TraysTest
