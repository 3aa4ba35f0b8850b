/*
 * Drives timeline players frame by frame and checks the toy's x, the player's state and a diary of
 * events against values worked out by hand. TimelineStage builds a director from the JSON pieces
 * of Slide, Rules and Bookmarks; Step and Wait then move the clock. Slide keeps x between 10 and
 * 20, while the stage's untouched toy stands at 1, so x tells a shown frame from a reverted
 * object. Two tests use the engine's PlayableDirector instead. The frame numbers take a step as a
 * sixtieth of a second.
 */
#include "game/media/timeline/TimelineBookmarkComponent.h"
#include "tests/game/media/timeline/TimelineStage.h"

namespace Corvane::World::PlayerTests {

using namespace Testing;

/// Takes the toy from 10 to 20.
std::string Slide(double seconds) {
  return Format(R"("tracks": [{{"is": "TransformTweenTrack", "name": "Slide", "target": "#Toy", "clips": [
      {{"for": {0}, "position": {{"from": [10, 0], "to": [20, 0]}}}}]}}])",
                seconds);
}

std::string Rules(std::string_view wrap, std::string_view stop = "ForceFirstFrame") {
  return Format(R"("wrapMode": "{0}", "stopBehaviour": "{1}")", wrap, stop);
}

// The closing comma lets the tracks follow directly. B lies between two sixtieths, so a player
// that merely stopped on a frame would miss its exact time.
const std::string Bookmarks = R"("markers": [
    {"is": "TimelineBookmark", "name": "A", "at": 1}, {"is": "TimelineBookmark", "name": "B", "at": 2.01},
    {"is": "TimelineBookmark", "name": "C", "at": 3, "onReach": "Continue"},
    {"is": "TimelineBookmark", "name": "End", "at": 4}], )";

TEST("each wrap mode and stop rule raises its events in their frames, and leaves its picture") {
  // Frame 1 shows time 0, and frame 7 the end. Stop is called after frame 14.
  const struct {
    const char* Wrap;
    const char* Stop;
    const char* Events;
    // 10 is the first frame, 20 the last, 1 the toy's own place; 11.667 is a loop's second frame,
    // 10 + 10 * (1/60) / 0.1.
    float BeforeStop, AfterStop;
    double TimeAfterStop;
  } cases[] = {
      {"None", "ForceFirstFrame", "Completed@8 Stopped@9 ", 10, 10, 0},
      {"None", "ForceLastFrame", "Completed@8 Stopped@9 ", 20, 20, 0.1},
      {"None", "LeaveAsIs", "Completed@8 Stopped@9 ", 20, 20, 0.1},
      {"None", "Revert", "Completed@8 Stopped@9 ", 1, 1, 0},
      {"Hold", "ForceFirstFrame", "Completed@7 Paused@7 Stopped@14 ", 20, 10, 0},
      {"Hold", "ForceLastFrame", "Completed@7 Paused@7 Stopped@14 ", 20, 20, 0.1},
      {"Hold", "LeaveAsIs", "Completed@7 Paused@7 Stopped@14 ", 20, 20, 0.1},
      {"Hold", "Revert", "Completed@7 Paused@7 Stopped@14 ", 20, 1, 0},
      {"Loop", "ForceFirstFrame", "Completed@6 Completed@12 Stopped@14 ", 11.667f, 10, 0},
      {"Loop", "ForceLastFrame", "Completed@6 Completed@12 Stopped@14 ", 11.667f, 20, 0.1},
      {"Loop", "LeaveAsIs", "Completed@6 Completed@12 Stopped@14 ", 11.667f, 11.667f, 1.0 / 60},
      {"Loop", "Revert", "Completed@6 Completed@12 Stopped@14 ", 11.667f, 1, 0},
  };
  // With None the play ends by itself and its rule is applied then, so both columns agree; with
  // Hold and Loop the rule waits for the call of Stop.
  for (const auto& row : cases) {
    INFO(Rules(row.Wrap, row.Stop));
    TimelineStage stage(Slide(0.1), Rules(row.Wrap, row.Stop));
    // Nothing plays yet, so no Stopped may be noted.
    stage.Player->Stop();
    stage.Player->Play();
    Step(7);
    CHECK(stage.X() == Near{row.Wrap == std::string("Loop") ? 10.0 : 20.0});
    Step(7);
    CHECK(stage.X() == Near{row.BeforeStop});

    stage.Player->Stop();
    stage.Player->Stop();
    Step(2);
    CHECK(stage.Diary == row.Events);
    CHECK(stage.X() == Near{row.AfterStop});
    CHECK(stage.Player->GetTime() == Near{row.TimeAfterStop});
    CHECK(stage.Player->GetState() == GraphPlaybackState::Stopped);
  }
}

