/*
 * Plays an animated two-state UI element from its shipped template, and the timeline helper class,
 * and checks the order of events and the poses reached. Popper builds the element, gathers its
 * events as words in one string and reads the scale of the object named Look. A test makes its
 * requests, lets time pass with Step or Wait, then takes the words, which empties the string for
 * the next stretch. The last test does without Popper and calls a helper directly.
 */
#include "engine/core/Format.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/presentation/widgets/AnimatedBistateUiElement.h"
#include "game/presentation/widgets/TimelineDirectorHelper.h"
#include "tests/engine/ui/UiStage.h"

namespace TwoStatesTest {

using namespace Testing;
using namespace Corvane;
using namespace Corvane::World;

/// The shipped template, and what it has told.
struct Popper {
  explicit Popper(std::string_view changes = "") {
    // The changes are spliced into the JSON object as further members; doubled braces are how
    // Format writes a literal brace. Without changes the object ends in a comma, which Build has
    // to accept.
    BuildCanvas(Format(R"({{"name": "Popper", "from": "templates/widgets/two-states", {0}}})", changes));
    Element = Named<AnimatedBistateUiElement>("Popper");
    Element->OnTransitionStarted.Add([this](bool active, bool) { Told += active ? "in " : "out "; }).Keep();
    Element->OnTransitionInterrupted.Add([this] { Told += "interrupted "; }).Keep();
    Element->OnTransitionEnded.Add([this](bool active) { Told += active ? "active " : "inactive "; }).Keep();
  }
  float GetScale() const { return Named<Transform>("Look")->GetLocalScale().x; }
  std::string TakeTold() { return std::exchange(Told, ""); }

  Ref<AnimatedBistateUiElement> Element;
  std::string Told;
};

TEST("An element pops in and out, and a state that it has is only replayed by force") {
  Popper popper;
  // This request leaves no word behind, so the element counts as inactive from the start.
  popper.Element->SetActiveState(false, true);
  popper.Element->SetActiveState(true, true);
  popper.Element->SetActiveState(true, true);
  CHECK((popper.Element->GetIsActiveOrSwitchingToActive() && !popper.Element->GetIsActive()));
  Wait(1);
  CHECK(popper.TakeTold() == "in active ");
  CHECK(popper.GetScale() == 1);

  // Forced requests for a state already reached start it again. The second restarts the same
  // timeline, so there are two "in", no "interrupted" and a single "active".
  popper.Element->SetActiveState(true, true, true);
  popper.Element->SetActiveState(true, true, true);
  Wait(1);
  popper.Element->SetActiveState(false, true);
  Wait(1);
  CHECK(popper.TakeTold() == "in in active out inactive ");
  CHECK(popper.GetScale() == 0);
}

TEST("A switch that is turned round goes on from where it was, and the first one never ends") {
  Popper popper;
  popper.Element->SetActiveState(true, true);
  Step(4);
  const float reached = popper.GetScale();
  // At 0 or near 1 the comparison below would prove nothing, so the switch must be caught midway.
  REQUIRE((reached > 0.2f && reached < 0.9f));

  popper.Element->SetActiveState(false, true);
  Step();
  CHECK(popper.GetScale() == doctest::Approx(reached).epsilon(0.05));
  Wait(1);
  CHECK(popper.TakeTold() == "in interrupted out inactive ");
  CHECK(popper.GetScale() == 0);
}

TEST("Without animation the end shows with the next frame, each time") {
  Popper popper;
  for (const bool active : {true, false, true}) {
    popper.Element->SetActiveState(active, false);
    Step();
    CHECK(popper.GetScale() == (active ? 1 : 0));
    Step(3);
    CHECK(popper.TakeTold() == (active ? "in active " : "out inactive "));
  }
}

TEST("A forced request that takes the instant timeline interrupts the animated one") {
  // The added child holds a timeline of 0.01 seconds, and the element is pointed to it for the
  // instant way in.
  Popper popper(R"("components": [{"is": "AnimatedBistateUiElement", "instantActiveStateHelper": "#AtOnce"}],
    "children": [{"name": "AtOnce", "add": true, "from": "templates/widgets/movement", "components": [
      {"is": "TimelineDirector", "timelineBinder": {"timelineAsset": {"is": "TimelineAsset", "duration": 0.01}}}]}])");
  popper.Element->SetActiveState(true, true);
  popper.Element->SetActiveState(true, false, true);
  Step(4);
  CHECK(popper.Element->GetIsActive());
  // Long enough for the animated timeline to have ended too; had it gone on, a second "active"
  // would follow.
  Wait(1);
  CHECK(popper.TakeTold() == "in interrupted in active ");
}

TEST("A helper restarts a timeline on condition only when that holds") {
  const auto object = Build(R"({"from": "templates/widgets/movement", "components": [
    {"is": "TimelineDirector", "timelineBinder": "timelines/pulse", "wrapMode": "Hold"}]})");
  const auto helper = object->GetComponent<TimelineDirectorHelper>();
  const auto player = helper->GetTimelineDirector()->GetPlayer();
  helper->PlayFromStartIfStopped();
  Wait(0.5);
  // Half a second in, the timeline is still running, so this must leave the time alone.
  helper->PlayFromStartIfCompleted();
  CHECK(player->GetTime() > 0.4);

  // The timeline is now held at its end, 1 second. That counts as completed but not as stopped, so
  // only the second call goes back to 0.
  Wait(1);
  helper->PlayFromStartIfStopped();
  CHECK(player->GetTime() == 1);
  helper->PlayFromStartIfCompleted();
  CHECK(player->GetTime() == 0);

  const auto idle = object->AddComponent<TimelineDirectorHelper>();
  idle->PlayLastFrame(true);
  CHECK(!idle->GetHasCompleted());
}

}  // namespace TwoStatesTest
