#pragma once

#include "engine/ui/RectTransform.h"
#include "game/media/timeline/tracks/ChainedTweenMixer.h"
#include "game/media/timeline/tracks/TransformTweenData.h"

namespace Corvane::World {

/// What tweens can change about a rectangle.
struct RectTransformState {
  RectTransformState() = default;
  /// All zero for a plain transform, and for none.
  explicit RectTransformState(Ref<Transform> transform);

  std::string ToString() const;

  Vector3 AnchoredPosition;
  Vector2 Size;
};

/// Tweens of x and y; in content "position" and "size". The z of a position is only put back.
class RectTransformTweenClip : public TweenClipBase, public IExposedPropertiesList {
 public:
  TransformTweenData anchoredPositionData;
  TransformTweenData sizeData;

  std::vector<ExposedReferenceInfo> GetExposedProperties(int clipIndex) const override;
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