// PlayFromStart ends a play that is still going, so Stopped falls in the handler's own frame; the
// new play then takes its usual number of frames, for None 8 + 8 = 16.
TEST("a handler may play from the start, and the new play runs its whole course") {
  const struct {
    const char* Wrap;
    Event<Shared<ITimelineDirector>> ITimelineDirector::*Inside;
    const char* Events;
  } cases[] = {
      {"None", &ITimelineDirector::Completed, "Completed@8 Stopped@8 Completed@16 Stopped@17 "},
      {"None", &ITimelineDirector::Stopped, "Completed@8 Stopped@9 Completed@17 Stopped@18 "},
      {"Hold", &ITimelineDirector::Completed, "Completed@7 Stopped@7 Completed@14 Paused@14 "},
      {"Hold", &ITimelineDirector::Paused, "Completed@7 Paused@7 Stopped@7 Completed@14 Paused@14 "},
      {"Loop", &ITimelineDirector::Completed, "Completed@6 Stopped@6 Completed@12 Completed@18 "},
  };
  for (const auto& row : cases) {
    for (const char* stop : {"ForceFirstFrame", "ForceLastFrame", "LeaveAsIs", "Revert"}) {
      INFO(Rules(row.Wrap, stop));
      TimelineStage stage(Slide(0.1), Rules(row.Wrap, stop));
      Connection once;
      once = ((*stage.Player).*row.Inside).Add([&](auto& player) {
        // Without this the second play would raise the same event and start over again and again.
        once.Disconnect();
        player->PlayFromStart();
      });
      stage.Player->Play();
      // The latest restart comes at frame 9, so frame 10 shows the start and frame 11 is the first
      // at which every row is strictly inside its slide.
      Step(11);
      CHECK(stage.Player->GetState() == GraphPlaybackState::Playing);
      CHECK((stage.X() > 10 && stage.X() < 20));
      Step(9);
      CHECK(stage.Diary == row.Events);
    }
  }
}

TEST("a handler may fail, stop again, or destroy the director") {
  TimelineStage stage(Slide(0.1));
  stage.Player->Completed.Add([](auto&) { throw InvalidOperationError("broken toy"); }).Keep();
  // A Stopped raised by this call would come back here without end.
  stage.Player->Stopped.Add([](auto& player) { player->Stop(); }).Keep();
  stage.Player->Play();
  Step(12);
  ExpectError("broken toy");
  CHECK(stage.TakeDiary() == "Completed@8 Stopped@9 ");

  // Clear drops the stage's own note of Completed too, so the empty diary below speaks only for
  // the other events.
  stage.Player->Completed.Clear();
  stage.Player->Completed.Add([&](auto&) { DestroyNow(stage.Root); }).Keep();
  stage.Player->Play();
  Step(12);
  CHECK(!stage.Player->IsValid());
  stage.Player->PlayFromStart();
  CHECK(stage.Diary == "");
}

TEST("a delay holds the first frame, also through a pause; speed and Evaluate move the time") {
  TimelineStage stage(Slide(1), R"("playOnAwake": true, "playOnAwakeDelay": [0.5, 0.5])");
  Step(20);
  // The range 0.5 to 0.5 is a fixed delay of 30 frames. The paused frames must not count towards
  // it: 20 + 11 = 31 just reaches the first frame.
  stage.Player->Pause();
  Step(60);
  stage.Player->Play();
  Step(11);
  CHECK(stage.X() == 10);
  Step(30);
  CHECK(stage.X() == Near{15, 0.2});

  stage.Player->SetSpeed(2);
  Step(6);
  CHECK(stage.X() == Near{17, 0.2});
  stage.Player->SetSpeed(1);
  stage.Player->Stop();
  stage.Player->Evaluate(0.25f);
  Step(5);
  CHECK(stage.X() == Near{12.5});
  CHECK(stage.Player->GetState() == GraphPlaybackState::Paused);

  TimelineDirectorExtensions::PlayInstant(stage.Player);
  CHECK(stage.X() == 20);
  stage.Player->Stop();
  CHECK(stage.X() == 10);
}

TEST("a faster timeline completes sooner") {
  TimelineStage stage(Slide(1));
  stage.Player->SetSpeed(4);
  stage.Player->Play();
  Step(20);
  CHECK(stage.Diary.starts_with("Completed@1"));
}

TEST("each clock moves its own timelines") {
  Clock::SetTimeScale(0.5f);
  TimelineStage game(Slide(1), R"("playOnAwake": true)");
  TimelineStage unscaled(Slide(1), R"("playOnAwake": true, "updateMode": "UnscaledGameTime")");
  TimelineStage audio(Slide(1), R"("playOnAwake": true, "updateMode": "AudioClock")");
  TimelineStage manual(Slide(1), R"("playOnAwake": true, "updateMode": "Manual")");
  CHECK(manual.X() == 10);
  // The first step shows time 0, so 30 frames pass: 0.25 s of halved game time give 12.5, and 0.5
  // s unscaled give 15.
  Step(31);
  manual.Player->Evaluate(0.1f);
  CHECK(game.X() == Near{12.5});
  CHECK(unscaled.X() == Near{15});
  CHECK(audio.X() == Near{15, 0.3});
  CHECK(manual.X() == Near{11});
}

