/*
 * Feeds fingers into the input and checks which objects hear of them, and in what order. A press
 * goes to the topmost graphic and bubbles up to the first object that handles it. Press spies and
 * drag spies write to one log, which PressSpy::TakeHeard returns and empties, so each check covers
 * only what happened since the last one. Press, Move and Lift let the event be handled at once,
 * while the bare InputFeed calls gather several events for one frame.
 */
#include "engine/ui/controls/PointerEvents.h"

#include "engine/graphics/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/controls/Button.h"
#include "tests/engine/ui/UiStage.h"

using namespace Engine;
using namespace Testing;

namespace {

/// A key with an icon at the screen's centre, and on the left a card on a tray that takes drags.
constexpr const char* KeyAndTray = R"(
  {"name": "Key", "size": 200, "components": [{"is": "Image"}, {"is": "PressSpy"}],
   "children": [{"name": "Icon", "size": 50, "components": [{"is": "Image"}]}]},
  {"name": "Tray", "anchor": "LeftEdge", "size": [200, 0], "components": [{"is": "EmptyGraphic"}, {"is": "DragSpy"}],
   "children": [{"name": "Card", "size": 100, "components": [{"is": "Image"}, {"is": "PressSpy"}]}]})";

// An empty result becomes a word, so that a failed check can print it.
std::string TopmostAt(float x, float y) {
  const Ref<SceneObject> object = PointerEvents::FindTopmost({x, y});
  return object ? object->GetName() : "nothing";
}

}  // namespace

TEST("events bubble from the topmost graphic, and up goes to the pressed object wherever the finger is") {
  BuildCanvas(KeyAndTray);

  // The finger comes down on Icon, which handles nothing, so Key hears it. At 580 it has left Icon
  // but not Key, which ends at 600, and so the click still counts.
  int finger = Press({500, 300});
  Move(finger, {580, 300});
  Lift(finger);
  CHECK(PressSpy::TakeHeard() == "down Key, move Key, up Key, click Key, exit Key");
  CHECK(PointerEvents::IsFingerOverUi(finger));

  finger = Press({500, 300});
  // 800 is empty screen: Key hears the exit at once and the up later, but no click.
  Move(finger, {800, 300});
  CHECK_FALSE(PointerEvents::IsFingerOverUi(finger));
  Lift(finger);
  CHECK(PressSpy::TakeHeard() == "down Key, exit Key, up Key");

  // A press that began on nothing gives Key neither down nor up when the finger slides onto it.
  finger = Press({800, 300});
  Move(finger, {500, 300});
  Lift(finger);
  CHECK(PressSpy::TakeHeard() == "move Key, exit Key");
}

TEST("a drag begins past the threshold, and takes the finger from what was pressed") {
  BuildCanvas(KeyAndTray);
  PointerEvents::SetDragThreshold(20);

  int finger = Press({100, 300});
  // Exactly 20 units is not yet past the threshold, so this is still a click.
  Move(finger, {100, 320});
  Lift(finger);
  CHECK(PressSpy::TakeHeard() == "down Card, move Card, up Card, click Card, exit Card");

  finger = Press({100, 300});
  // At 21 the drag begins. Card takes no drags, so it goes to Tray, and Card gets its up early,
  // marked as dragging.
  Move(finger, {100, 321});
  Step();
  CHECK(PressSpy::TakeHeard() == "down Card, move Card, begin Tray, up Card (dragging), drag Tray");
  // Returning to the starting point doesn't make it a click again: the lift ends the drag and
  // nothing more.
  Move(finger, {100, 300});
  Lift(finger);
  CHECK(PressSpy::TakeHeard() == "move Card, drag Tray, end Tray, exit Card");
}

TEST("a lost finger and a switched-off UI end presses and drags without a click") {
  BuildCanvas(KeyAndTray);
  const int pressing = Press({500, 300});
  // This point is on Tray below Card, so the finger drags without having pressed anything.
  const int dragging = Press({100, 100});
  Move(dragging, {100, 150});
  // Empties the log, so that only what the interruption causes is compared.
  PressSpy::TakeHeard();

  SUBCASE("lost") { InputFeed::LetGoOfEverything(); }
  SUBCASE("switched off") { PointerEvents::SetIsEnabled(false); }
  Step();
  CHECK(PressSpy::TakeHeard() == "up Key (canceled), exit Key (canceled), end Tray (canceled)");

  PointerEvents::SetIsEnabled(false);
  // A finger that comes down while the UI is off stays unheard after it is switched on again. The
  // two older fingers have had their ends already, so lifting them adds nothing.
  const int unheard = Press({500, 300});
  PointerEvents::SetIsEnabled(true);
  for (int finger : {pressing, dragging, unheard}) Lift(finger);
  CHECK(PressSpy::TakeHeard() == "");
}

TEST("a click that switches the UI off is the last of its frame") {
  BuildCanvas(R"({"name": "Go", "size": 200, "components": [{"is": "Image"}, {"is": "Button"}]})");
  int clicks = 0;
  const Connection clicked = Named<Button>("Go")->OnClicked.Add([&] {
    ++clicks;
    PointerEvents::SetIsEnabled(false);
  });
  // Both fingers are pressed first and then lifted without a Step between, so the two clicks fall
  // into the same frame. The first switches the UI off, the second must not arrive, and yet the
  // button must not stay pressed.
  for (int finger : {Press({490, 300}), Press({510, 300})}) InputFeed::LiftFinger(finger);
  Step();
  CHECK(clicks == 1);
  CHECK_FALSE(Named<Button>("Go")->IsPressed());
}

