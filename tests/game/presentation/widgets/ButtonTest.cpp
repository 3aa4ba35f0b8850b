/*
 * Tests how buttons answer fingers: pressing, sliding off, being locked or hidden, and dragging,
 * as well as a tray that unfolds to show more buttons. A screen of the test's own collects the
 * actions that really ran, while a counter on the buttons collects every click, so the two can be
 * told apart. Positions are in a picture of 1000 by 600, with the origin at the lower left.
 */
#include "engine/input/Input.h"
#include "engine/ui/RectTransform.h"
#include "game/presentation/widgets/ButtonUI.h"
#include "game/presentation/widgets/ExpandableButtonComponent.h"
#include "game/states/SceneSM.h"
#include "tests/engine/ui/UiStage.h"
#include "tests/support/TestGame.h"

namespace ButtonTest {

using namespace Testing;

class CountingState : public BlankState {
 public:
  std::string Heard;

 private:
  // Appends the data of the button that was pressed, so the string shows both which actions ran
  // and in what order.
  void OnKey(ActionData data) { Heard += data.As<Text>().ToString(); }

  FIELDS(BlankState)
};

// Makes the class and its method known by name, which "CountingState" and "CountingState.OnKey" in
// the descriptions below depend on.
REGISTER(CountingState, &CountingState::OnKey)

constexpr Vector2 OnA(100, 300), OnB(500, 300), Beside(300, 300);

/// The game, with two buttons on a screen of the test's own.
struct Stage : TestGame {
  // The extra fields are pasted in behind the last field of each button, so they must begin with a
  // comma.
  explicit Stage(const std::string& moreFields = "") {
    Screen = Build(R"({"components": [{"is": "CountingState"}]})")->GetComponent<CountingState>();
    Replace(SceneSM::Base::WorldMapState, Screen);
    Show(SceneSM::Base::WorldMapState);

    const auto key = [&](const std::string& name, const char* x) {
      return R"({"name": ")" + name + R"(", "from": "templates/widgets/round-leaf", "at": [)" + x +
             R"(, 0], "components": [{"is": "ButtonUI", "stateAction": "CountingState.OnKey")" + moreFields + "}]}";
    };
    // Offsets count from the centre at (500, 300), which puts A at (100, 300) and B at (500, 300),
    // where OnA and OnB point.
    BuildCanvas(key("A", "-400") + "," + key("B", "0"));
    for (const char* name : {"A", "B"}) {
      Named<ButtonUI>(name)->SetData(Text(name));
      // The handler holds this stage's address, so the stage must stay where it was made.
      Named<ButtonUI>(name)->OnClicked.Add([this] { ++Clicks; }).Keep();
    }
    Step();
  }
  float GetScale() const { return Named<ButtonUI>("A")->GetAnimationRootTransform()->GetLocalScale().x; }
  bool LooksPressed() const { return Named<Transform>("A/Look/Down")->GetOwner()->IsActive(); }

