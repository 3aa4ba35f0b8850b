#include "engine/math/Math.h"
#include "game/Gameplay/children/DropOffHandler.h"
#include "game/Gameplay/surfaces/SnapPoint.h"
#include "tests/support/AuthoredField.h"
#include "tests/support/Diary.h"

namespace Testing::ChildrenTest {

constexpr const char* Top = R"({ "name": "Top", "from": "test/surface", "at": [0, 1] })";

/// Furniture at (4, -3), with its top at y = -1.
Prop PutStand(PlayRoom& room, const std::string& components, std::vector<std::string> states = {}) {
  return room.Put(NotedProp{"Stand", components, "", states, "test/furniture"}.ToJson(), {4, 0});
}

/// At x = 0, with an acorn on it.
Prop PutTray(PlayRoom& room, const std::string& components = "") {
  const Prop tray = room.Put(NotedProp{"Salver", components, Top}.ToJson());
  REQUIRE(room.Put("Acorn")->GetParentProp() == tray);
  return tray;
}

TEST("a stand holds fast what is put on it, with its load, until that is moved away, also after the builder was open") {
  PlayRoom room;
  PutStand(room, R"({ "is": "OnChildAddedBlockMoving", "propParent": "#Top" })");
  const Prop tray = PutTray(room);
  room.Drag(tray, {4, 0});
  CHECK(IsNear(PlaceOf(tray), {4, -1}));
  for (const bool isOpen : {true, false}) room.Session->SetBuilderModeActive(isOpen);
  for (const Prop& prop : {tray, room.Find("Acorn")}) {
    const int finger = room.Press(prop);
    Wait(0.4);
    CHECK(room.Session->GetActiveDrags().IsEmpty());
    room.Lift(finger);
  }

  room.Session->GetGroundSurface()->ForceAddChild(tray, {0, -3, 0}, false);
  room.Drag(room.Find("Acorn"), {-4, 0});
  room.Drag(tray, {-2, 0});
}

TEST("a hook turns and sizes a prop at the moment that content names") {
  const std::pair<std::string, std::string> cases[] = {
      {"OnChildAdded", "110"}, {"OnChildLanded", "010"}, {"OnChildRemoved", "001"}};
  for (const auto& [moment, expected] : cases) {
    SUBCASE(moment.c_str()) {
      PlayRoom room;
      const std::string fields = R"("propParent": "#Top", "listenCallback": ")" + moment + "\" }";
      PutStand(room, R"({ "is": "OnChildChangedTransformRotation", "rotation": [0, 0, 45], )" + fields +
                         R"(, { "is": "OnChildChangedTransformScale", "scale": 0.5, )" + fields);
      const Prop acorn = room.Put("Acorn");
      std::string seen;
      const auto look = [&] {
        const bool isTurned = RoundToInt(acorn->GetTransform()->GetEulerAngles().z) == 45;
        CHECK(isTurned == Approximately(acorn->GetTransform()->GetLocalScale().x, 0.5f));
        seen += isTurned ? "1" : "0";
      };

      room.Lift(room.Carry(acorn, {4, 2}));
      look();
      room.Settle();
      look();
      acorn->GetTransform()->SetLocalEulerAngles({});
      acorn->GetMovableComponent()->ApplyDefaultScale();
      room.Session->GetGroundSurface()->ForceAddChild(acorn, {0, -3, 0}, false);
      look();
      CHECK(seen == expected);
    }
  }
}

TEST("a table is laid from the first landing until the last prop leaves") {
  PlayRoom room;
  const Prop table = PutStand(room, R"({ "is": "OnChildLandedTransformerComponent", "surface": "#Top",
    "onState": "#Laid", "offState": "#Bare" })",
                              {"Bare", "Laid"});
  const Prop acorn = room.Put("Acorn"), chestnut = room.Put("Chestnut", {-2, 0});
  room.Lift(room.Carry(acorn, {3.3, 2}));
  CHECK(Diary::Take(table) == "Bare");
  room.Drag(chestnut, {4.7, 0});
  room.Drag(acorn, {0, 0});
  CHECK(Diary::Take(table) == "Laid");
  room.Drag(chestnut, {-2, 0});
  CHECK(Diary::Take(table) == "Bare");
}

TEST("a pan knows when it is on the stove, and tells only of the player's moves") {
  PlayRoom room;
  PutStand(room, "");
  const Prop pan = room.Put(NotedProp{
      "Skillet",
      R"(
    { "is": "OnParentChangedComponent", "onParentChanged": { "call": "Note" } },
    { "is": "OnParentedTransformerComponent", "onParentedState": "#Hot", "onUnparentedState": "#Cold",
      "condition": { "is": "NegateCondition", "condition": { "is": "IsMapPropCondition", "checkOtherProp": true } } })",
      Top,
      {"Cold", "Hot"}}.ToJson());
  room.Drag(pan, {4, 0});
  CHECK(Diary::Take(pan) == "Cold Hot Stand");
  room.Put("Acorn", {4, 1});
  CHECK(Diary::Take(pan) == "Hot");
  room.Reopen();
  const Prop restored = room.Find("Skillet");
  CHECK(Diary::Take(restored) == "Hot");
  room.Session->GetGroundSurface()->ForceAddChild(restored, {0, -3, 0}, false);
  CHECK(Diary::Take(restored) == "Cold");
}

