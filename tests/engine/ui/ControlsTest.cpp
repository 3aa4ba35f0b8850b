/*
 * Checks controls by touching them: each test builds a canvas from JSON, puts fingers on it at
 * screen points, and reads back events, states and the places of the moving parts. A finger keeps
 * the number that Press returns until Lift, so several can be down at once. The last test drives a
 * whole screen by script and looks for anything that is left over when the fingers are gone.
 */
#include "engine/run/Script.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/PointerEvents.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/lists/ScrollView.h"
#include "tests/engine/ui/UiStage.h"

using namespace Engine;
using namespace Testing;

TEST("a button is pressed while any of its fingers is on it, and answers none when it is locked") {
  BuildCanvas(R"({"name": "Group", "components": [{"is": "CanvasGroup"}], "children": [
    {"name": "Go", "size": 200, "components": [{"is": "Image"}, {"is": "Button", "face": "#Face"}],
     "children": [{"name": "Face", "size": 100}]}]})");
  const Ref<Button> button = Named<Button>("Go");
  int clicks = 0;
  button->OnClicked.Add([&] { ++clicks; }).Keep();

  // The button spans x from 400 to 600. The tap is a second finger, which clicks while the first
  // still holds the button, so the face stays 8 lower. At 800 the first has left and the face
  // rises; back at 500 it presses again.
  const int first = Press({480, 300});
  Tap({520, 300});
  CHECK(clicks == 1);
  CHECK(PlaceOf("Face") == "450 242 100 100");
  Move(first, {800, 300});
  CHECK(PlaceOf("Face") == "450 250 100 100");
  Move(first, {500, 300});
  CHECK(button->IsPressed());

  // Doctest runs the whole test anew for each subcase, so every way of locking meets a button that
  // is held down at that moment.
  SUBCASE("by itself") { button->SetIsInteractable(false); }
  SUBCASE("by a group") { Named<CanvasGroup>("Group")->SetIsInteractable(false); }
  SUBCASE("by being switched off") { button->GetOwner()->SetActive(false); }
  // Neither the finger that was down before the lock nor a new one may click.
  Lift(first);
  Lift(Press({500, 300}));
  CHECK(clicks == 1);
  CHECK(PlaceOf("Face") == "450 250 100 100");
}

TEST("a toggle shows its state and tells of changes") {
  BuildCanvas(R"({"name": "Switch", "from": "templates/ui/toggle", "components": [
    {"is": "Toggle", "isOn": true, "onValueChanged": {"target": "#Lamp", "call": "SetActive"}}]}, {"name": "Lamp"})");
  // Only active objects are found, so this tells which of the two pictures is shown.
  CHECK_FALSE(Scene::Find("Off"));
  Tap({500, 300});
  // The event passes its new value on to the Lamp's SetActive, as no "with" is given. The inner
  // brackets are needed because doctest cannot take apart an expression with &&.
  CHECK((Scene::Find("Off") && !Scene::Find("On") && !Scene::Find("Lamp")));
  // The pictures follow, but the Lamp stays off because no event was raised.
  Named<Toggle>("Switch")->SetIsOnWithoutNotice(true);
  CHECK((Scene::Find("On") && !Scene::Find("Lamp")));
}

TEST("a slider follows the finger that came last, within its limits") {
  // The knob travels from x = 300 to 700.
  BuildCanvas(R"({"name": "Slider", "from": "templates/ui/slider", "size": [488, 96],
    "components": [{"is": "Slider", "minValue": 10, "maxValue": 50, "hasWholeNumbers": true}]})");
  // 400 units of travel for 40 values make 10 per value. Pressing at 402 gives 20.2, rounded to
  // 20, with the knob at 400. The second finger grips it 30 to the right, so 530 means 500 and a
  // value of 30; its height does not matter.
  const Ref<Slider> slider = Named<Slider>("Slider");
  std::vector<float> told;
  slider->OnValueChanged.Add([&](float value) { told.push_back(value); }).Keep();

  const int first = Press({402, 300});
  const int second = Press({430, 300});  // on the knob, which stays where it is
  Move(first, {600, 300});
  Move(second, {530, 100});
  CHECK(PlaceOf("Knob") == "456 248 88 96");
  Move(second, {990, 100});
  // Already at the limit, so nothing is told again. Lowering the maximum then pushes the value
  // from 50 to 40, which is told.
  Move(second, {995, 100});
  slider->SetMaxValue(40);
  CHECK(told == std::vector<float>{20, 30, 50, 40});
}

