/*
 * Sets up a director and its children from JSON and writes the events of its player into a diary,
 * each with its frame. The constructor connects the notes once the scene exists, so events raised
 * while it is built go unnoted. Tests then move the player or the clock and read x and the diary.
 */
#pragma once

#include <string>

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "game/media/timeline/TimelineBookmark.h"
#include "game/media/timeline/TimelineDirector.h"
#include "tests/support/Ears.h"
#include "tests/support/Templates.h"
#include "tests/support/Test.h"

namespace Corvane::World {

/// A director with a timeline written in place, and a diary of its player's events by frame: "Completed@8 ".
struct TimelineStage {
  /// `timeline` and `settings` are the insides of JSON objects, `children` of a list.
  explicit TimelineStage(const std::string& timeline, const std::string& settings = "",
                         const std::string& children = R"({"name": "Toy", "at": [1, 0]})")
      : Source(Testing::MakeTemplate(
            R"({"name": "Root", "children": [)" + children +
            R"(], "components": [{"is": "TimelineDirector", "timelineBinder": {"timelineAsset": {)" + timeline + "}}," +
            settings + "}]}")),
        Root(Instantiate(Source)),
        Director(Root->GetComponent<TimelineDirector>()),
        Player(Director->GetPlayer()),
        Toy(Find("Toy")) {
    // The handlers hold `this`, so a stage must stay where it was built.
    Player->Completed.Add([this](auto&) { Note("Completed"); }).Keep();
    Player->Stopped.Add([this](auto&) { Note("Stopped"); }).Keep();
    Player->Paused.Add([this](auto&) { Note("Paused"); }).Keep();
    Player->BookmarkReached.Add([this](auto& bookmark) { Note(bookmark->GetName()); }).Keep();
  }
  // The body runs before the members go, so a note raised by the destruction still finds its
  // Diary.
  ~TimelineStage() { DestroyNow(Root); }

  Ref<Transform> Find(std::string_view path) const { return Root->GetTransform()->Find(path); }
  float X() const { return Toy->GetLocalPosition().x; }
  void Note(const std::string& what) { Diary += Format("{0}@{1} ", what, Clock::GetFrameCount() - FirstFrame); }
  std::string TakeDiary() { return std::exchange(Diary, ""); }

  void Show(double time) const {
    // Evaluate moves by nothing here and only shows the time just set.
    Player->SetTime(time);
    Player->Evaluate(0);
  }

  Ref<Template> Source;  // owns the timeline
  // Members are initialized in this order: Find needs Root, and Player needs Director.
  Ref<SceneObject> Root;
  Ref<TimelineDirector> Director;
  Shared<ITimelineDirector> Player;
  Ref<Transform> Toy;
  int FirstFrame = Clock::GetFrameCount();
  std::string Diary;
};

}  // namespace Corvane::World
