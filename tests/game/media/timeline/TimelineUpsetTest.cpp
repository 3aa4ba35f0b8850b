// What game code may do to a timeline from inside that timeline's own frame.

#include "engine/graphics/SpriteRenderer.h"
#include "engine/scene/Scene.h"
#include "game/media/timeline/BooleanUpdateComponent.h"
#include "game/media/timeline/tracks/EventsTrack.h"
#include "tests/game/media/timeline/TimelineStage.h"

namespace Corvane::World::UpsetTests {

using namespace Testing;

/// Tells when a track or a signal has reached it.
class Tripwire : public Component {
 public:
  // The listeners in the tests connect here; it carries no arguments, so a listener can't tell
  // which call raised it.
  Event<> Tripped;

  void Trip() { Tripped.Raise(); }

 protected:
  // Both edges raise the event: a track may sound this when its clip starts, when the clip ends,
  // and again when the revert switches the object back off.
  void Enabled() override { Trip(); }
  void Disabled() override { Trip(); }

  FIELDS(Component)
};

// Registering Trip by name is what lets the marker in Play reach it through "call": "Trip".
REGISTER(Tripwire, &Tripwire::Trip)

const std::string Cast = R"(
    {"name": "Toy", "at": [1, 0], "components": [{"is": "SpriteRenderer"}], "children": [
      {"name": "Curve", "active": false, "components": [{"is": "Tripwire"}]}]},
    {"name": "Activation", "active": false, "components": [{"is": "Tripwire"}]},
    {"name": "Switch", "components": [{"is": "BooleanUpdateComponent"}]},
    {"name": "Signal", "components": [{"is": "Tripwire"}]})";

/// Each track that runs game code lies before one that moves the toy.
const std::string Play = R"("duration": 0.2, "markers": [
    {"at": 0.06, "do": {"target": "#Signal", "call": "Trip"}},
    {"at": 0.06, "do": {"target": "#Toy", "call": "SetActive", "with": true}},
    {"is": "TimelineBookmark", "name": "Middle", "at": 0.11, "onReach": "Continue"}], "tracks": [
    {"is": "EventsTrack", "clips": [
      {"at": 0.04, "for": 0.1, "trackEvent": {"is": "EventConfig"}}, {"at": 0.04, "for": 0.1}]},
    {"is": "GameObjectActivationTrack", "target": "#Activation", "clips": [{"at": 0.04, "for": 0.1}]},
    {"is": "EnableComponentTrack", "target": "#Switch:BooleanUpdateComponent", "clips": [{"at": 0.04, "for": 0.1}]},
    {"is": "AnimationTrack", "target": "#Toy", "clips": [
      {"curves": {"Curve:active": [[0, 0], [0.1, 1]], "SpriteRenderer.color.a": 0.5}}]},
    {"is": "TransformTweenTrack", "name": "Slide", "target": "#Toy", "clips": [{"position": {"from": 10, "to": 20}}]},
    {"is": "TweenScaleTrack", "target": "#Toy", "clips": [{"startScale": 5, "endScale": 6}]}])";

/// A connection for each way in which the timeline calls the game.
std::map<std::string, Connection> ListenEverywhere(TimelineStage& stage, std::function<void(std::string)> hear) {
  // The callers keep the returned map in a local for as long as they want to listen.
  std::map<std::string, Connection> doors;
  // The events pass different arguments, so the handler takes any and drops them. It copies hear
  // and door because it outlives this call, where a reference to either would dangle.
  auto listen = [&](const std::string& door, auto& event) {
    doors[door] = event.Add([hear, door](auto&...) { hear(door); });
  };
  for (const char* door : {"Signal", "Activation", "Toy/Curve"}) {
    listen(door, stage.Find(door)->GetComponent<Tripwire>()->Tripped);
  }
  // The index is that of the EventsTrack, though it comes first in the list in Play. Its first
  // clip is the one with a trackEvent, so moving tracks or clips there means changing this line
  // too.
  const auto clip = stage.Player->GetTimelineAsset()->GetOutputTracks()[1]->GetClips()[0]->GetAsset();
  listen("Event", clip.As<EventsTrackClip>()->trackEvent.As<EventConfig>()->eventTrigger);
  listen("Switch", stage.Find("Switch")->GetComponent<BooleanUpdateComponent>()->OnChange);
  listen("Bookmark", stage.Player->BookmarkReached);
  listen("Completed", stage.Player->Completed);
  listen("Stopped", stage.Player->Stopped);
  return doors;
}

// The values are those that Cast gives. Play moves the toy to x 10 to 20, scales it to 5 or 6 and
// halves its alpha, so a track that wasn't reverted shows up. It reads the toy without a test, so
// the toy must still exist.
bool IsAsAuthored(const TimelineStage& stage) {
  return stage.X() == 1 && stage.Toy->GetLocalScale() == Vector3(1) &&
         stage.Toy->GetComponent<SpriteRenderer>()->GetColor() == Color::White &&
         !stage.Find("Toy/Curve")->GetOwner()->IsActive() && !stage.Find("Activation")->GetOwner()->IsActive();
}