TEST("thirty random fingers for a minute and then a pause leave no finger, drag or pressed button behind") {
  BuildCanvas(R"(
    {"name": "Outer", "from": "templates/ui/scroll-view", "anchor": [0, 0, 0.6, 1], "children": [
      {"name": "Content", "components": [{"add": true, "is": "VerticalLayout"}], "children": [
        {"add": true, "from": "templates/ui/tile", "size": [600, 250]},
        {"add": true, "name": "Inner", "size": [600, 250], "components": [{"is": "ScrollView", "content": "#Wide", "axes": "Horizontal"}],
         "children": [{"name": "Wide", "from": "templates/ui/tile", "anchor": "LeftEdge", "size": [900, 0]}]},
        {"add": true, "from": "templates/ui/slider", "size": [600, 250]}]}]},
    {"name": "Switch", "from": "templates/ui/toggle", "anchor": [0.6, 0.6, 1, 1], "size": 0,
     "components": [{"is": "Toggle", "isOn": true, "onValueChanged": {"target": "#Blinking", "call": "SetActive"}}]},
    {"name": "Blinking", "from": "templates/ui/tile", "anchor": [0.6, 0.3, 1, 0.6], "size": 0},
    {"name": "Go", "from": "templates/ui/tile", "anchor": [0.6, 0, 1, 0.3], "size": 0})");
  // Gathered before the script runs, so that a control which the fingers switch off through
  // "Switch" is still counted.
  const List<Ref<Control>> controls = Scene::FindComponents<Control>();
  const List<Ref<ScrollView>> views = Scene::FindComponents<ScrollView>();
  const auto countBusy = [](const auto& all, auto isBusy) { return std::ranges::count_if(all.Items(), isBusy); };
  const auto countPressed = [&] { return countBusy(controls, [](auto control) { return control->IsPressed(); }); };
  const auto countDragged = [&] { return countBusy(views, [](auto view) { return view->IsDragging(); }); };

  // The two named fingers come after the random ones, so that something is surely pressed and
  // dragged when the pause begins.
  Script("hands", "random 60 30\nfinger 1 down Go\nfinger 2 down 50,900\nfinger 2 move 50,100").Play();
  // Without these two, the zeros after the pause could be true for having had nothing to clear.
  REQUIRE(countPressed() > 0);
  REQUIRE(countDragged() > 0);
  // Copied now, because the numbers of the fingers are needed after they have gone.
  const std::vector<Touch> fingers = Input::GetTouches();

  Script("pause", "pause 0:00:10\nwait 1\nexpect fingers 0").Play();
  CHECK(countPressed() == 0);
  CHECK(countDragged() == 0);
  for (const Touch& finger : fingers) CHECK_FALSE(PointerEvents::IsFingerOverUi(finger.FingerId));
  for (const Ref<ScrollView>& view : views) {
    CHECK(view->GetVelocity() == Vector2());
    // An offset within the range equals its own clamped value, so the distance shows how far a
    // view is still pulled beyond its end.
    CHECK(glm::distance(view->GetOffset(), glm::clamp(view->GetOffset(), {}, view->GetRange())) < 0.01f);
  }
  CHECK(PlaceOf("Go/Face") == "628 36 344 116");

  int clicks = 0;
  // A finger that was left behind could swallow or double this click.
  Named<Button>("Go")->OnClicked.Add([&] { ++clicks; }).Keep();
  Script("tap", "tap Go").Play();
  CHECK(clicks == 1);
}
