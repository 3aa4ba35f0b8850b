#pragma once

#include "game/media/timeline/tracks/TrackBases.h"

namespace Corvane::World {

class LoopTrackClip : public TimelineClipBase {
 public:
  /// How often the timeline jumps back; negative for ever.
  int GetRepeat() const { return repeat; }
  bool CanExtrapolate() const override { return false; }
  bool CanEase() const override { return false; }

 protected:
  Ref<PlayableBehaviourBase> CreateScriptPlayable(Ref<PlayableGraph> graph) override;

 private:
  int repeat = 0;

  FIELDS(TimelineClipBase, repeat)
};

/// Sends the whole timeline back to the start of a clip, two frames before that ends.
class LoopTrack : public TrackOf<Object, LoopTrackClip> {
 public:
  Ref<Playable> CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject> owner) override;

  FIELDS(TrackAssetBase)
};

}  // namespace Corvane::World
