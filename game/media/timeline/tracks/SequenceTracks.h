/*
 * Both tracks share one clip type and differ in the kind of director they bind and in the mixer
 * they create for it.
 */
#pragma once

// Tracks that play another director's timeline, stretched over each of their clips.

#include "engine/timeline/PlayableDirector.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/media/timeline/tracks/TrackBases.h"

namespace Corvane::World {

class SequenceClip : public TimelineClipBase {
 public:
  bool GetPlayBackwards() const { return playBackwards; }
  // Progress comes from the clip's time alone; weight only decides whether a clip is shown, so
  // easing would change nothing.
  bool CanEase() const override { return false; }

 private:
  // When set, progress p is shown as 1 - p.
  bool playBackwards = false;

  FIELDS(TimelineClipBase, playBackwards)
};

class SequenceTrack : public TrackOf<PlayableDirector, SequenceClip> {
 public:
  Ref<Playable> CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject> owner) override;

  FIELDS(TrackAssetBase)
};

class TimelineDirectorSequenceTrack : public TrackOf<TimelineDirector, SequenceClip> {
 public:
  Ref<Playable> CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject> owner) override;

  FIELDS(TrackAssetBase)
};

}  // namespace Corvane::World
