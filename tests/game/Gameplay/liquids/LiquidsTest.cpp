#include "engine/graphics/SpriteRenderer.h"
#include "game/Gameplay/liquids/LiquidComponent.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/data/props/LiquidCatalog.h"
#include "game/places/kitchen-lab/LiquidMixerComponent.h"
#include "tests/game/Gameplay/characters/People.h"
#include "tests/support/PlayRoom.h"

namespace Testing::LiquidsTest {

std::string LiquidIn(Prop prop, std::string_view path = "Spout") {
  const Ref<LiquidCatalogEntry> liquid = PartOf<LiquidComponent>(prop, path)->GetCurrentLiquid();
  return liquid ? liquid->GetId().ToString() : "nothing";
}

std::string ColorOf(Prop prop, std::string_view path) {
  return PartOf<SpriteRenderer>(prop, path)->GetColor().ToString().substr(0, 7);
}

std::string StateOf(Prop prop, std::string_view path) {
  return PartOf<StateMachineComponent>(prop, path)->GetCurrentStateName();
}

bool Shows(Prop prop, std::string_view path) { return prop->GetTransform()->Find(path)->GetOwner()->IsActive(); }

/// Holds it there for a while, and puts it down at the room's left.
void Pour(PlayRoom& room, Prop vessel, Vector2 place, double seconds = 1.6) {
  const int finger = room.Carry(vessel, place);
  Wait(seconds);
  room.CarryOn(finger, vessel, {-6.5f, -2.5f});
  room.Lift(finger);
  room.Settle();
}

void Replace(std::string& saved, std::string_view from, std::string_view to) {
  REQUIRE(saved.find(from) != std::string::npos);
  saved.replace(saved.find(from), from.size(), to);
}

TEST("a jug fills a glass after half a second and is empty, until the next visit") {
  PlayRoom room;
  const Prop glass = room.Put("Glass", {2, 0});
  const Prop jug = room.Put("MilkJug", {-3, 0});
  CHECK(!Shows(glass, "Picture/Liquid"));

  Pour(room, jug, {2, -2}, 0.2);
  CHECK(LiquidIn(glass) == "nothing");
  CHECK(StateOf(jug, "Poses") == "Untilted");

  Pour(room, jug, {2, -2});
  CHECK(LiquidIn(glass) == "Milk");
  CHECK(Shows(glass, "Picture/Liquid"));
  CHECK(LiquidIn(jug) == "nothing");
  CHECK(!Shows(jug, "Picture/Liquid"));

  std::string saved = room.Save();
  room.Reopen(saved);
  CHECK(LiquidIn(room.Find("Glass")) == "Milk");
  CHECK(ColorOf(room.Find("Glass"), "Picture/Liquid") == "#F7F4EF");
  CHECK(LiquidIn(room.Find("MilkJug")) == "Milk");

  // The glass has that already.
  Pour(room, room.Find("MilkJug"), {2, -2});
  CHECK(LiquidIn(room.Find("MilkJug")) == "Milk");

  Replace(saved, R"("Milk")", R"("Quicksilver")");
  room.Reopen(saved);
  CHECK(LiquidIn(room.Find("Glass")) == "nothing");
}

TEST("a bottle that is let go while it pours stands up full, and its stream is gone") {
  PlayRoom room;
  const Prop jug = room.Put("Jug", {2, 0});
  const Prop bottle = room.Put("RedBottle", {-3, 0});
  const int finger = room.Carry(bottle, {2, -1.5f});
  Wait(0.85);
  CHECK(Shows(bottle, "Lip/Stream"));
  CHECK(ColorOf(jug, "Picture/Liquid") != "#E5484D");

  room.Lift(finger);
  room.Settle();
  CHECK(ColorOf(jug, "Picture/Liquid") == "#E5484D");
  CHECK(LiquidIn(bottle) == "BerryJuice");
  CHECK(Shows(bottle, "Picture/Liquid"));
  CHECK(!Shows(bottle, "Lip/Stream"));
  CHECK(!Shows(bottle, "Picture/Poured"));
  CHECK(IsNear(bottle->GetVfxRootGameObject()->GetTransform()->GetLocalPosition(), {0, 0}));
}

TEST("a vessel whose target is taken away before it pours keeps its liquid") {
  PlayRoom room;
  const Prop glass = room.Put("Glass", {2, 0});
  const Prop jug = room.Put("Jug", {-3, 0});
  room.Carry(jug, {2, -2});
  Wait(0.2);
  room.GetLifeTime()->Despawn(glass);
  Wait(1);
  CHECK(LiquidIn(jug) == "Water");
}

TEST("a tap fills what stands below it while it runs, and the sink takes any liquid") {
  PlayRoom room;
  const Prop sink = room.Put("LabSink", {0, 0});
  const Prop tap = room.Spawn("LabTap");
  const auto mount = PartOf<PropParent>(sink, "Mount");
  mount->ForceAddChild(tap, mount->GetTransform()->GetPosition(), false);
  const Prop glass = room.Put("Glass", {0.2f, 0});
  REQUIRE(glass->GetParentProp() == sink);
  Wait(1);
  CHECK(LiquidIn(glass) == "nothing");

  room.Tap(PlaceOf(tap) + Vector2(0.1f, 0.8f));
  Wait(0.3);
  CHECK(LiquidIn(glass) == "nothing");
  Wait(0.4);
  CHECK(LiquidIn(glass) == "Water");
  room.Tap(PlaceOf(tap) + Vector2(0.1f, 0.8f));
  CHECK(StateOf(tap, "") == "Off");

  room.GetLifeTime()->Despawn(glass);
  const Prop flask = room.Put("Flask", {-4, 0});
  Pour(room, flask, {0.2f, -1});
  CHECK(LiquidIn(flask) == "nothing");
  CHECK(ColorOf(sink, "Drain/Splash") == "#F7A6B8");
}

TEST("a character drinks what is held to its mouth, and a potion works a second later") {
  constexpr auto Eating = CharacterAnimatorControllerLayerEnum::AdditiveEat;
  PlayRoom room;
  const Prop amos = PutCharacter(room, "Amos", {3, -3});
  const Ref<Transform> mouth = amos->GetCharacterPropComponent()->GetDefaultMouthTransform();
  for (const auto& [id, state] : {std::pair("HotTube", "EatChilli"), {"Jug", "Eat"}, {"GreenTube", "Eat"}}) {
    CAPTURE(std::string(id));
    Wait(3);
    const Prop vessel = room.Put(id, {-3, 0});
    const int finger = room.Carry(vessel, mouth->GetPosition());
    for (int frame = 0; frame < 90 && LiquidIn(vessel) != "nothing"; ++frame) Step();
    Wait(0.2);
    CHECK(LiquidIn(vessel) == "nothing");
    CHECK(IsInState(amos, state, Eating));
    CHECK(PartOf<SpriteRenderer>(vessel, "Lip/Stream")->GetBounds().GetMin().y > mouth->GetPosition().y - 0.5f);
    room.GetLifeTime()->Despawn(vessel);
    room.Lift(finger);
  }
  Wait(1.1);
  CHECK(IsInState(amos, "Potion", Eating));
  CHECK(ControllerOf(amos)->GetPotionIndex() == 1);
}

TEST("hot chocolate is drunk, and poured anew from a pot that steams on the fire") {
  PlayRoom room;
  const Prop amos = PutCharacter(room, "Amos", {3, -3});
  const Prop mug = room.Put("HotChocolate", {-3, 0});
  Pour(room, mug, amos->GetCharacterPropComponent()->GetDefaultMouthTransform()->GetPosition());
  CHECK(LiquidIn(mug) == "nothing");
  room.GetLifeTime()->Despawn(amos);
  room.Drag(mug, {-3, 0});
  const Prop pot = room.Put("CocoaPot", {6, 0});
  Pour(room, pot, {-3, -2});
  CHECK(LiquidIn(mug) == "Cocoa");

  room.Put("Campfire");
  CHECK(StateOf(pot, "Warmth") == "Cold");
  room.Drag(pot, {0, -2.5f});
  room.Reopen();
  CHECK(StateOf(room.Find("CocoaPot"), "Warmth") == "Steaming");
  room.Carry(room.Find("CocoaPot"), {0, 2});
  CHECK(StateOf(room.Find("CocoaPot"), "Warmth") == "Cold");
}

TEST("a container that is authored wrongly doesn't start") {
  PlayRoom room;
  CHECK_THROWS_WITH(room.Spawn(R"({ "name": "Dry", "from": "kinds/bottle", "picture": "art/vessels/bottle",
                                    "lip": [0, 0], "liquid": null })"),
                    "Liquid not set on infinite liquid provider prop: Dry");
  CHECK_THROWS_WITH(
      room.Spawn(R"({ "name": "Saver", "from": "kinds/vessel", "picture": "art/vessels/jug", "lip": [0, 0],
      "children": [{ "name": "Poses", "components": [{ "is": "StateMachineComponent", "saveEnabled": true }] }] })"),
      "State machine has save flag enabled: Saver");
}

