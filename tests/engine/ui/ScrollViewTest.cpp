/*
 * Drags, flicks and wheel turns go through the input to a vertical view that has a sideways one
 * inside it, and the offsets show which of them moved. Offsets count units from the beginning,
 * from 0 to 2000 for both views. The normalized vertical position runs the other way, 1 at the top
 * and 0 at the end. Fingers start with GrabAt, so that the distance slid afterwards is the
 * distance scrolled.
 */
#include "engine/ui/lists/ScrollView.h"

#include "engine/graphics/Camera.h"
#include "tests/engine/ui/UiStage.h"

using namespace Engine;
using namespace Testing;

namespace {

/// Fills the screen and scrolls by 2000 units. Its first 200 are a strip that scrolls sideways.
Ref<ScrollView> BuildScrollView() {
  // The screen is 600 high, so content of 2600 leaves 2000 to scroll. At rest the strip covers the
  // screen from 400 to 600, and starting points below 400 reach only the outer view.
  BuildCanvas(
      R"({"name": "View", "anchor": "Fill", "components": [{"is": "EmptyGraphic"}, {"is": "ScrollView", "content": "#Content"}],
    "children": [{"name": "Content", "anchor": "TopEdge", "size": [0, 2600], "children": [
      {"name": "Strip", "anchor": "TopEdge", "size": [0, 200],
       "components": [{"is": "EmptyGraphic"}, {"is": "ScrollView", "content": "#Wide", "axes": "Horizontal"}],
       "children": [{"name": "Wide", "anchor": "LeftEdge", "size": [3000, 0]}]}]}]})");
  Step();
  return Named<ScrollView>("View");
}

/// A finger that is past the drag threshold, with the content where it was.
int GrabAt(Vector2 point, Vector2 direction) {
  const int finger = Press(point);
  Slide(finger, direction * 20.0f, 1);
  return finger;
}

// The tolerance is 0.0005 * (100 + the larger value), about 0.15 at 200 units, enough for rounding
// over several steps.
doctest::Approx AboutUnits(float value) { return doctest::Approx(value).epsilon(0.0005).scale(100); }

}  // namespace

TEST("the content sticks to the finger, coasts on after a flick, and stops under a touch") {
  const Ref<ScrollView> view = BuildScrollView();
  Vector2 told;
  int notices = 0;
  view->OnValueChanged.Add([&](Vector2 position) { told = position, ++notices; }).Keep();

  int finger = GrabAt({500, 50}, {0, 1});
  Slide(finger, {40, 200}, 10);
  // The finger also moves 40 sideways, which a vertical view must ignore.
  CHECK(view->GetContent()->GetAnchoredPosition().x == 0);
  CHECK(view->GetContent()->GetAnchoredPosition().y == AboutUnits(200));
  // 200 of 2000 units are scrolled, so the position is 1 - 0.1 = 0.9.
  CHECK(told.y == doctest::Approx(0.9));

  Lift(finger);
  Wait(0.2);
  CHECK(view->GetOffset().y > 300);
  finger = Press({500, 50});
  // The counter is reset after the touch, so any further coasting, under the finger or after its
  // lift, would show.
  notices = 0;
  Wait(0.2);
  Lift(finger);
  Wait(0.2);
  CHECK(notices == 0);
}

TEST("beyond its end the content stretches and springs back, or doesn't go") {
  const Ref<ScrollView> view = BuildScrollView();
  int finger = GrabAt({500, 390}, {0, -1});
  Slide(finger, {0, -300}, 10);
  // The content follows, but by less than the 300 units the finger moves.
  CHECK(view->GetOffset().y < -50);
  CHECK(view->GetOffset().y > -200);
  Lift(finger);
  Wait(1);
  CHECK(view->GetOffset().y == 0);

  view->SetMovement(ScrollMovement::Clamped);
  // 0.05 leaves 100 units to the end. The finger uses 80 of them, and the flick would carry the
  // content past the rest.
  view->SetVerticalPosition(0.05f);
  finger = GrabAt({500, 50}, {0, 1});
  Slide(finger, {0, 80}, 2);
  Lift(finger);
  for (int frame = 0; frame < 30; ++frame) {
    Step();
    // Checked on each frame, since an overshoot that springs back would not show in the final
    // position.
    REQUIRE(view->GetOffset().y <= 2000);
  }
  CHECK(view->GetNormalizedPosition().y == 0);
}

TEST("a drag goes to the view that runs its way, and the newest finger holds a view") {
  const Ref<ScrollView> view = BuildScrollView();
  const Ref<ScrollView> strip = Named<ScrollView>("Strip");

  // Both drags of this test begin on the strip. This one runs mostly sideways and moves the strip
  // alone, while the next runs mostly upwards and goes to the outer view.
  Slide(GrabAt({900, 500}, {-1, 0.5f}), {-300, 50}, 3);
  CHECK(strip->GetOffset().x == AboutUnits(300));
  CHECK(view->GetOffset().y == 0);

  const int older = GrabAt({100, 410}, {0.5f, 1});
  Slide(older, {50, 100}, 2);
  const int newer = GrabAt({500, 50}, {0, 1});
  Slide(older, {0, 50}, 2);
  Lift(older);
  Slide(newer, {0, 30}, 2);
  CHECK(strip->GetOffset().x == AboutUnits(300));
  // 100 from the older finger and 30 from the newer. The 50 that the older one slid after losing
  // the view don't count, and its lift doesn't let go of the view.
  CHECK(view->GetOffset().y == AboutUnits(130));
}

TEST("the wheel scrolls what is under the mouse, and never beyond the end") {
  const Ref<ScrollView> view = BuildScrollView();
  const Ref<ScrollView> strip = Named<ScrollView>("Strip");
  const auto turn = [](Vector2 at, Vector2 notches) {
    InputFeed::MoveMouse(at);
    InputFeed::TurnWheel(notches);
    Step();
  };
  turn({500, 100}, {0, -3});
  // A notch is 100 units, and turning down scrolls forward. Ten notches back would pass the
  // beginning and stop at 0.
  CHECK(view->GetOffset().y == 300);
  turn({500, 100}, {0, 10});
  CHECK(view->GetOffset().y == 0);

  turn({500, 500}, {2, 0});
  CHECK(strip->GetOffset().x == 200);
  turn({500, 500}, {0, -1});
  // The strip is under the mouse but only runs sideways, so a vertical turn goes on to the view
  // around it.
  CHECK(view->GetOffset().y == 100);
  turn({500, 100}, {0, 1});
  view->GetContent()->SetSizeAlong(Axis::Vertical,
                                   400);  // now the list stands still, and the only wheel serves the strip
  turn({500, 500}, {0, -1});
  CHECK(strip->GetOffset().x == 300);
}

TEST("a drag that is passed on by hand ends with its finger, even when nobody says so") {
  const Ref<ScrollView> view = BuildScrollView();
  const int finger = Press({500, 50});
  // The view is told of the drag directly, and no matching end is ever sent. It must notice by the
  // finger's id that the finger has been lifted.
  view->OnBeginDrag({.FingerId = finger, .PressCamera = Named<Camera>("Camera")});
  Step();
  CHECK(view->IsDragging());
  Lift(finger);
  Step();
  CHECK_FALSE(view->IsDragging());
}
