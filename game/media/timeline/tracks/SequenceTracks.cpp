/*
 * Drives a nested timeline from the clips of an outer one. The shared base binds a director, turns
 * each weighted clip's normalized time into progress and passes it to Show, which sets the inner
 * time to that share of the inner duration and evaluates it. One subclass does so for a
 * PlayableDirector, whose update mode it borrows and gives back; the other goes through a
 * TimelineDirector's player.
 */
#include "game/media/timeline/tracks/SequenceTracks.h"

namespace Corvane::World {
namespace {

class NestedSequenceMixer : public MixerBehaviourBase {
 protected:
  /// Takes the first director with a timeline that it is offered. False while there is none.
  virtual bool Bind(Ref<Object> bound) = 0;
  /// `progress` runs from 0 to 1.
  virtual void Show(float progress, float deltaTime) = 0;

 private:
  void ProcessFrame(const FrameData& frame, Ref<Object> bound) override {
    // Bind comes before the loop because Show uses the director without checking it.
    if (!frame.IsPlaying || !Bind(bound)) return;

    for (int i = 0; i < GetInputCount(); ++i) {
      if (GetInputWeight(i) <= 0) continue;
      const auto& input = GetBehaviour<PlayableBehaviourBase>(i);
      const float progress = input.GetNormalizedTime();
      // A quarter of the way into a clip, an inner timeline of 10 seconds stands at 2.5, or at 7.5
      // when played backwards.
      Show(input.ClipReference.As<SequenceClip>()->GetPlayBackwards() ? 1 - progress : progress, frame.DeltaTime);
    }
  }
};

class SequenceMixerBehaviour : public NestedSequenceMixer {
 public:
  void RevertChanges() override {
    if (!_director) return;
    _director->SetTimeUpdateMode(_defaultUpdateMethod);
    _director->Stop();
  }

 private:
  bool Bind(Ref<Object> bound) override {
    const Ref<PlayableDirector> director = bound.As<PlayableDirector>();
    if (!director || !director->GetTimeline()) return false;
    // The mode is saved only at the first binding. Show changes it to Manual, so saving it again
    // later would lose the director's own mode.
    if (!_director) {
      _director = director;
      _defaultUpdateMethod = director->GetTimeUpdateMode();
    }
    return true;
  }

  void Show(float progress, float deltaTime) override {
    // The outer clip sets the time, so the director mustn't advance by its own clock as well.
    _director->SetTimeUpdateMode(TimeUpdateMode::Manual);
    if (!_director->IsPlaying()) _director->Play();
    _director->SetTime(_director->GetDuration() * progress);
    _director->GetGraph()->Evaluate(deltaTime);
  }

  void Paused() override {
    if (_director) _director->Pause();
  }

  Ref<PlayableDirector> _director;
  TimeUpdateMode _defaultUpdateMethod = TimeUpdateMode::GameTime;
};

class GraphSequenceMixerBehaviour : public NestedSequenceMixer {
 public:
  void RevertChanges() override {
    // The player may be gone by the time of a revert, so it is checked before it is stopped.
    if (_timelineDirector && _timelineDirector->IsPlayerValid()) _timelineDirector->Stop();
  }

 private:
  bool Bind(Ref<Object> bound) override {
    const Ref<TimelineDirector> director = bound.As<TimelineDirector>();
    if (!director || !director->GetTimelineBinder()->GetTimelineAsset()) return false;
    if (!_timelineDirector) _timelineDirector = director;
    return true;
  }

  void Show(float progress, float deltaTime) override {
    const Shared<ITimelineDirector> player = _timelineDirector->GetPlayer();
    player->SetTime(player->GetDuration() * progress);
    player->Evaluate(deltaTime);
  }

  Ref<TimelineDirector> _timelineDirector;
};

}  // namespace

Ref<Playable> SequenceTrack::CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject>) {
  return AddMixer<SequenceMixerBehaviour>(graph);
}

Ref<Playable> TimelineDirectorSequenceTrack::CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject>) {
  // Marked as nested while the graph is being built, before any frame evaluates the player.
  if (const auto director = FindBinding(graph).As<TimelineDirector>()) director->GetPlayer()->SetIsNestedSequence(true);
  return AddMixer<GraphSequenceMixerBehaviour>(graph);
}

REGISTER(SequenceClip)
REGISTER(SequenceTrack)
REGISTER(TimelineDirectorSequenceTrack)

}  // namespace Corvane::World