/// A mixing machine at x = 2, with a glass under its spout.
struct Lab : PlayRoom {
  static constexpr Vector2 StarButton{3.28f, GroundY + 0.84f};

  Lab() {
    Put("MixingMachine", {2, 0});
    Put("Glass", {2, -2});
  }

  Prop GetMachine() const { return Find("MixingMachine"); }

  /// Until the mixing has just begun.
  void Fill(const char* left, const char* right) {
    for (const auto& [id, x] : {std::pair(left, 0.7f), std::pair(right, 3.7f)}) {
      const Prop bottle = Put(id, {-4, 0});
      const int finger = Carry(bottle, {x, 1.8f});
      Wait(1.5);
      GetLifeTime()->Despawn(bottle);
      Lift(finger);
    }
  }
};

TEST("the mixing machine serves what the rules say, smokes without one, and keeps both over a visit") {
  struct Row {
    const char *Left, *Right, *Result, *Color, *Smoke;
  };
  Lab lab;
  for (const Row& row : {Row{"RedBottle", "BlueBottle", "FizzyPotion", "#8C6BD6", "Fresh"},
                         Row{"MilkJug", "BlueBottle", "Sludge", "#8A8450", "Stinking"},
                         Row{"RedBottle", "RedBottle", "BerryJuice", "#E5484D", "Fresh"}}) {
    CAPTURE(std::string(row.Result));
    lab.Fill(row.Left, row.Right);
    Wait(4);
    lab.Reopen();
    CHECK(LiquidIn(lab.GetMachine(), "Picture/LeftFunnel") == "nothing");
    CHECK(ColorOf(lab.GetMachine(), "Picture/Mix") == row.Color);
    CHECK(LiquidIn(lab.Find("Glass")) == row.Result);
    CHECK(StateOf(lab.GetMachine(), "Smoke") == row.Smoke);
  }
}

