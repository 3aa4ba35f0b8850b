#pragma once

#include "engine/ui/RectTransform.h"
#include "game/media/timeline/tracks/ChainedTweenMixer.h"
#include "game/media/timeline/tracks/TransformTweenData.h"

namespace Corvane::World {

/// Tweens of x and y; in content "position" and "size". The z of a position is only put back.
class RectTransformTweenClip : public TweenClipBase {
 public:
  TransformTweenData anchoredPositionData;
  TransformTweenData sizeData;

  void Read(const JsonValue& json, ContentReader& reader) override;

 protected:
  Ref<PlayableBehaviourBase> CreateScriptPlayable(Ref<PlayableGraph> graph) override;

  FIELDS(TweenClipBase)
};

/// Moves and sizes a rectangle of the UI; each clip starts from what those before it have left.
class RectTransformTweenTrack : public TrackOf<RectTransform, RectTransformTweenClip> {
 public:
  Ref<Playable> CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject> owner) override;

 private:
  TweenOriginalStateMode originalStateMode = TweenOriginalStateMode::OnBuildTimeline;

  FIELDS(TrackAssetBase, originalStateMode)
};

}  // namespace Corvane::World
