/*
 * Checks which handlers a finger reaches, in what order they hear down, drag, click and up, and
 * how touches end when a handler fails, stops all touches or hands its finger on. ListeningHandler
 * and the bus listeners append to one shared string, which the tests compare as a whole.
 * PutListener empties that string, so whatever was heard before the last listener was put is gone.
 */
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "tests/support/PlayRoom.h"

namespace Testing::TouchTest {

std::string heard;

/// Writes down what it hears under the name of its object, and fails where it is told to.
class ListeningHandler : public PropTag, public ITouchHandler {
  void Note(const std::string& what) {
    heard += GetName() + "." + what + " ";
    // The note is written before the throw, so a failing call still shows up in what was heard.
    if (what == _failsAt) throw Error("The handler fails.");
  }

  bool GetIgnoreSortingOrder() const override { return _ignoresOrder; }
  void OnPointerDown(Shared<TouchEventData>) override { Note("down"); }
  void OnDrag(Shared<TouchEventData>) override { Note("drag"); }
  void OnPointerClick(Shared<TouchEventData>) override { Note("click"); }
  void OnPointerUp(Shared<TouchEventData> touch) override {
    // A touch that is broken off also arrives as a pointer up; only its phase tells it from a real
    // lift.
    Note(touch->GetPhase() == TouchPhase::Canceled ? "canceled" : "up");
  }

  bool _ignoresOrder = false;
  std::string _failsAt;

  FIELDS(PropTag, _ignoresOrder, _failsAt)
};
REGISTER(ListeningHandler)

/// It keeps the room from scrolling under the finger, too.
Prop PutListener(PlayRoom& room, const std::string& name, float y, const std::string& fields = "") {
  heard = "";
  room.Session->GetMap()->GetCameraDragComponent()->SetEnabled(false);
  // The extra fields go straight behind the component's type, so a text that isn't empty has to
  // begin with a comma.
  return room.Put(R"({ "name": ")" + name + R"(", "from": "test/prop", "components": [
    { "add": true, "is": "ListeningHandler")" +
                      fields + " }] }",
                  {0, y});
}

TEST("a finger goes to what is in front, and to what ignores the order; it clicks where it lifts inside") {
  PlayRoom room;
  PutListener(room, "Near", -3.3f);
  PutListener(room, "Far", -3.2f);
  PutListener(room, "Always", -3.1f, R"(, "ignoresOrder": true)");
  const auto tell = [](const char* what) { return [what](Prop prop, auto) { heard += what + prop->GetName() + " "; }; };
  const Connection clicks = room.GetBus()->OnPropPointerClick.Add(tell("bus-click:"));
  const Connection ups = room.GetBus()->OnPropPointerUp.Add(tell("bus-up:"));

  int finger = room.Press({0, -2.8f});
  // A shift of 0.01 is too small for a drag, so the lift counts as a click for the handlers and
  // the bus alike.
  room.Move(finger, {0.01f, -2.8f});
  room.Lift(finger);
  CHECK(std::exchange(heard, "") ==
        "Near.down Always.down Near.click Near.up bus-click:Near bus-up:Near Always.click Always.up ");

  finger = room.Press({0, -3.25f});
  // After a shift of 0.4 the lift is still inside: the handler hears drag and click, but the bus
  // no longer reports a click.
  room.Move(finger, {0.4f, -3.25f});
  room.Lift(finger);
  CHECK(std::exchange(heard, "") == "Near.down Near.drag Near.click Near.up bus-up:Near ");

  finger = room.Press({0, -3.25f});
  room.Move(finger, {3, 0});
  room.Lift(finger);
  CHECK(heard == "Near.down Near.drag Near.up bus-up:Near ");
}

TEST("a part of a prop keeps its touches, unless it passes them on") {
  PlayRoom room;
  room.Put(
      R"({ "name": "Radio", "from": "test/prop", "components": [{ "add": true, "is": "ListeningHandler" }], "children": [
    { "add": true, "name": "Knob", "at": [-2, 0], "components": [{ "is": "BoxCollider" }, { "is": "ListeningHandler" }] },
    { "add": true, "name": "Aerial", "at": [2, 0], "components": [
      { "is": "BoxCollider" }, { "is": "ListeningHandler" }, { "is": "PropagateTouchEvent" }] }] })");
  heard = "";
  room.Press({-2, -3});
  room.Press({2, -3});
  // The knob keeps its press to itself. The aerial passes it on, and the radio hears it before the
  // aerial does.
  CHECK(heard == "Knob.down Radio.down Aerial.down ");
}

TEST("a handler that fails doesn't keep fingers from lifting") {
  PlayRoom room;
  const Prop broken = PutListener(room, "Broken", -3, R"(, "failsAt": "click")");
  // The second round shows that the failed click left no touch behind that would disturb the next
  // tap.
  for (int i = 0; i < 2; ++i) {
    room.Tap(broken);
    ExpectError("The handler fails.");
    CHECK(std::exchange(heard, "") == "Broken.down Broken.click Broken.up ");
    CHECK(room.GetTouchManager()->GetActiveTouchesCount() == 0);
  }
}

TEST("a handler that ends all touches in its own click lifts the other fingers, each once, and they click nothing") {
  PlayRoom room;
  room.Press(PutListener(room, "Bell", -1));
  // Putting the door clears the bell's "down" from the string, although the bell's finger stays
  // pressed.
  const Prop door = PutListener(room, "Door", -3);
  const Prop acorn = room.Put("Acorn", {3, 0});
  room.Carry(acorn, {3, 2});
  // The bus tells of a click after the handler's own click and up. The door is therefore finished
  // when all touches end, and only the bell is canceled.
  const Connection leaving =
      room.GetBus()->OnPropPointerClick.Add([&](const auto&...) { room.GetTouchManager()->SetEnabled(false); });

  room.Tap(door);
  CHECK(heard == "Door.down Door.click Door.up Bell.canceled ");
  CHECK(acorn->IsFallingDown());
  CHECK(room.GetTouchManager()->GetActiveTouchesCount() == 0);
}

TEST("a finger that is handed on lifts the new prop") {
  PlayRoom room;
  const Prop jar = PutListener(room, "Jar", -3);
  const Prop acorn = room.Put("Acorn", {3, 0});
  const Connection handing = room.GetBus()->OnPropPointerDown.Add([&](Prop, Shared<TouchEventData> touch) {
    // Both steps are needed: the first starts the hold on the acorn, the second sends the later
    // events there. The jar hears neither drag nor up.
    acorn->GetMovableComponent()->OnPointerDown(touch);
    touch->ReplaceEventHandler(jar->GetTag<ListeningHandler>(), acorn->GetMovableComponent());
  });

  const int finger = room.Press(jar);
  room.Move(finger, {-4, 1});
  Wait(0.3);
  room.Lift(finger);
  room.Settle();
  CHECK(heard == "Jar.down ");
  CHECK(IsNear(PlaceOf(acorn), {-4, PlayRoom::GroundY}));
}

}  // namespace Testing::TouchTest
