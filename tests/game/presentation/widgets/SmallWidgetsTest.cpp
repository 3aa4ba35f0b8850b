/*
 * Tests small pieces of the interface one by one: safe area, right-to-left layout, gradients,
 * links, drag direction, frame rate and helpers for lists and scrolling. Each test builds its
 * widgets from a description, lets a frame or some time pass so that layout and scripts run, and
 * compares places, colours or counts. The picture is 1000 by 600; places are given as left,
 * bottom, width and height, counted from the lower left, while captured pixels count from the top.
 */
#include "engine/device/Window.h"
#include "engine/graphics/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/lists/ScrollView.h"
#include "game/presentation/widgets/DragDirectionRecognizer.h"
#include "game/presentation/widgets/FpsCounterPanel.h"
#include "game/presentation/widgets/RichTextLinkHelper.h"
#include "game/presentation/widgets/SafeAreaComponent.h"
#include "game/presentation/widgets/ToggleableComponent.h"
#include "game/presentation/widgets/UiUtils.h"
#include "game/util/TextBuilder.h"
#include "tests/engine/ui/UiStage.h"
#include "tests/support/Pictures.h"
#include "tests/support/Texts.h"

namespace SmallWidgetsTest {

using namespace Testing;
using namespace Corvane;
using namespace Corvane::World;

TEST("The safe area follows the display, a simulated shape and the offsets") {
  BuildCanvas(R"({"name": "Safe", "from": "templates/widgets/safe-area"})");
  Window::SetSafeAreaInsets({100, 20, 0, 0});
  Step();
  // An inset of 100 at the left and 20 at the bottom leaves 900 by 580.
  CHECK(PlaceOf("Safe") == "100 20 900 580");

  // Both settings are static, and the widget takes them up in the next frame without being told.
  SimulatedSafeArea::Current = SimulatedSafeArea::GetAll()[0];
  UIOffset::Current = {.Left = 10, .Right = 20, .Top = 30, .Bottom = -20};
  Step();
  CHECK(PlaceOf("Safe") == "270 0 550 570");
  CHECK(SimulatedSafeArea::GetAll()[4].GetName() == "18.5:9");
}

TEST("A row of settings is turned round for a language that is written from right to left") {
  // "Close" is listed as an exception and must keep its place, and "Arrow" is to be turned round
  // in itself. "Pair" has a layout of its own, whose order and padding must be mirrored too.
  const char* row = R"({"name": "Row", "size": [600, 100], "components": [
      {"is": "RightToLeftLayout", "exceptions": ["#Close"], "arrows": ["#Arrow"]}], "children": [
    {"name": "Icon", "anchor": "Left", "at": [20, 0], "size": 80},
    {"name": "Words", "inset": [120, 0, 40, 0], "components": [{"is": "Label", "alignment": "TopLeft"}]},
    {"name": "Arrow", "size": 10},
    {"name": "Close", "anchor": "TopRight", "size": 10},
    {"name": "Pair", "size": [100, 20], "components": [{"is": "HorizontalLayout", "padding": [5, 0, 0, 0]}], "children": [
      {"name": "First", "size": 20}, {"name": "Second", "size": 20}]}]})";
  // The row reaches from 200 to 800. The icon, 20 from the left at 220, moves to 800 - 20 - 80 =
  // 700. The words keep their width of 440 but swap their insets of 120 and 40, and so begin at
  // 240. In the pair, "First" goes from 450 + 5 to 550 - 5 - 20 = 525.
  const struct {
    const char* Language;
    const char* Places[5];
    Alignment Words;
  } cases[] = {
      {"en",
       {"220 260 80 80", "320 250 440 100", "790 340 10 10", "455 290 20 20", "475 290 20 20"},
       Alignment::TopLeft},
      {"ar",
       {"700 260 80 80", "240 250 440 100", "790 340 10 10", "525 290 20 20", "505 290 20 20"},
       Alignment::TopRight},
  };
  for (const auto& [language, places, words] : cases) {
    // The language must be set before the row is built.
    StartLocalizer(language);
    const auto canvas = BuildCanvas(row);
    Step();
    int place = 0;
    // The names stand in the same order as the places in the cases.
    for (const char* name : {"Icon", "Words", "Close", "First", "Second"}) CHECK(PlaceOf(name) == places[place++]);
    CHECK(Named<Label>("Words")->GetAlignment() == words);
    CHECK(Named<RectTransform>("Arrow")->GetLocalScale().x == (words == Alignment::TopRight ? -1 : 1));
    // The old row must be gone before the next round looks up the same names.
    Destroy(canvas);
    Step();
  }
}