TEST("a director builds, replaces and rebinds its player, and pauses it when it is disabled") {
  TimelineStage stage(Slide(1), R"("disableBehaviour": "Pause")",
                      R"({"name": "Toy", "at": [1, 0]}, {"name": "Other"})");
  stage.Director->OnPlayerDestroyed.Add([&](auto& old) { stage.Note(old == stage.Player ? "Old" : "?"); }).Keep();
  stage.Director->OnPlayerCreated.Add([&](auto&) { stage.Note("New"); }).Keep();
  stage.Player->Play();
  Step();
  // This only records the binding; the player goes on with the old one until RefreshBindings,
  // which keeps the player and returns the toy to 1.
  stage.Director->SetTrackBinding("Slide", stage.Find("Other"));
  Step();
  CHECK(stage.Find("Other")->GetLocalPosition().x == 0);
  stage.Director->RefreshBindings();
  Step();
  CHECK(stage.Find("Other")->GetLocalPosition().x > 10);
  CHECK(stage.X() == 1);

  stage.Director->SetEnabled(false);
  // Replacing the player also undoes what the old one did to Other. stage.Player still holds the
  // old one afterwards.
  stage.Director->BuildPlayer();
  CHECK(stage.Diary == "Paused@3 Old@3 New@3 ");
  CHECK(stage.Find("Other")->GetLocalPosition().x == 0);

  const Ref<TimelineDirector> empty = stage.Root->AddComponent<TimelineDirector>();
  CHECK(!empty->IsPlayerValid());
  // GetPlayer builds the player on demand. Without a timeline an unknown bookmark passes quietly,
  // while with one it throws.
  empty->GetPlayer()->PlayBookmark("any");
  CHECK(empty->IsPlayerValid());
  CHECK_THROWS_WITH_AS(empty->SetTrackBinding("Slide", nullptr), "Cannot set binding without a timeline asset",
                       NullReferenceError);
}

TEST("muting a group silences the tracks in it") {
  TimelineStage stage(R"("tracks": [{"is": "GroupTrack", "name": "All", )" + Slide(1) + "}]");
  stage.Player->SetTrackMute("All", true);
  stage.Show(0.5);
  CHECK(stage.X() == 1);
  stage.Player->SetTrackMute("Slide", false);
  stage.Show(0.5);
  CHECK(stage.X() == 15);
}

TEST("a play from one bookmark stops exactly at the next, whatever it was doing before") {
  TimelineStage stage(Bookmarks + Slide(4));
  for (int round = 0; round < 2; ++round) {
    // Frames are counted anew for each round. A to B is 1.01 s or 60.6 frames, and frame 1 shows
    // A, so frame 62 would overshoot and is held at 2.01; x is 10 + 10 * 2.01 / 4 = 15.025.
    stage.FirstFrame = Clock::GetFrameCount();
    stage.Player->PlayBookmark("A");
    Step(90);
    CHECK(stage.TakeDiary() == (round ? "Stopped@0 Paused@62 B@62 " : "Paused@62 B@62 "));
    CHECK(stage.Player->GetTime() == 2.01);
    CHECK(stage.X() == Near{15.025});
  }

  stage.Player->Play();
  // FirstFrame is still the second round's, so 90 frames have gone: C, 0.99 s on, comes at 90 +
  // 60, and End, 1.99 s on, at 90 + 120.
  Step(150);
  CHECK(stage.TakeDiary() == "C@150 Paused@210 End@210 ");
  CHECK(stage.X() == 20);
  CHECK_THROWS_AS(stage.Player->PlayBookmark("Z"), KeyNotFoundError);
}

TEST("in a loop, a play from beyond the middle runs to the end before it completes") {
  TimelineStage stage(R"("markers": [{"is": "TimelineBookmark", "name": "Late", "at": 0.8}], )" + Slide(1),
                      Rules("Loop"));
  // The 0.2 s that are left take 12 frames. Frame 13 shows time 0, and 48 frames later Late is
  // reached again and pauses the play that began from it.
  stage.Player->PlayBookmark("Late");
  Step(70);
  CHECK(stage.Diary == "Completed@12 Paused@61 Late@61 ");
}

