/*
 * Checks the language of play scripts: how lines find their target, what a failure says, and how
 * fingers, errors, pauses and quitting affect a run. Cases build a scene, play a text through
 * FailureOfScript and compare the message, where an empty one means that the script held. The
 * scripts run in the live scene, so whatever one leaves behind, such as a finger still down or a
 * logged error, is there for the next until it is cleared.
 */
#include "engine/run/Script.h"

#include "engine/core/Clock.h"
#include "engine/device/Application.h"
#include "engine/input/Input.h"
#include "engine/scene/Transform.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/lists/ScrollView.h"
#include "tests/support/Templates.h"
#include "tests/support/Test.h"

using namespace Engine;
using namespace Testing;

namespace {

/// What the script failed with; empty when it held.
std::string FailureOfScript(std::string_view text) {
  try {
    // Only a ScriptError becomes text. Any other exception passes through and fails the test
    // itself.
    Script("test.play", text).Play();
    return "";
  } catch (const ScriptError& error) {
    return error.what();
  }
}

void BuildScriptedRoom() {
  // Each object serves a way to miss. Box covers Hidden wholly and the middle of Peeping, which
  // sticks out to the right. Far is off the screen, Lid exists twice under different paths, Twin
  // twice under the same one, and Off is inactive. Box appears between 803 and 903, so one unit is
  // 100 pixels.
  Build(R"({ "name": "Room", "components": [{ "is": "Camera" }], "children": [
    { "name": "Box", "components": [{ "is": "BoxCollider" }, { "is": "SpriteRenderer", "sortingOrder": 1 }],
      "children": [{ "name": "Lid" }] },
    { "name": "Hidden", "components": [{ "is": "CircleCollider", "radius": 0.3 }] },
    { "name": "Peeping", "at": [0.3, 0], "components": [{ "is": "BoxCollider" }] },
    { "name": "Far", "at": [20, 0], "components": [{ "is": "BoxCollider" }], "children": [{ "name": "Lid" }] },
    { "name": "Twin" }, { "name": "Twin" }, { "name": "Off", "active": false }] })");
}

/// Writes down what a component hears of the application and of fingers.
class SleepWitness : public Component {
 public:
  std::string Heard;

 protected:
  void Update() override {
    for (const Touch& touch : Input::GetTouches()) Heard += touch.Phase == TouchPhase::Canceled ? "lost " : "";
  }
  void ApplicationFocused(bool isFocused) override { Heard += isFocused ? "focus " : "blur "; }
  void ApplicationPaused(bool isPaused) override { Heard += isPaused ? "pause " : "resume "; }

  FIELDS(Component)
};
REGISTER(SleepWitness)

/// Fails in the way that its object is named for, once a finger comes.
class FaultyThing : public Component {
 protected:
  void Update() override {
    // The flag is exchanged only when a finger is there, so waiting frames don't use up the one
    // failure.
    if (Input::GetTouches().empty() || std::exchange(_hasFailed, true)) return;
    if (GetName() == "Reference") Ref<SceneObject>()->SetActive(false);
    if (GetName() == "Index") List<int>()[3] = 1;
    if (GetName() == "Task") FailLater();
  }

 private:
  Task<> FailLater() {
    // Waiting a frame first makes the error come from the resumed task and not from within Update.
    co_await NextFrame();
    throw InvalidOperationError("too late");
  }

  bool _hasFailed = false;

  FIELDS(Component)
};
REGISTER(FaultyThing)

}  // namespace

TEST("A command that fails names its line and what it found instead") {
  BuildScriptedRoom();
  // The last line is no command, so the script can hold only if quit ends it before that line.
  // Peeping's middle lies under Box, so its tap has to find the free edge.
  CHECK(FailureOfScript("# a comment\n\ntap Box\ntap Peeping  # by its edge\nexpect at Box/Lid 853,480\n"
                        "expect no object Off\nquit\nnever read") == "");
  CHECK(FailureOfScript("wait 0.1\ntap Hidden") == "test.play:2: tap Hidden: Room/Box would get the finger at 853,480");

  const std::pair<const char*, const char*> cases[] = {
      {"tap Lid", "found Room/Box/Lid and Room/Far/Lid: give a path"},
      {"tap Twin", "found Room/Twin twice: give a point"},
      {"tap Off", "found no active object Off"},
      {"drag Far Box 1", "found it off the screen"},
      {"expect object Off", "found no such active object"},
      {"expect no object Box", "found Room/Box"},
      {"expect at Box 0,0", "found it between 803,430 and 903,530"},
      {"until object Ghost 0.1", "found no such active object"},
      {"finger 1 up", "found the finger not down"},
      {"wait soon", "wanted seconds, found \"soon\""},
      {"wait 0 0", "wanted the end of the line"},
      {"pause 5", "wanted hours:minutes:seconds"},
      {"key 999", "there is no key"},
      {"dance", "there is no command \"dance\""},
      {"expect rain", "there is no condition \"rain\""},
  };
  for (const auto& [line, found] : cases) {
    const std::string failure = FailureOfScript(line);
    // It is enough that the message contains the text, as it also names the line and command.
    CHECK_MESSAGE(failure.find(found) != failure.npos, line << " gave: " << failure);
  }
}

