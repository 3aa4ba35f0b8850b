/*
 * Builds small panels out of JSON, touches them with simulated fingers and checks what the widgets
 * in them do. Clicks and pulls are written as words into a Diary on the panel, and taking them out
 * also empties it, so each check sees just what came since the last. Scales, scroll positions and
 * the camera's place are read straight from the scene, after a wait where something moves
 * gradually. Several tests press with two fingers or keep one down, since who owns a finger
 * decides whether a widget or the room reacts.
 */
#include "engine/graphics/Camera.h"
#include "game/Gameplay/widgets/WorldButton.h"
#include "game/Gameplay/widgets/WorldLayout.h"
#include "game/Gameplay/widgets/WorldScrollView.h"
#include "game/places/beauty-studio/clothes/FashionDesignerDraggableElementComponent.h"
#include "tests/support/Diary.h"

namespace Testing::WorldWidgetsTest {

/// A panel in the world, with one child of that name.
Prop PutPanel(PlayRoom& room, const std::string& child) {
  // The child is given as JSON members without the braces round them, which are added here.
  return room.Put(R"({ "name": "Panel", "from": "test/furniture", "components": [{ "add": true, "is": "Diary" }],
    "children": [{ "add": true, )" +
                  child + "}] }");
}

TEST("a button in the world sinks while any finger is on it, and clicks unless one has dragged") {
  for (const bool clicksAfterDrag : {false, true}) {
    SUBCASE(clicksAfterDrag ? "it clicks after a drag" : "a drag is no click") {
      PlayRoom room;
      // The button calls Note on the panel at its parent, so a click ends up in the Diary there.
      // The last piece of the string closes the button and the list of components, with or without
      // the extra setting.
      const Prop panel =
          PutPanel(room, R"("name": "Key", "components": [
          { "is": "BoxCollider", "size": [2, 2] }, { "is": "PointerEventReceiver" },
          { "is": "PointerEventReceiverGroup" },
          { "is": "WorldButton", "pointerEventReceiverGroup": "#", "onClicked": { "target": "#/", "call": "Note", "with": "click" })" +
                             std::string(clicksAfterDrag ? R"(, "suppressClickAfterDrag": false)" : "") + "}]");
      const Vector2 place = PlaceOf(panel);
      const auto getScale = [&] { return PartOf<Transform>(panel, "Key")->GetLocalScale().x; };
      // The box is 2 wide, so the second finger, half a unit to the right, is on the button as
      // well.
      const int left = room.Press(place), right = room.Press(place + Vector2(0.5f, 0));
      Wait(0.3);
      CHECK(getScale() == doctest::Approx(0.9));
      room.Lift(left);
      Wait(0.3);
      // One finger is still down, so the button stays sunk at 0.9 until the other is lifted too.
      CHECK(getScale() == doctest::Approx(0.9));
      room.Lift(right);
      Wait(0.3);
      CHECK(getScale() == doctest::Approx(1));
      // Each of the two fingers made a click of its own.
      CHECK(Diary::Take(panel) == "click click");

      const int finger = room.Press(place);
      // The finger ends 0.9 from the middle, still inside the box that reaches to 1. It is
      // therefore the drag and not leaving the button that holds the click back.
      room.Move(finger, place + Vector2(0.9f, 0));
      room.Lift(finger);
      CHECK(Diary::Take(panel) == (clicksAfterDrag ? "click" : ""));

      PartOf<WorldButton>(panel, "Key")->SetInteractable(false);
      room.Tap(place);
      CHECK(Diary::Take(panel) == "");
    }
  }
}

TEST("a button whose collider is switched off under a finger comes up again") {
  PlayRoom room;
  // The button sits on the parent and the touchable part on a child, so the part can be switched
  // off while the button lives on.
  const Prop panel = PutPanel(room, R"("name": "Key", "components": [
      { "is": "PointerEventReceiverGroup" }, { "is": "WorldButton", "pointerEventReceiverGroup": "#" }],
    "children": [{ "name": "Touch", "components": [{ "is": "BoxCollider" }, { "is": "PointerEventReceiver" }] }])");
  const int finger = room.Press(PlaceOf(panel));
  Wait(0.3);
  // The receiver goes while the finger is still down. The button must come up from this alone, as
  // the lift follows only after the check.
  PartOf<PointerEventReceiver>(panel, "Key/Touch")->SetEnabled(false);
  Wait(0.3);
  CHECK(PartOf<Transform>(panel, "Key")->GetLocalScale().x == doctest::Approx(1));
  room.Lift(finger);
}

TEST("a list in the world scrolls between its ends, and the room doesn't; a short one stays") {
  for (const float contentHeight : {5.0f, 1.5f}) {
    SUBCASE(contentHeight > 2 ? "long" : "short") {
      PlayRoom room;
      const Prop panel = PutPanel(room, R"("name": "List", "components": [
          { "is": "BoxCollider", "size": [2, 2] }, { "is": "PointerEventReceiver" }, { "is": "MaskController" },
          { "is": "MaskedBehaviour" }, { "is": "WorldScrollView", "viewportTop": "#Top", "viewportBottom": "#Bottom",
            "content": "#Content", "pointerEventReceiver": "#", "maskController": "#", "maskedBehaviour": "#" }],
        "children": [{ "name": "Top", "at": [0, 1] }, { "name": "Bottom", "at": [0, -1] }, { "name": "Content" }])");
      const auto list = PartOf<WorldScrollView>(panel, "List");
      // The viewport reaches from 1 down to -1 and is 2 high. Content of 5 can thus scroll by 3,
      // and content of 1.5 not at all.
      list->Initialize(contentHeight, panel);
      const float longest = std::max(0.0f, contentHeight - 2);
      const float cameraX = room.Session->GetWorldCamera()->GetTransform()->GetPosition().x;

      const Vector2 place = PlaceOf(panel);
      const int finger = room.Press(place);
      // The finger also goes 3 to the side, off the panel, which would drag the room along if the
      // list didn't keep the finger.
      room.Move(finger, place + Vector2(-3, 1.25f));
      CHECK(list->GetContent()->GetLocalPosition().y == doctest::Approx(std::min(1.25f, longest)));
      room.Move(finger, place + Vector2(3, 9));
      // A pull of 9 is held at the end exactly, without overshooting, and the one of -9 at 0.
      CHECK(list->GetYPosition() == longest);
      room.Move(finger, place + Vector2(-3, -9));
      CHECK(list->GetYPosition() == 0);
      list->StopScrolling();
      // The finger is still down here, but after the stop its moves no longer scroll the list.
      room.Move(finger, place + Vector2(0, 1));
      CHECK(list->GetYPosition() == 0);
      room.Lift(finger);
      Wait(0.5);
      CHECK(room.Session->GetWorldCamera()->GetTransform()->GetPosition().x == cameraX);
    }
  }
}

