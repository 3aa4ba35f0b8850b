#include "game/Gameplay/conditions/InteractionCondition.h"
#include "tests/support/PlayRoom.h"

namespace Testing::ConditionTest {

class ConditionHolder : public PropTag {
 public:
  Shared<InteractionCondition> Condition;

  FIELDS(PropTag, Condition)
};
REGISTER(ConditionHolder)

struct Row {
  std::string Condition;  // what follows "is"
  bool Passes;
  const char* Other = "Nut";
};

// This prop is a mirrored, large tray on the ground, with a seat. On that stands a saucer, and on the saucer a nut.
TEST("conditions give their answers") {
  const std::string no = R"({ "is": "AlwaysFalseCondition" })";
  const std::string yes = R"({ "is": "RandomChanceCondition", "chance": 2 })";
  const std::string food = R"({ "is": "PropHasLabelCondition", "propLabel": "Food", "checkOtherProp": true })";
  const std::string noFood = R"({ "is": "NegateCondition", "condition": )" + food + "}";
  const std::string self = R"(, "checkThisProp": true)";
  const std::string other = R"(, "checkOtherProp": true)";
  const std::string children = R"("CheckChildrenCondition")" + self;
  const std::string counted = R"("ChildCountCondition")" + self;

  const Row rows[] = {
      {R"("IsLevelEditorActiveCondition")", false},
      {R"("IsBuilderModeActiveCondition")", false},
      {R"("RandomChanceCondition", "chance": 0)", false},
      {R"("LogicalOperatorCondition", "logicalOperatorType": "Or")", true},
      {R"("LogicalOperatorCondition", "logicalOperatorType": "Or", "conditions": [)" + no + "," + yes + "]", true},
      {R"("LogicalOperatorCondition", "logicalOperatorType": "Or", "conditions": [)" + no + "]", false},
      {R"("LogicalOperatorCondition", "conditions": [)" + yes + "," + no + "]", false},
      {R"("LogicalOperatorCondition", "conditions": [)" + yes + "," + food + "]", true},
      {R"("IsStateMachineInState", "stateMachineComponent": "#", "stateComponent": "#Resting")", true},
      {R"("IsStateMachineInState", "stateMachineComponent": "#", "stateComponent": "#Moving")", false},
      {R"("TimelineDirectorStateCondition", "timelineDirector": "#")", true},
      {R"("TimelineDirectorStateCondition", "timelineDirector": "#", "playbackState": "Playing")", false},

      {R"("PropHasLabelCondition", "propLabel": "Bed")", true},  // neither side is asked
      {R"("PropHasLabelCondition", "propLabel": "Food")" + self + other, false},
      {R"("PropHasLabelCondition", "propLabel": "Bed")" + other, true, "nobody"},
      {R"("PropHasLabelCondition", "propLabel": "None")" + other, false},
      {R"("PropHasLabelCondition", "propLabel": "None")" + other, true, "Saucer"},
      {R"("FoodTypeCondition")" + other, true},
      {R"("FoodTypeCondition")" + other, false, "Saucer"},
      {R"("FoodTypeCondition")" + other, false, "Pepper"},
      {R"("FoodTypeCondition", "foodType": "Spicy")" + other, true, "Pepper"},
      {R"("FoodTypeCondition", "foodType": "Spicy")" + other, false},
      {R"("IsPropSizeCondition", "targetSize": "Large")" + self, true},
      {R"("IsPropSizeCondition", "targetSize": "Large")" + other, false},
      {R"("IsPropCondition", "propCatalogEntry": "catalogs/props/cheese")" + other, true, "Cheese"},
      {R"("IsPropCondition", "propCatalogEntry": "catalogs/props/cheese")" + other, false},
      {R"("IsMapPropCondition")" + other, true, "Room"},
      {R"("IsMapPropCondition")" + other, false},
      {R"("MovableByCondition", "movableBy": "User, GameDesigner")" + other, true},
      {R"("MovableByCondition", "movableBy": "User, GameDesigner")" + self, false},
      {R"("PropHasTagCondition", "tagType": "Surface")" + self, true},
      {R"("PropHasTagCondition", "tagType": "PropParent")" + self, false},
      {R"("PropHasTagCondition", "tagType": "PropParent", "includeDerivedTag": true)" + self, true},
      {R"("PropHasTagCondition", "tagType": "PropParent", "includeDerivedTag": true, "shouldHaveTag": false)" + other,
       true},
      {R"("IsCharacterCondition", "shouldBeCharacter": true)", false},
      {R"("IsCharacterCondition", "shouldBeCharacter": true)", true, "nobody"},
      {R"("IsCombinableCondition")", false},
      {R"("IsMirroredCondition", "shouldBeMirrored": true)" + self, true},
      {R"("IsMirroredCondition", "shouldBeMirrored": true)" + other, false},
      {R"("ParentVisualTypeCondition", "parentVisualType": "Seat")" + self, true},
      {R"("ParentVisualTypeCondition")" + other, false},  // its tag is no surface

      {R"("CheckParentCondition", "condition": { "is": "IsMapPropCondition")" + other + "}" + self, true},
      {R"("CheckParentCondition", "condition": { "is": "IsMapPropCondition")" + other + "}" + other, false},
      {R"("CheckParentCondition", "condition": )" + yes + other, false, "Room"},
      {R"("ParentPropCatalogEntryCondition", "propCatalogEntry": "catalogs/props/cheese")" + other, true},
      {R"("ParentPropCatalogEntryCondition", "propCatalogEntry": "catalogs/props/cheese", "shouldMatch": true)" + other,
       false},
      {children + R"(, "condition": )" + noFood, true},
      {children + R"(, "mode": "AllHierarchy", "condition": )" + noFood, false},
      {children + R"(, "mode": "Any", "condition": )" + food, false},
      {children + R"(, "mode": "AnyHierarchy", "shouldPassIfNoChildren": false, "condition": )" + food, true},
      {children + R"(, "mode": "AnyHierarchy", "shouldPassIfNoChildren": false, "condition": )" + no, false},
      {children + R"(, "mode": "AnyHierarchy", "condition": )" + no, true},  // the nut has no children
      {counted, false},
      {counted + R"(, "mode": "HasChildren")", true},
      {counted + R"(, "mode": "Equals", "targetChildCount": 1)", true},
      {counted + R"(, "mode": "LessThan", "targetChildCount": 1)", false},
      {counted + R"(, "mode": "LessThan", "targetChildCount": 2)", true},
      {counted + R"(, "mode": "GreaterThan", "targetChildCount": 1)", false},
      {R"("ChildCountCondition", "checkSpecificSurfaces": true, "surfacesToCheck": ["#Top"])", false},
      {R"("ArePropChildrenLoadedCondition", "shouldChildrenBeLoaded": false)" + self, false},
      {R"("CharacterRideablePropCondition")", true},
      {R"("CharacterRideablePropCondition", "checkMode": "AttachPoint")", false, "Doll"},
      {R"("CharacterRideablePropCondition", "checkMode": "AttachPoint", "isHoldable": true)", true, "Doll"},
      {R"("RaycastHitCondition", "collider": "#Top", "raycastDirection": [0, -1], "maxDistance": 1)" + other, true},
      {R"("RaycastHitCondition", "collider": "#Top", "raycastDirection": [0, -1], "maxDistance": 0.4)" + other, false},
  };

  PlayRoom room;
  room.Define(
      R"({ "name": "Saucer", "children": [{ "add": true, "name": "Top", "from": "test/surface", "at": [0, 0.5] }] })");
  room.Define(R"({ "name": "Nut", "entry": { "labels": { "allLabels": ["Food"] } } })");
  room.Put(R"({ "name": "Doll", "entry": { "labels": { "allLabels": ["Character"] } } })", {5, 0});
  room.Put("Cheese", {-5, 0});
  room.Put(R"({ "name": "Pepper", "components": [{ "add": true, "is": "FoodPropComponent", "foodType": "Spicy" }] })",
           {-3, 0});
  for (const Row& row : rows) {
    CAPTURE(row.Condition);
    const Prop tray =
        room.Put(R"({ "name": "Tray", "from": "test/furniture", "entry": { "size": "Large" }, "components": [
      { "add": true, "is": "TimelineDirector" },
      { "add": true, "is": "StateMachineComponent", "allStates": [{ "state": "#Moving", "defaultState": "#Resting" }] },
      { "add": true, "is": "ConditionHolder", "Condition": { "is": )" +
                 row.Condition + R"( } }], "children": [
      { "name": "Top", "components": [{ "is": "Surface", "visualType": "Seat" }] },
      { "add": true, "name": "Moving", "components": [{ "is": "PropState" }] },
      { "add": true, "name": "Resting", "components": [{ "is": "PropState" }] }] })");
    tray->MirrorProp(false);
    room.Put("Saucer", {0, 1});
    room.Put("Nut", {0, 1});

    const Prop otherProp = room.Find(row.Other);
    const Ref<PropTag> otherTag = otherProp ? otherProp->GetTags().GetAll().First() : nullptr;
    const Shared<InteractionCondition> condition = tray->GetTag<ConditionHolder>()->Condition;
    CHECK(condition->CanInvoke(tray, tray->GetTag<Surface>(), otherProp, otherTag) == row.Passes);
    room.GetLifeTime()->Despawn(tray);
  }
}

TEST("furniture has room for people and small things, and an oven for no one") {
  PlayRoom room;
  const Prop table = room.Put(R"({ "name": "Table", "from": "test/furniture", "components": [
    { "add": true, "is": "ConditionHolder", "Condition": { "is": "FitsOnFurnitureCondition" } }] })");
  const Prop oven = room.Put(R"({ "name": "Oven", "from": "test/furniture", "components": [
    { "add": true, "is": "ConditionHolder",
      "Condition": { "is": "FitsOnFurnitureCondition", "takesAnybody": false } }] })");
  const auto fits = [](Prop furniture, Prop guest) {
    return furniture->GetTag<ConditionHolder>()->Condition->CanInvoke(furniture, nullptr, guest, nullptr);
  };

  const struct {
    const char* Guest;
    bool OnTable, InOven;
    const char* Rider = nullptr;
  } rows[] = {
      {"Ball", true, true},
      {"Wheelchair", false, false},
      {"Cow", false, false},
      {"Hamster", true, false},
      {"BigCharacter", true, false},
      {"HomeTelevision", true, true},  // the builder's
      {"Skateboard", true, false, "Hamster"},
      {"Skateboard", false, false, "BigCharacter"},
  };
  for (const auto& row : rows) {
    CAPTURE(row.Guest);
    const Prop guest = room.Put(row.Guest, {5, 0});
    if (row.Rider) guest->GetDerivedTag<PropParent>()->ForceAddChildWithoutFalling(room.Put(row.Rider, {9, 0}));
    CHECK(fits(table, guest) == row.OnTable);
    CHECK(fits(oven, guest) == row.InOven);
    room.GetLifeTime()->Despawn(guest);
  }

  // Somebody may sit down on what is there already.
  const Prop skateboard = room.Put("Skateboard", {5, 0});
  skateboard->GetDerivedTag<PropParent>()->ForceAddChildWithoutFalling(room.Put("BigCharacter", {9, 0}));
  table->GetDerivedTag<PropParent>()->ForceAddChildWithoutFalling(skateboard);
  CHECK(fits(table, skateboard));
}

TEST("content can't ask for a tag of a class that is none") {
  PlayRoom room;
  CHECK_THROWS_WITH(room.Define(R"({ "name": "Tray", "components": [{ "add": true, "is": "ConditionHolder",
    "Condition": { "is": "PropHasTagCondition", "tagType": "Camera" } }] })"),
                    doctest::Contains("Type Camera is not a subclass of PropTag"));
}

}  // namespace Testing::ConditionTest
