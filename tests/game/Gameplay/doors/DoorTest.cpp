/*
 * Checks the doors of a town and a plain door that only changes its state. The first three tests
 * each enter the home of a fresh Town and look up its front door by name, to see what goes through
 * it, what stays, and whether input is dead on the way. The last one builds a hatch in a PlayRoom
 * and logs its state at each press and lift.
 */
#include "engine/ui/controls/PointerEvents.h"
#include "game/Gameplay/doors/DoorSceneTransporterComponent.h"
#include "game/Gameplay/doors/InterSceneTransporterComponent.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "tests/support/PlayRoom.h"
#include "tests/support/Town.h"

namespace DoorTest {

using namespace Testing;

TEST("what lies in a doorway stays at home unless the player leaves by that door") {
  Town town;
  town.Enter(Town::Home);
  const Prop pebble = town.GetSession()->GetPropLifeTimeUtils()->Spawn(Town::GetEntry("Pebble"));
  const auto door = Scene::Find("FrontDoor")->GetComponent<InterSceneTransporterComponent>();
  // The pebble goes straight into the door's own parent, so that no fall decides where it lies.
  door->GetTransporterParent()->ForceAddChildWithoutFalling(pebble);

  town.Leave();
  town.Enter(Town::Home);
  // Counting finds a loss (0) as well as a doubled pebble (2).
  int pebbles = 0;
  for (Prop prop : town.GetSession()->GetGroundSurface()->GetChildren()) pebbles += prop->GetId() == "Pebble";
  CHECK(pebbles == 1);
}

TEST("what falls before a door by itself, as a hat does that another pushes off, doesn't go through it") {
  Town town;
  town.Enter(Town::Home);
  const Prop pebble = town.GetSession()->GetPropLifeTimeUtils()->Spawn(Town::GetEntry("Pebble"));
  const auto door = Scene::Find("FrontDoor")->GetComponent<InterSceneTransporterComponent>();
  pebble->GetTransform()->SetPosition(door->GetTransform()->GetPosition() + Vector3(0, 2, 0));
  pebble->GetGravityComponent()->FallToSurfaceFromPoint(true);
  CHECK(pebble->GetParentSurface() == town.GetSession()->GetGroundSurface());
}

TEST("on the way through a door neither buttons nor keys answer, and they do again wherever it ends") {
  Town town;
  town.Enter(Town::Home);
  const auto door = Scene::Find("FrontDoor")->GetComponent<DoorSceneTransporterComponent>();
  door->LoadDestinationScene();
  // The exit tap and the back key must come while the way is still under way, or they would prove
  // nothing.
  Wait(0.5);
  town.Tap("Buttons/Exit");
  town.PressBack();
  // Each subcase runs the test anew from its top, so this default holds again for the first one.
  std::string end = "Scene-Park-Background";
  SUBCASE("behind it") {}
  SUBCASE("on the map, if a refund comes on the way") {
    PresentationSystem::Instance()->ToDefaultState();
    end = "WorldMap";
  }
  Wait(0.5);
  town.Settle();
  CHECK(town.GetSession()->GetMapID() == end);
  CHECK(!town.GetMachine()->IsLayerActive(SceneSM::Layer::CharacterTray));
  CHECK(PointerEvents::IsEnabled());
}

TEST("a plain door opens under the finger and shuts at the next tap, unless only clicks count") {
  PlayRoom room;
  const Prop door = room.Put(R"({ "name": "Hatch", "from": "test/furniture", "components": [
    { "add": true, "is": "StateMachineComponent", "allStates": [{ "state": "#Shut" }, { "state": "#Ajar" }] },
    { "add": true, "is": "DoorTransformerComponent" }], "children": [
    { "add": true, "name": "Shut", "components": [{ "is": "PropState" }] },
    { "add": true, "name": "Ajar", "components": [{ "is": "PropState" }] }] })");
  const auto tapTwice = [&](bool onlyClicks) {
    // The flag is static and outlives the room, so the former value is kept and put back below.
    const bool usual = std::exchange(GameplaySession::UsePointerClickInteractionsOnly, onlyClicks);
    std::string states;
    for (int tap = 0; tap < 2; ++tap) {
      const int finger = room.Press(door);
      states += StateOf(door) + " ";
      room.Lift(finger);
      states += StateOf(door) + " ";
    }
    GameplaySession::UsePointerClickInteractionsOnly = usual;
    return states;
  };
  // The words stand for press, lift, press, lift. Usually the first press opens and only the
  // second lift shuts; with clicks alone both changes wait for a lift. The second call needs the
  // first to have left the door shut.
  CHECK(tapTwice(false) == "Ajar Ajar Ajar Shut ");
  CHECK(tapTwice(true) == "Shut Ajar Ajar Shut ");
}

}  // namespace DoorTest