TEST("An error at a barrier fails a script unless a line above allows it") {
  const std::pair<const char*, std::string> cases[] = {
      {"Reference", "NullReferenceError"}, {"Index", "OutOfRangeError: Index"}, {"Task", "InvalidOperationError"}};
  for (const auto& [name, error] : cases) {
    SceneObject::Create(name)->AddComponent<FaultyThing>();
    // Permission for another error doesn't help, and the fitting one stands below the tap and
    // comes too late.
    CHECK(FailureOfScript("allow error Other\nwait 0.1\ntap 5,5\nallow error " + error)
              .starts_with("test.play:3: tap 5,5: found the error \"" + error));
    ExpectError(error);
    // A finger left down by the broken-off script would set off the next FaultyThing before its
    // own tap. The two steps let anything still running come to its end.
    InputFeed::LetGoOfEverything();
    Step(2);

    // The earlier object still exists but has already failed once, so only this new one raises an
    // error.
    SceneObject::Create(name)->AddComponent<FaultyThing>();
    CHECK(FailureOfScript("allow error " + error + "\ntap 5,5\nexpect fingers 0") == "");
    ExpectError(error);
    Step();
  }
}

TEST("The UI gets a script's finger before the colliders, and an error in a click fails the script") {
  BuildScriptedRoom();
  // The button is 300 wide and covers Box, which is 100, so no free point of Box remains to be
  // tapped.
  const Ref<SceneObject> screen = Build(R"({ "name": "Screen", "components": [{ "is": "Canvas" }], "children": [
    { "name": "Ok", "size": 300, "components": [{ "is": "Image" }, { "is": "Button" }] }] })");
  const Connection click = screen->GetComponentInChildren<Button>()->OnClicked.Add([] { throw Error("jammed"); });

  CHECK(FailureOfScript("tap Box").ends_with("Screen/Ok would get the finger at 853,480"));
  // Neither try nor a tap that runs later beside a wait may swallow the error of the click.
  for (const char* lines : {"tap Ok", "try tap Ok", "after 0.1 tap Ok\nwait 0.3"}) {
    CHECK_MESSAGE(FailureOfScript(lines).ends_with("found the error \"Error: jammed\""), lines);
    ExpectError("jammed");
  }
}

TEST("Thirty random fingers for a minute and a pause leave no button pressed and nothing dragged") {
  const Ref<SceneObject> screen = Build(R"({ "components": [{ "is": "Camera" }], "children": [
    { "name": "Screen", "components": [{ "is": "Canvas" }], "children": [
      { "name": "Button", "inset": [0, 0, 853, 0], "components": [{ "is": "Image" }, { "is": "Button" }] },
      { "name": "Scroll", "inset": [853, 0, 0, 0], "children": [{ "name": "Content", "size": 3000 }],
        "components": [{ "is": "Image" }, { "is": "ScrollView", "content": "#Content" }] }] }] })");
  const Ref<Button> button = screen->GetComponentInChildren<Button>();
  const Ref<ScrollView> scroll = screen->GetComponentInChildren<ScrollView>();
  int clicks = 0;
  const Connection click = button->OnClicked.Add([&] { ++clicks; });

  // After the random fingers two are left down on purpose, so that the pause has a pressed button
  // and a dragged list to release.
  CHECK(FailureOfScript("random 60 30\nfinger 1 down Button\nfinger 2 down Scroll\nfinger 2 move 1200,900") == "");
  CHECK((button->IsPressed() && scroll->IsDragging() && clicks > 0));
  const int clicksBefore = clicks;
  CHECK(FailureOfScript("pause 0:01:00\nexpect fingers 0") == "");
  // Losing a finger must not count as a click.
  CHECK((!button->IsPressed() && !scroll->IsDragging() && clicks == clicksBefore));

  CHECK(FailureOfScript("tap Button") == "");
  // The pause leaves the button usable: one tap gives exactly one more click.
  CHECK(clicks == clicksBefore + 1);
}

TEST("Until goes on in the first frame that holds, and a game that quits fails the lines that are left") {
  Delay(0.5f).WhenDone([] { SceneObject::Create("Guest"); });
  CHECK(FailureOfScript("until object Guest 30") == "");
  // The tolerance comes to about 0.03 seconds, less than two frames. It is measured from time 0,
  // so the case relies on a fresh clock.
  CHECK(Clock::GetTime() == doctest::Approx(0.5).epsilon(0.02));

  Delay(0.5f).WhenDone(&Application::Quit);
  // Guest still exists, so the second line fails because of the quitting alone.
  CHECK(FailureOfScript("wait 1\nexpect object Guest").ends_with("the application has quit"));
}

TEST("A pause lifts the fingers before the scene sleeps, and moves real time but no game time") {
  const Ref<SleepWitness> witness = SceneObject::Create("Witness")->AddComponent<SleepWitness>();
  const Connection suspending = Application::OnSuspending.Add([&] { witness->Heard += "save "; });

  CHECK(FailureOfScript("finger 1 down 5,5\npause 24:00:30") == "");
  // The finger is lost while the scene still updates, and saving comes after the components have
  // heard of the pause.
  CHECK(witness->Heard == "lost blur pause save resume focus ");
  // The real clock has moved by the full 24 hours and 30 seconds, while game time stays under a
  // tenth of a second.
  CHECK(Clock::GetUtcNow().ToString().starts_with("2026-01-02T12:00:30"));
  CHECK(Clock::GetTime() < 0.1f);
}