/// A panel in the middle of the room, on which a finger holds the camera.
Prop PutPanelWithLock(PlayRoom& room) {
  return PutPanel(room, R"("name": "Back", "components": [{ "is": "BoxCollider" },
    { "is": "PointerEventReceiver", "ignoreSortingOrder": true }, { "is": "CameraPanLock", "pointerEventReceiver": "#" }])");
}

TEST("while a finger is on a panel with a lock the room doesn't scroll, and afterwards it does") {
  PlayRoom room;
  const Prop panel = PutPanelWithLock(room);
  // Swipes well away from the panel, from x = 5 to 0.5 in nine moves, and tells whether the camera
  // stands elsewhere two seconds later.
  const auto swipe = [&] {
    const float from = room.Session->GetWorldCamera()->GetTransform()->GetPosition().x;
    const int finger = room.Press({5, 3});
    for (int i = 1; i < 10; ++i) room.Move(finger, {5.0f - i / 2.0f, 3});
    room.Lift(finger);
    Wait(2);
    return room.Session->GetWorldCamera()->GetTransform()->GetPosition().x != from;
  };
  const int finger = room.Press(PlaceOf(panel));
  // A second finger does the swiping, so the lock holds against other fingers than the one on the
  // panel.
  CHECK(!swipe());
  room.Lift(finger);
  Step();
  CHECK(swipe());
}

