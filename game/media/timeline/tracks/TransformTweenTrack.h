#pragma once

#include "game/media/timeline/tracks/ChainedTweenMixer.h"
#include "game/media/timeline/tracks/Space.h"
#include "game/media/timeline/tracks/TransformTweenData.h"

namespace Corvane::World {

/// What tweens can change about a transform. The scale is always the local one.
struct TransformState {
  TransformState() = default;
  /// Of no transform: all zero, and not turned.
  TransformState(Ref<Transform> of, Space space);

  std::string ToString() const;

  Vector3 Position;
  Quaternion Rotation;
  Vector3 Scale;
};

/// Up to three tweens at once. A rotation is in Euler angles, and heeds the axes only when it is put back.
class TransformTweenClip : public TweenClipBase, public IExposedPropertiesList {
 public:
  TransformTweenData position;
  TransformTweenData rotation;
  TransformTweenData scale;

  std::vector<ExposedReferenceInfo> GetExposedProperties(int clipIndex) const override;
  void Read(const JsonValue& json, ContentReader& reader) override;

 protected:
  Ref<PlayableBehaviourBase> CreateScriptPlayable(Ref<PlayableGraph> graph) override;

  FIELDS(TweenClipBase)
};

/// Moves, turns and scales a transform; each clip starts from what those before it have left.
class TransformTweenTrack : public TrackOf<Transform, TransformTweenClip> {
 public:
  Ref<Playable> CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject> owner) override;

 private:
  bool useLocalSpace = true;  // of position and rotation; a scale is always local
  TweenOriginalStateMode originalStateMode = TweenOriginalStateMode::OnBuildTimeline;

  FIELDS(TrackAssetBase, useLocalSpace, originalStateMode)
};

}  // namespace Corvane::World