TEST("the engine's director plays from bookmarks, waits at a pause clip, and is left on its last frame") {
  const Ref<SceneObject> root = Build(R"({"children": [{"name": "Toy"}], "components": [
      {"is": "PlayableDirector", "timeline": {"timelineAsset": {)" +
                                      Bookmarks + R"("duration": 5, "tracks": [
        {"is": "TransformTweenTrack", "target": "#Toy", "clips": [{"for": 5, "position": {"to": [5, 0]}}]},
        {"is": "PlayableTrack", "clips": [{"is": "PauseTimelineAsset", "at": 4.5, "for": 0.2}]}]}}},
      {"is": "TimelineBookmarkComponent"}, {"is": "TimelinePlaybackComponent", "behaviourOnStop": "ForceLastFrame"}]})");
  const auto director = root->GetComponent<PlayableDirector>();
  const auto bookmarks = root->GetComponent<TimelineBookmarkComponent>();
  auto x = [&] { return root->GetTransform()->Find("Toy")->GetLocalPosition().x; };
  std::string reached;
  bookmarks->OnReachBookmark.Add([&](auto& bookmark) { reached += bookmark->GetName(); }).Keep();

  bookmarks->Play("A");
  Wait(2);
  CHECK(reached == "B");
  CHECK(x() == Near{2.01});
  CHECK_THROWS_WITH_AS(bookmarks->Play("Z"), doctest::Contains("Cannot find bookmark: Z"), ArgumentNullError);

  // No bookmark follows End, so it is the pause clip at 4.5 that halts this play; the next Play
  // goes on through the rest of the clip.
  bookmarks->Play("End");
  Wait(2);
  CHECK(reached == "B");
  CHECK(x() == Near{4.5, 0.02});
  director->Play();
  Wait(0.3);
  CHECK(x() == Near{4.8, 0.04});
  director->Stop();
  CHECK(x() == 5);
}

TEST("a pause clip stops each pass once, also at the end of a loop and when a frame lands late in it") {
  // The first clip reaches the loop's very end. The second is shorter than a frame: of the frames
  // at 0.5 and 0.5167 only the later falls into 0.501 to 0.517.
  for (const char* clip : {R"("at": 0.5, "for": 0.5)", R"("at": 0.501, "for": 0.016)"}) {
    INFO(std::string(clip));
    TimelineStage stage(
        Format(
            R"("duration": 1, "tracks": [{{"is": "PlayableTrack", "clips": [{{"is": "PauseTimelineAsset", {0}}}]}}])",
            clip),
        Rules("Loop"));
    for (int pass = 0; pass < 3; ++pass) {
      stage.Player->Play();
      Wait(1.2);
      CHECK(stage.Player->GetState() == GraphPlaybackState::Stopped);
      // Each Play goes on from the clip, so after the first pass the loop's end is met before the
      // next halt.
      CHECK(stage.TakeDiary().starts_with(pass == 0 ? "Stopped" : "Completed"));
    }
  }
}

TEST("a player that has only shown a frame has no play to stop when it is played from the start") {
  TimelineStage stage(Slide(0.1));
  // Showing a frame notes Paused but starts no play, so no Stopped@0 may follow.
  TimelineDirectorExtensions::PlayInstant(stage.Player);
  stage.Player->PlayFromStart();
  Step(10);
  CHECK(stage.Diary == "Paused@0 Completed@8 Stopped@9 ");
}

TEST("the engine's director is left as its playback component says when it is switched off") {
  // The list takes its type from the first pair, the only one that names it. Step(16) shows 15/60
  // = 0.25 s, which is 12.5 under None.
  for (const auto& [rule, expected] :
       {std::pair{"None", 12.5}, {"ForceFirstFrame", 10}, {"ForceLastFrame", 20}, {"Destroy", 1}}) {
    INFO(std::string(rule));
    const Ref<SceneObject> root =
        Build(Format(R"({{"children": [{{"name": "Toy", "at": [1, 0]}}, {{"name": "Director", "components": [
        {{"is": "PlayableDirector", "playOnAwake": true, "timeline": {{"timelineAsset": {{{0}}}}}}},
        {{"is": "TimelinePlaybackComponent", "behaviourOnDisable": "{1}"}}]}}]}})",
                     Slide(1), rule));
    const Ref<Transform> toy = root->GetTransform()->Find("Toy");
    const Ref<SceneObject> director = root->GetTransform()->Find("Director")->GetOwner();
    Step(16);
    director->SetActive(false);
    Step(5);
    CHECK(toy->GetLocalPosition().x == Near{expected});
    CHECK(static_cast<bool>(director) == (rule != std::string("Destroy")));

    // Its own end switches it off once more, and must leave nothing that plays.
    if (director) director->SetActive(true);
    DestroyNow(director);
    Step(2);
    CHECK(toy->GetLocalPosition().x == 1);
  }
}

}  // namespace Corvane::World::PlayerTests
