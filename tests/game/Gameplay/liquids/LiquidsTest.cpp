/*
 * Plays through pouring and drinking with a finger in a PlayRoom: a vessel held over another, over
 * a sink or at a mouth empties into it after a delay. The checks compare the liquid a vessel holds
 * with what its picture shows, and some reopen the room to see what is saved. Props are found anew
 * after Reopen, since those from before belong to the closed room. Waits are chosen to fall
 * before, within or after a pour, so changing one can change what a test proves.
 */
#include "tests/game/Gameplay/characters/People.h"
#include "tests/game/Gameplay/liquids/Vessels.h"

namespace Testing::LiquidsTest {

/// Holds it there for a while, and puts it down at the room's left.
void Pour(PlayRoom& room, Prop vessel, Vector2 place, double seconds = 1.6) {
  // The finger stays down until the vessel is well away from its target, so it isn't put down on
  // top of it.
  const int finger = room.Carry(vessel, place);
  Wait(seconds);
  room.CarryOn(finger, vessel, {-6.5f, -2.5f});
  room.Lift(finger);
  room.Settle();
}

TEST("a jug fills a glass after half a second and is empty, until the next visit") {
  PlayRoom room;
  const Prop glass = room.Put("Glass", {2, 0});
  const Prop jug = room.Put("MilkJug", {-3, 0});
  CHECK(!Shows(glass, "Picture/Liquid"));

  // 0.2 seconds is short of the half second that a pour needs, so the jug just tilts back.
  Pour(room, jug, {2, -2}, 0.2);
  CHECK(LiquidIn(glass) == "nothing");
  CHECK(StateOf(jug, "Poses") == "Untilted");

  Pour(room, jug, {2, -2});
  CHECK(LiquidIn(glass) == "Milk");
  CHECK(Shows(glass, "Picture/Liquid"));
  CHECK(LiquidIn(jug) == "nothing");
  CHECK(!Shows(jug, "Picture/Liquid"));

  std::string saved = room.Save();
  // The glass's liquid is saved but the jug's emptiness isn't, so the jug comes back full.
  room.Reopen(saved);
  CHECK(LiquidIn(room.Find("Glass")) == "Milk");
  CHECK(ColorOf(room.Find("Glass"), "Picture/Liquid") == "#F7F4EF");
  CHECK(LiquidIn(room.Find("MilkJug")) == "Milk");

  // The glass has that already.
  Pour(room, room.Find("MilkJug"), {2, -2});
  // Even after a full hold the jug has its milk: nothing is spent on a target that would not
  // change.
  CHECK(LiquidIn(room.Find("MilkJug")) == "Milk");

  Replace(saved, R"("Milk")", R"("Quicksilver")");
  // An id that the catalogue doesn't know loads as no liquid, and the room still opens.
  room.Reopen(saved);
  CHECK(LiquidIn(room.Find("Glass")) == "nothing");
}

TEST("a bottle that is let go while it pours stands up full, and its stream is gone") {
  PlayRoom room;
  const Prop jug = room.Put("Jug", {2, 0});
  const Prop bottle = room.Put("RedBottle", {-3, 0});
  const int finger = room.Carry(bottle, {2, -1.5f});
  // At 0.85 seconds the stream shows but the jug hasn't changed colour yet, so letting go falls in
  // the middle of the pour.
  Wait(0.85);
  CHECK(Shows(bottle, "Lip/Stream"));
  CHECK(ColorOf(jug, "Picture/Liquid") != "#E5484D");

  room.Lift(finger);
  room.Settle();
  // The pour that had begun still reaches the jug, while the bottle, unlike the milk jug above,
  // keeps its liquid.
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
  // The glass goes before the half second is up. The jug is then held for another second over the
  // empty place and must not pour.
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
  // Unless the glass stands in the sink, under the mounted tap, the checks on filling prove
  // nothing.
  REQUIRE(glass->GetParentProp() == sink);
  Wait(1);
  CHECK(LiquidIn(glass) == "nothing");

  room.Tap(PlaceOf(tap) + Vector2(0.1f, 0.8f));
  Wait(0.3);
  CHECK(LiquidIn(glass) == "nothing");
  // Now 0.7 seconds have passed since the tap was opened, against 0.3 above: running water needs
  // its time too.
  Wait(0.4);
  CHECK(LiquidIn(glass) == "Water");
  room.Tap(PlaceOf(tap) + Vector2(0.1f, 0.8f));
  CHECK(StateOf(tap, "") == "Off");

  // With the glass out of the way, the flask pours into the sink itself.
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
  // The green tube comes last because its potion is checked after the loop.
  for (const auto& [id, state] : {std::pair("HotTube", "EatChilli"), {"Jug", "Eat"}, {"GreenTube", "Eat"}}) {
    CAPTURE(std::string(id));
    Wait(3);
    const Prop vessel = room.Put(id, {-3, 0});
    const int finger = room.Carry(vessel, mouth->GetPosition());
    // Stops as soon as the vessel is empty, and after 90 frames at the latest, so the state is
    // checked shortly after the drink.
    for (int frame = 0; frame < 90 && LiquidIn(vessel) != "nothing"; ++frame) Step();
    Wait(0.2);
    CHECK(LiquidIn(vessel) == "nothing");
    CHECK(IsInState(amos, state, Eating));
    // The stream has to end at the mouth: its lower edge may lie less than 0.5 below it.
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
  // Reopened on the fire, the pot must steam without being put down there again.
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
  // The error names the prop, Saver, and not the child Poses where the state machine sits.
  CHECK_THROWS_WITH(
      room.Spawn(R"({ "name": "Saver", "from": "kinds/vessel", "picture": "art/vessels/jug", "lip": [0, 0],
      "children": [{ "name": "Poses", "components": [{ "is": "StateMachineComponent", "saveEnabled": true }] }] })"),
      "State machine has save flag enabled: Saver");
}

}  // namespace Testing::LiquidsTest
