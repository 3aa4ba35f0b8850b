#pragma once

#include "engine/timeline/PlayableGraph.h"
#include "engine/timeline/TimelineClip.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// Stops its graph when the clip begins, once in each pass.
class PauseTimelineBehaviour : public Playable {
 public:
  void Reset() { isStopped = false; }

 protected:
  void Playing() override;
  void Paused() override;
  void ProcessFrame(const FrameData&, Ref<Object>) override { _playedShare = GetNormalizedTime(); }

 private:
  bool isStopped = false;
  float _playedShare = 0;  // of the clip, as last shown since it began to play
};

/// A clip for a PlayableTrack.
class PauseTimelineAsset : public PlayableAsset {
 public:
  Ref<Playable> CreatePlayable(Ref<PlayableGraph> graph, Ref<SceneObject> owner) override;

  FIELDS(PlayableAsset)
};

}  // namespace Corvane::World