  Ref<CountingState> Screen;
  int Clicks = 0;
};

TEST("A button sinks under a finger and springs back; of two clicks in one frame only one runs its action") {
  Stage stage;
  const int finger = Press(OnA);
  Wait(0.3);
  CHECK(stage.LooksPressed());
  CHECK(stage.GetScale() == doctest::Approx(0.9));
  CHECK(stage.Clicks == 0);
  Lift(finger);
  Wait(0.3);
  CHECK(!stage.LooksPressed());
  CHECK(stage.GetScale() == doctest::Approx(1));
  CHECK(stage.Screen->Heard == "A");

  const int first = Press(OnB), second = Press(OnA);
  // Both fingers are lifted before the next frame. Each button counts its click, which makes 3
  // with the one above, but only B's action runs, as B was let go first.
  InputFeed::LiftFinger(first);
  InputFeed::LiftFinger(second);
  Step(2);
  CHECK(stage.Screen->Heard == "AB");
  CHECK(stage.Clicks == 3);
}

TEST("A finger that slid off clicks within the grace time, but not later, and not when it is taken away") {
  Stage stage;
  // Leaves the finger down between the two buttons; the caller decides how it ends.
  const auto slideOff = [&](double seconds) {
    const int finger = Press(OnA);
    Move(finger, Beside);
    Wait(seconds);
    return finger;
  };
  Lift(slideOff(0.1));
  CHECK(stage.Screen->Heard == "A");

  // A quarter of a second is beyond the grace time, and coming back onto the button doesn't revive
  // the press.
  const int late = slideOff(0.25);
  CHECK(!stage.LooksPressed());
  Move(late, OnA);
  Lift(late);

  // The finger is still within the grace time, but pausing the game takes it away, and that must
  // not count as letting go.
  slideOff(0.05);
  Scene::TellPaused(true);
  Scene::TellPaused(false);
  Step(2);
  CHECK(stage.Clicks == 1);
}

TEST("A button that is locked or hidden under the finger doesn't click, and doesn't stay pressed") {
  Stage stage;
  const Ref<ButtonUI> button = Named<ButtonUI>("A");
  int finger = Press(OnA);
  // A few frames let the button begin to sink, so that hiding it has something to undo.
  Step(4);
  button->GetOwner()->SetActive(false);
  Lift(finger);
  button->GetOwner()->SetActive(true);
  CHECK((stage.GetScale() == 1 && !stage.LooksPressed()));

  finger = Press(OnA);
  button->SetInteractable(false);
  Lift(finger);
  // A finger that comes down on the locked button must not make it sink either.
  Press(OnA);
  Wait(0.3);
  CHECK((stage.GetScale() == 1 && !stage.LooksPressed()));
  CHECK(stage.Clicks == 0);
}

TEST("A drag is no click, and where a button says so the least movement is none either") {
  Stage stage(R"(, "doNotClickAfterDrag": true)");
  int finger = Press(OnA);
  // A single unit is enough to spoil the click here; the plain tap below still works.
  Move(finger, OnA + Vector2(1, 0));
  Lift(finger);
  CHECK(stage.Clicks == 0);
  Tap(OnA);
  CHECK(stage.Clicks == 1);

  // The new button lies at (800, 300) inside an area that takes drags. A tap counts, while a slide
  // goes to the area and the count stays at 2.
  BuildCanvas(R"({"anchor": "Fill", "components": [{"is": "DragSpy"}], "children": [
    {"name": "InList", "from": "templates/widgets/button", "at": [300, 0]}]})");
  Named<ButtonUI>("InList")->OnClicked.Add([&] { ++stage.Clicks; }).Keep();
  Step();
  Tap({800, 300});
  finger = Press({800, 300});
  Slide(finger, {0, 60}, 3);
  Lift(finger);
  CHECK(stage.Clicks == 2);
  // Empties what the spy has recorded, so that nothing is left over for a later test.
  PressSpy::TakeHeard();
}

TEST("The tray slides open as far as its buttons need, and shuts when the record button comes") {
  const Stage stage;
  BuildCanvas(R"({"name": "Corner", "from": "templates/widgets/tray", "at": [-20, -20]})");
  const auto tray = Named<ExpandableButtonComponent>("Corner");
  const Vector2 onArrow(916, 512);
  const auto isShown = [](const char* name) { return Named<Transform>(name)->GetOwner()->IsActiveInHierarchy(); };
  Step();
  Tap(onArrow);
  Wait(0.6);
  // One button of 144 plus 8 around it; with the record button it becomes 8 + 2 * 144 = 296 below.
  CHECK(Named<RectTransform>("Corner/Tray")->GetSize().x == 8 + 144);
  CHECK((isShown("Opened") && !isShown("Opened/Record")));

  // The width has to change, so the open tray shuts first. It does so gradually: still visible
  // after 0.2 seconds, gone after 0.6.
  tray->SetRecordButtonActive(true);
  Wait(0.2);
  CHECK(isShown("Opened"));
  Wait(0.4);
  CHECK(!isShown("Opened"));

  Tap(onArrow);
  Wait(0.6);
  CHECK(Named<RectTransform>("Opened/Back")->GetSize().x == 8 + 2 * 144);
  CHECK(Named<RectTransform>("Opened/Record")->GetLocalScale().x == 1);
}

}  // namespace ButtonTest