TEST("a finger that carries something away from before a panel with a lock scrolls the room at its edge") {
  PlayRoom room;
  const Prop panel = PutPanelWithLock(room);
  const Prop ball = room.Put("Ball", PlaceOf(panel));
  // The ball lies before the panel, so the finger goes down over both but belongs to the ball. The
  // lock must not count it, or the camera couldn't follow to the edge at x = 8.3.
  const int finger = room.Carry(ball, {8.3f, 0});
  Wait(0.5);
  CHECK(room.Session->GetWorldCamera()->GetTransform()->GetPosition().x > 1);
  room.Lift(finger);
}

TEST("of the items of a list a tap, a long press, and swipes to the side and upwards differ") {
  struct Case {
    const char* What;
    Vector2 Way;
    double SecondsHeld;
    const char* Heard;
  };
  // Time and direction decide. Holding for 0.3 s pulls the item, and lifting it still clicks; a
  // mainly sideways swipe pulls at once. A mainly upward one gives neither, even when held, which
  // leaves it free for scrolling.
  const Case cases[] = {{"a tap", {}, 0, "click"},
                        {"a long press", {}, 0.3, "pull click"},
                        {"sideways", {0.4f, 0.2f}, 0, "pull"},
                        {"upwards", {0.1f, 0.4f}, 0.3, ""}};
  for (const Case& each : cases) {
    SUBCASE(each.What) {
      PlayRoom room;
      const Prop panel = PutPanel(room, R"("name": "Item", "components": [
        { "is": "BoxCollider", "size": [2, 2] }, { "is": "PointerEventReceiver" }, { "is": "PointerEventReceiverGroup" },
        { "is": "FashionDesignerDraggableElementComponent", "pointerEventReceiverGroup": "#" }])");
      const auto item = PartOf<FashionDesignerDraggableElementComponent>(panel, "Item");
      const auto note = [&](const char* what) {
        // Takes whatever arguments a signal passes, so the same function fits both. The panel and
        // the word are captured by value, as the function outlives this call.
        return [panel, what](auto&&...) { PartOf<Diary>(panel)->Note(std::string(what)); };
      };
      item->OnCanStartDrag.Add(note("pull")).Keep();
      item->OnClicked.Add(note("click")).Keep();

      const Vector2 place = PlaceOf(panel);
      const int finger = room.Press(place);
      // With no way to go no move is sent at all, so a tap and a long press differ just in the
      // time held. Otherwise the finger goes in two halves.
      if (each.Way != Vector2()) {
        room.Move(finger, place + each.Way / 2.0f);
        room.Move(finger, place + each.Way);
      }
      Wait(each.SecondsHeld);
      room.Lift(finger);
      CHECK(Diary::Take(panel) == each.Heard);
    }
  }
}

TEST("a stack stands in the middle of its box, each element by its top left corner") {
  PlayRoom room;
  const Prop panel = PutPanel(room, R"("name": "Stack", "components": [
      { "is": "WorldVerticalLayoutGroup", "width": 6, "height": 10, "spacing": 0.5 }], "children": [
      { "name": "A", "components": [{ "is": "WorldLayoutElement", "width": 2, "height": 1 }] },
      { "name": "B", "components": [{ "is": "WorldLayoutElement", "width": 4, "height": 2 }] },
      { "name": "C", "active": false, "components": [{ "is": "WorldLayoutElement", "width": 2, "height": 1 }] }])");
  // The heights 1, 2 and 1 with two gaps of 0.5 make 5, which leaves 2.5 above and below in a box
  // of 10.
  PartOf<WorldVerticalLayoutGroup>(panel, "Stack")->DoLayout();
  const auto at = [&](const char* path) { return Vector2(PartOf<Transform>(panel, path)->GetLocalPosition()); };
  // Half of the width left over gives x: (6 - 2) / 2 = 2 here and (6 - 4) / 2 = 1 for B. B starts
  // 1 + 0.5 below A, at -4.
  CHECK(IsNear(at("Stack/A"), {2, -2.5f}));
  CHECK(IsNear(at("Stack/B"), {1, -4}));
  // C is inactive and still takes its room. Left out, it would have moved A down to -3.25.
  CHECK(IsNear(at("Stack/C"), {2, -6.5f}));
}

}  // namespace Testing::WorldWidgetsTest