TEST("A gradient runs to the right or upwards, and a blocker shows nothing but stops fingers") {
  BuildCanvas(R"(
    {"anchor": [0, 0, 0.5, 1], "components": [{"is": "GradientQuadImage", "startColor": "#FF0000", "endColor": "#0000FF"}]},
    {"name": "Upwards", "anchor": [0.5, 0, 1, 1], "components": [
      {"is": "GradientQuadImage", "gradientType": "Vertical", "color": "#00FF00"}, {"is": "PressSpy"}]},
    {"anchor": "Fill", "components": [{"is": "TouchBlockerComponent"}]})");
  // The spy lies under the blocker, which is the last child and covers everything, so it hears
  // nothing.
  Tap({700, 300});
  CHECK(PressSpy::TakeHeard() == "");
  const Pixels screen = Screen::Capture();
  // Opposite corners of the left half: its colour depends only on how far right a pixel is. The
  // right half goes from black at the bottom to its own colour at the top.
  CHECK(Shade{screen.Get(0, 599)} == Color::Red);
  CHECK(Shade{screen.Get(499, 0)} == Color::Blue);
  CHECK(Shade{screen.Get(999, 0)} == Color::Green);
  CHECK(Shade{screen.Get(500, 599)} == Color::Black);
}

TEST("A link answers a finger that went down on it") {
  BuildCanvas(R"({"name": "Footer", "anchor": "Fill", "components": [
    {"is": "Label", "size": 100, "text": "<link=\"terms\">Terms</link> and <link=\"other\">more</link>"},
    {"is": "RichTextLinkHelper", "text": "#"}]})");
  int opened = 0;
  Named<RichTextLinkHelper>("Footer")->RegisterLinkPressedHandler("terms", [&] { ++opened; });
  // Neither the words between the links nor a link without a handler opens anything.
  Tap({420, 540});
  Tap({650, 540});
  CHECK(opened == 0);

  const int finger = Press({100, 540});
  // What counts is where the finger came down; it may be lifted far from the link.
  Move(finger, {800, 100});
  Lift(finger);
  CHECK(opened == 1);
}

TEST("The waiting wheel jumps clockwise by eighths") {
  BuildCanvas(R"({"name": "Wheel", "from": "templates/widgets/waiting-wheel"})");
  Wait(0.3);
  // Clockwise is negative: two jumps of 45 degrees give -90, which is read as 270.
  CHECK(Named<Transform>("Wheel")->GetLocalEulerAngles().z == doctest::Approx(270));
}

TEST("A drag gets its direction once, as soon as it leaves the border between the two") {
  using enum DragDirectionRecognizer::DragDirection;
  // The border is where the way up or down is twice the way sideways. From (100, 100), the point
  // (110, 120) has gone 10 and 20 and lies exactly on it, while (89, 120) has gone 11 and 20 and
  // is horizontal.
  DragDirectionRecognizer drag;
  const auto at = [&](float x, float y) {
    drag.DetermineDragDirection(Vector2(x, y));
    return drag.GetDraggingDirection();
  };
  CHECK(at(100, 100) == None);
  CHECK(at(110, 120) == None);
  CHECK(at(89, 120) == Horizontal);
  // Far up by now, but the direction has been decided and stays until the drag ends.
  CHECK(at(100, 500) == Horizontal);
  // Ends the drag and forgets its start, so the next point begins a new one; from there 9 and 20
  // are vertical.
  drag.EndDrag();
  CHECK(at(0, 0) == None);
  CHECK(at(9, -20) == Vertical);
}