TEST("fingers find what the eye finds") {
  BuildCanvas(R"(
    {"name": "Back", "anchor": "Fill", "components": [{"is": "Image"}]},
    {"name": "Window", "size": 200, "components": [{"is": "RectMask"}, {"is": "CanvasGroup"}],
     "children": [{"name": "Wide", "size": [600, 100], "components": [{"is": "Image"}]}]},
    {"name": "Raised", "at": [-400, 0], "size": 100, "components": [{"is": "Canvas", "sortingOrder": 1}, {"is": "Image"}]},
    {"name": "Cover", "at": [-400, 0], "size": 150, "components": [{"is": "Image"}]},
    {"name": "Turned", "at": [400, 0], "size": [200, 20], "turn": 45, "components": [{"is": "Image"}]},
    {"name": "Tiny", "at": [0, 250], "size": 10, "components": [{"is": "Image", "touchPadding": -20}]},
    {"name": "Flat", "size": 2000, "scale": [0, 1], "components": [{"is": "Image"}]},
    {"name": "Glass", "anchor": "Fill", "components": [{"is": "Image", "takesTouches": false}]})");

  // Wide reaches from 200 to 800, but the mask cuts it at 600, for touches as for the eye.
  CHECK(TopmostAt(590, 300) == "Wide");
  CHECK(TopmostAt(610, 300) == "Back");
  // Cover comes later among the siblings, yet Raised has the higher sorting order. Raised ends at
  // 150, so 170 belongs to Cover.
  CHECK(TopmostAt(100, 300) == "Raised");
  CHECK(TopmostAt(170, 300) == "Cover");
  // The bar is tested as it is turned: (950, 350) lies along it, while (950, 300) is only within
  // its upright bounds.
  CHECK(TopmostAt(950, 350) == "Turned");
  CHECK(TopmostAt(950, 300) == "Back");
  // Tiny ends at 505, and a padding of -20 extends its touch area to 525. Flat and Glass lie over
  // everything here but never count: one has no width, the other takes no touches.
  CHECK(TopmostAt(520, 550) == "Tiny");

  Named<CanvasGroup>("Window")->SetTakesTouches(false);
  CHECK(TopmostAt(500, 300) == "Back");

  Build(R"({"name": "Dialog", "at": [1500, 0], "components": [{"is": "Camera", "depth": 1}], "children": [
    {"name": "Veil", "components": [{"is": "Canvas", "camera": "#/", "sortingOrder": -5}, {"is": "EmptyGraphic"}]}]})");
  // The depth of the camera comes before the sorting order, so even -5 wins on a camera in front.
  // The graphic draws nothing but still takes touches.
  CHECK(TopmostAt(100, 300) == "Veil");
  Named<Camera>("Dialog")->SetEnabled(false);
  CHECK(TopmostAt(100, 300) == "Raised");
  Named<Canvas>("Canvas")->SetEnabled(false);
  CHECK(TopmostAt(100, 300) == "nothing");
}

TEST("a button may destroy itself, its parent or its whole screen in its own click") {
  for (const char* victim : {"Go", "Panel", "Screen"}) {
    // Destroy and DestroyNow are both tried, since the second removes the objects while the click
    // is still being told.
    for (auto end : {&Destroy, &DestroyNow}) {
      CAPTURE(victim);
      BuildCanvas(
          R"({"name": "Panel", "anchor": "Fill", "components": [{"is": "Image"}, {"is": "DragSpy"}], "children": [
        {"name": "Go", "size": 200, "components": [{"is": "Image"}, {"is": "Button"}, {"is": "PressSpy"}]}]})");
      const Ref<Button> button = Named<Button>("Go");
      int clicks = 0;
      button->OnClicked.Add([&] { end(Scene::Find(victim)); }).Keep();
      // The second listener must still run after the first has destroyed the button, so the count
      // is 1 and not 0.
      button->OnClicked.Add([&] { ++clicks; }).Keep();

      // Other fingers rest on the button and drag the panel meanwhile, and one comes in the same frame.
      const int clicking = Press({500, 300});
      const int resting = Press({550, 300});
      const int dragging = Press({100, 100});
      Move(dragging, {200, 100});
      // The lift and the move wait for the late press, so that the button goes in the same frame
      // in which other fingers still refer to it.
      InputFeed::LiftFinger(clicking);
      InputFeed::MoveFinger(dragging, {300, 100});
      const int late = Press({450, 300});
      CHECK_FALSE(button);

      // The remaining fingers now move and lift over objects that are gone. None of them may bring
      // a second click.
      Move(resting, {560, 340});
      for (int finger : {resting, dragging, late}) Lift(finger);
      CHECK(clicks == 1);
      Scene::Close();
    }
  }
}

TEST("an error in a click ends that click alone") {
  BuildCanvas(R"({"name": "Go", "size": 200, "components": [{"is": "Image"}, {"is": "Button"}, {"is": "PressSpy"}]})");
  Named<Button>("Go")->OnClicked.Add([] { throw InvalidOperationError("broken toy"); }).Keep();
  Tap({500, 300});
  ExpectError("broken toy");
  // The spy on the same object hears the click and the exit although the button's listener threw.
  CHECK(PressSpy::TakeHeard() == "down Go, up Go, click Go, exit Go");
}