// Each entry is run from inside the timeline's own call. The names go into the failure message,
// and the test compares "switch off" to choose the wrap mode, so renaming that entry changes the
// test.
const std::pair<std::string, std::function<void(TimelineStage&)>> Upsets[] = {
    {"stop", [](TimelineStage& stage) { stage.Player->Stop(); }},
    {"play anew", [](TimelineStage& stage) { stage.Player->PlayFromStart(); }},
    {"play a bookmark", [](TimelineStage& stage) { stage.Player->PlayBookmark("Middle"); }},
    {"rebuild", [](TimelineStage& stage) { stage.Director->BuildPlayer()->Play(); }},
    {"switch off", [](TimelineStage& stage) { stage.Root->SetActive(false); }},
    {"destroy the director", [](TimelineStage& stage) { DestroyNow(stage.Director); }},
    {"destroy the toy", [](TimelineStage& stage) { DestroyNow(stage.Toy->GetOwner()); }},
    {"destroy all later", [](TimelineStage& stage) { Destroy(stage.Root); }},
    {"close the scene", [](TimelineStage&) { Scene::Close(); }},
    {"close its bundle", [](TimelineStage& stage) { stage.Source->Unload(); }},
};

// Every pair gets a stage of its own: 8 doors times 10 upsets make 80 runs.
TEST("whatever a timeline calls may stop, replace or destroy it: nothing fails, and the revert has the last word") {
  for (const std::string door :
       {"Signal", "Activation", "Toy/Curve", "Event", "Switch", "Bookmark", "Completed", "Stopped"}) {
    for (const auto& upset : Upsets) {
      INFO(door, ": ", upset.first);
      // Only the director's own stop can end a timeline that is switched off: it would hold its last frame.
      const char* wrap =
          upset.first == "switch off" && door != "Stopped" && door != "Completed" ? R"(, "wrapMode": "Hold")" : "";
      TimelineStage stage(Play, R"("stopBehaviour": "Revert", "disableBehaviour": "Stop")" + std::string(wrap), Cast);
      bool hasUpset = false;
      const auto doors = ListenEverywhere(stage, [&](const std::string& from) {
        // The flag is set before the upset runs. A door that the upset itself makes sound again,
        // or one reached in a replay, therefore doesn't upset the timeline twice or recurse.
        if (from == door && !std::exchange(hasUpset, true)) upset.second(stage);
      });
      stage.Player->Play();
      // The frames must cover the 0.2 seconds of Play and also a second run, since "play anew" is
      // back at the authored values only once that run has ended.
      Step(35);

      // Without this, a door that was not reached would let the pair pass untested.
      CHECK(hasUpset);
      CHECK(TakeErrors() == std::vector<std::string>());
      // Some upsets take the toy along, and then nothing is left to compare.
      if (stage.Toy) CHECK(IsAsAuthored(stage));
    }
  }
}

// The loop keeps the timeline from ending by itself, so only the switching off can stop it.
TEST("a director that is switched off stops at once, long before its timeline would") {
  TimelineStage stage(Play, R"("stopBehaviour": "Revert", "disableBehaviour": "Stop", "wrapMode": "Loop")", Cast);
  stage.Player->Play();
  Step(4);
  // Shows that the tracks have moved something, or the same check after the switch would prove
  // nothing.
  CHECK(!IsAsAuthored(stage));
  // No frame is stepped after this, so the stop and its revert must happen within the call.
  stage.Root->SetActive(false);
  CHECK(IsAsAuthored(stage));
  CHECK(stage.Player->GetState() == GraphPlaybackState::Stopped);
}

TEST("an object that the revert switches may itself rebuild the player, and no second one plays on") {
  TimelineStage stage(Play, R"("wrapMode": "Loop")", Cast);
  stage.Player->Play();
  Step(5);
  bool hasRebuilt = false;
  // Nothing steps between here and the two calls below, so the first thing heard from Activation
  // comes out of them, and the new player is built in the middle of that work.
  const auto doors = ListenEverywhere(stage, [&](const std::string& from) {
    if (from == "Activation" && !std::exchange(hasRebuilt, true)) stage.Director->BuildPlayer()->Play();
  });
  stage.Director->BuildPlayer();
  stage.Director->DestroyPlayer();
  // A leftover player would loop and hold x between 10 and 20 in these frames; x at 1 shows that
  // none does.
  Step(3);
  CHECK(hasRebuilt);
  CHECK(stage.X() == 1);
}

}  // namespace Corvane::World::UpsetTests