TEST("a newcomer pushes off what was there, and loses its own load unless it is restored") {
  PlayRoom room;
  const Prop stand = PutStand(room, R"({ "is": "DropChildrenOnChildAdded", "propParent": "#Top" },
                                       { "is": "UnparentOnChildAdded", "propParent": "#Top" })");
  const Prop chestnut = room.Put("Chestnut", {4, 0});
  const Prop tray = PutTray(room);
  room.Drag(tray, {4, 0});
  CHECK(tray->GetParentProp() == stand);
  CHECK(chestnut->GetParentProp() == room.Map);
  CHECK(room.Find("Acorn")->GetParentProp() == room.Map);

  room.Put("Walnut", {4, 1});
  room.Reopen();
  CHECK(room.Find("Walnut")->GetParentPropName() == "Salver");
}

TEST("two stands that lie over each other don't throw their loads to and fro") {
  PlayRoom room;
  const std::string clears = R"({ "is": "DropChildrenOnChildAdded", "propParent": "#Top" })";
  const Prop stands[] = {PutStand(room, clears), PutStand(room, clears)};
  for (const char* nut : {"Acorn", "Chestnut", "Walnut"}) room.Put(nut, {4, 1});
  CHECK(stands[0]->GetChildren().Count() + stands[1]->GetChildren().Count() == 2);
}

TEST("a hoop drops each prop once, a while after the last landing, and none out of a finger") {
  PlayRoom room;
  const Prop hoop = PutStand(room, R"({ "is": "DropChildrenOnChildLanded", "propParent": "#Top", "delay": 2 })");
  const Prop acorn = room.Put("Acorn"), chestnut = room.Put("Chestnut", {-2, 0}), walnut = room.Put("Walnut", {-4, 0});
  room.Drag(acorn, {3.3, 0});
  room.Drag(chestnut, {4.7, 0});
  CHECK(hoop->GetChildren().Count() == 2);
  const int finger = room.Carry(chestnut, {0, 2});
  Wait(1);
  CHECK(acorn->GetParentProp() == room.Map);
  CHECK(chestnut->GetParentSurface() == room.Session->GetMap()->GetDragParent());
  room.Lift(finger);

  room.Carry(acorn, {-6, 2});
  room.Drag(walnut, {4, 0});
  Wait(2);
  CHECK(hoop->GetChildren().IsEmpty());
  CHECK(acorn->GetParentSurface() == room.Session->GetMap()->GetDragParent());
}

TEST("an arriving bus sets its load down at the nearest free points") {
  PlayRoom room;
  const std::string bus = R"({ "is": "DropOffChildrenOnLoadComponent", "respectMaxChildCount": true, "recursive": true,
    "dropOffCondition": { "is": "IsPropCondition", "checkOtherProp": true, "propCatalogEntry": "catalogs/props/apple" } })";
  CHECK_THROWS_WITH(PutStand(room, bus), "There is no DropOffHandler component attached to the map prop!");
  room.AddDropOffPoints();
  const auto points = PartOf<DropOffHandler>(room.Map);
  CHECK(points->GetNearestSnapPoint({0, 0}, true)->GetName() == "East");
  int& roomInTheWest = FieldOf<int>(*PartOf<SnapPoint>(room.Map, "West"), "_maxChildren");
  roomInTheWest = -1;  // any number
  CHECK(points->GetNearestSnapPoint({-1, 0}, true)->GetName() == "West");
  roomInTheWest = 1;

  const Prop stand = room.Put(NotedProp{"Bus", bus, "", {}, "test/furniture"}.ToJson(), {-2, 0});
  room.Put("Apple", {-2, 0});
  room.Put(NotedProp{"Salver", "", Top}.ToJson(), {-2, 0});
  room.Put("Apple", {-2, 1});
  CHECK(stand->GetChildrenCount([](Prop) { return true; }) == 3);
  room.Reopen();
  room.Settle();
  CHECK(IsNear(PlaceOf(room.FindAll("Apple").Last()), {-6, -3}));
  CHECK(IsNear(PlaceOf(room.Find("Apple")), {6, -3}));
  CHECK(room.Find("Salver")->GetParentPropName() == "Bus");
}

TEST("a table that is cleared at each visit spares what lay on its trays") {
  PlayRoom room;
  room.AddDropOffPoints();
  PutStand(room, R"({ "is": "DestroyChildrenOnLoadComponent", "dropOffSubChildren": true })");
  room.Drag(PutTray(room), {4, 0});
  room.Put("Chestnut", {3.1, -0.5});
  room.Put("Walnut", {4.9, -0.5});
  room.Reopen();
  room.Settle();
  CHECK(room.Count("Salver") + room.Count("Chestnut") + room.Count("Walnut") == 0);
  CHECK(IsNear(PlaceOf(room.Find("Acorn")), {6, -3}));
}

}  // namespace Testing::ChildrenTest