TEST("The frame rate is hidden until it is asked for, and a hidden image only turns transparent") {
  BuildCanvas(R"({"name": "Dot", "size": 9, "components": [
    {"is": "Image", "color": "#FF0000"}, {"is": "ToggleableComponent", "toggleableComponents": ["#:Image"]}]})");
  TextBuilder::SetInstance(MakeShared<TextBuilder>());
  Build(R"({"from": "templates/widgets/frame-rate"})");
  // More than a second, the time in which the visible counter below gets its number; while hidden
  // it writes nothing.
  Wait(1.1);
  CHECK(!FpsCounterPanel::Instance()->GetVisible());
  CHECK(Named<Label>("FramesPerSecond")->GetText() == "");
  FpsCounterPanel::Instance()->SetVisible(true);
  Wait(1.1);
  CHECK(Named<Label>("FramesPerSecond")->GetText() == "60");

  Named<ToggleableComponent>("Dot")->SetVisible(false);
  CHECK(!Named<ToggleableComponent>("Dot")->GetVisible());
  // The image stays enabled and keeps its red; only its alpha goes to 0.
  CHECK((Named<Image>("Dot")->IsEnabled() && Named<Image>("Dot")->GetColor() == Color::Red.WithAlpha(0)));
}

TEST("A list of elements grows and shrinks at its end, and only forced ones begin below a hidden parent") {
  BuildCanvas(R"({"name": "Row", "active": false, "size": 100})");
  const auto original =
      MakeTemplate(R"({"components": [{"is": "Image", "sprite": "art/ui/close"}]})")->GetRoot()->GetComponent<Image>();
  List<Ref<Image>> elements;
  UiUtils::ResizeElementListForceInit(elements, 3, original, Named<RectTransform>("Row"));
  const Ref<Image> first = elements.First();
  // Elements are taken from the end, so the first one survives, as is checked below.
  UiUtils::ResizeElementListForceInit(elements, 1, original, Named<RectTransform>("Row"));
  UiUtils::ResizeElementListNoForceInit(elements, 2, original, Named<RectTransform>("Row"));
  // The removed elements leave the parent by the next frame; only then is the number of children
  // right.
  Step();

  CHECK(Named<RectTransform>("Row")->GetChildCount() == 2);
  CHECK(elements[0] == first);
  // An image takes its sprite's size when it is created.
  CHECK(elements[0]->GetRect().Width == 104);
  // Added without force below an inactive parent, this one hasn't been created yet and has no
  // size.
  CHECK(elements[1]->GetRect().Width == 0);
}

TEST("A row that was never laid out knows that it goes on to the right, and which of its things are on the screen") {
  BuildCanvas(R"({"name": "Row", "anchor": "Left", "size": [800, 200], "components": [
      {"is": "ScrollView", "content": "#Content", "axes": "Horizontal"}], "children": [
    {"name": "Content", "anchor": "LeftEdge", "components": [
      {"is": "HorizontalLayout"}, {"is": "ContentFitter", "fitsWidth": true}], "children": [
      {"name": "A", "size": [900, 100]}, {"name": "B", "size": [200, 100]}]}]})");
  // Both start with the opposite of what is expected, so the call has to write each of them.
  bool left = true, right = false;
  // No frame has passed, so the call itself must find that 900 + 200 = 1100 units don't fit into
  // 800.
  UiUtils::GetShouldShowHorizontalScrollShadows(Named<ScrollView>("Row"), left, right);
  CHECK((!left && right));

  Step();
  const Ref<Camera> camera = Named<Canvas>("Canvas")->GetCamera();
  // B reaches from 900 to 1100, so its two left corners are within the picture of 1000. The camera
  // decides here, not the row, which ends at 800.
  CHECK(UiUtils::CountCornersVisibleFrom(Named<RectTransform>("B"), camera) == 2);
  // Scrolled to the end, the content moves by 300, and B lies between 600 and 800.
  Named<ScrollView>("Row")->SetHorizontalPosition(1);
  UiUtils::GetShouldShowHorizontalScrollShadows(Named<ScrollView>("Row"), left, right);
  CHECK((left && !right));
  CHECK(UiUtils::IsFullyVisibleFrom(Named<RectTransform>("B"), camera));
}

}  // namespace SmallWidgetsTest