TEST("leaving in the middle loses neither a mix nor a slice of bread") {
  Lab lab;
  lab.Fill("RedBottle", "BlueBottle");
  REQUIRE(LiquidIn(lab.GetMachine(), "Globe") == "Water");
  lab.Reopen();
  CHECK(LiquidIn(lab.GetMachine(), "Globe") == "FizzyPotion");

  lab.Put("Toaster", {-6, -3});
  lab.Drag(lab.Put("Bread", {7, -3}), {-6, -1.5f});
  REQUIRE(lab.Count("Bread") + lab.Count("Toast") == 0);
  for (int visit = 0; visit < 2; ++visit) {
    lab.Reopen();
    Wait(2.3);
    CHECK(lab.Count("Toast") == 1);
  }
}

TEST("the tubes change at the button without losing a mix, and are those of the last visit") {
  Lab lab;
  lab.Fill("YellowBottle", "BlueBottle");
  REQUIRE(LiquidIn(lab.GetMachine(), "Picture/RightFunnel") == "nothing");
  REQUIRE(LiquidIn(lab.GetMachine(), "Globe") == "Water");
  lab.Tap(Lab::StarButton);
  Wait(2);
  CHECK(LiquidIn(lab.GetMachine(), "Globe") == "FrogPotion");
  CHECK(!Shows(lab.GetMachine(), "Picture/Tubes/Short/Left"));

  std::string saved = lab.Save();
  lab.Reopen(saved);
  CHECK(StateOf(lab.GetMachine(), "Picture/Tubes") == "Curly");
  lab.Fill("RedBottle", "BlueBottle");
  Wait(0.3);
  CHECK(Shows(lab.GetMachine(), "Picture/Tubes/Curly/Left"));
  lab.Tap(Lab::StarButton);
  CHECK(StateOf(lab.GetMachine(), "Picture/Tubes") == "Short");

  Replace(saved, R"("lM":{"v":1})", R"("lM":{"v":7})");
  lab.Reopen(saved);
  CHECK(StateOf(lab.GetMachine(), "Picture/Tubes") == "Short");
}

TEST("a cauldron takes the first colour, mixes in the second, and is neutral again without a rule") {
  PlayRoom room;
  room.Put("Cauldron", {2, 0});
  for (const auto& [crystal, color] : {std::pair("BlueCrystal", "#4A97DC"), std::pair("BlueCrystal", "#4A97DC"),
                                       std::pair("RedCrystal", "#8C6BD6"), std::pair("YellowCrystal", "#9BD9F0")}) {
    CAPTURE(std::string(crystal));
    room.Drag(room.Put(crystal, {-3, 0}), {2, 0});
    CHECK(ColorOf(room.Find("Cauldron"), "Picture/Brew") == color);
    CHECK(room.Count(crystal) == 0);
    room.Reopen();
    CHECK(ColorOf(room.Find("Cauldron"), "Picture/Brew") == color);
  }
}

TEST("a toy that falls into a cauldron colours the brew, and is soon out again") {
  PlayRoom room;
  room.AddDropOffPoints();
  const Prop cauldron = room.Put("Cauldron", {2, 0});
  const std::string before = ColorOf(cauldron, "Picture/Brew");
  const Prop horse = room.Put("ToyHorse", {-3, 0});
  room.Drag(horse, {2, 0});
  CHECK(ColorOf(cauldron, "Picture/Brew") != before);
  Wait(2);
  REQUIRE(horse);
  CHECK(horse->GetParentProp() == room.Map);
}

}  // namespace Testing::LiquidsTest
