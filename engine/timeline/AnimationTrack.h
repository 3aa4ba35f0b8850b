#pragma once

#include "engine/math/Curve.h"
#include "engine/timeline/AnimatedProperty.h"
#include "engine/timeline/TrackAsset.h"

namespace Engine {

/// Curves over seconds for fields at or below an object: `"curves": { "Lid:turn": [[0, 0], [0.5, 80]] }`.
class AnimationClip : public PlayableAsset {
 public:
  struct Channel {
    std::string Name;
    PropertyPath Path;
    Curve Values;
  };

  const std::vector<Channel>& GetChannels() const { return _channels; }
  /// Whose curves play in that graph: its own, unless it only stands for a clip. May be none.
  virtual Ref<const AnimationClip> Resolve(const PlayableGraph&) const { return this; }

  Ref<Playable> CreatePlayable(Ref<PlayableGraph> graph, Ref<SceneObject> owner) override;
  /// Up to its last key.
  double GetNaturalDuration() const override;
  ClipExtrapolation GetUsualAfter() const override { return ClipExtrapolation::Hold; }

  void Read(const JsonValue& json, ContentReader& reader) override;

 private:
  std::vector<Channel> _channels;

  FIELDS(PlayableAsset)
};

/// Plays animation clips on the bound object. Clips blend by their weights, over what held clips before them have
/// left, and each layer over those before it. A number that no clip drives any more goes back to what it was.
class AnimationTrack : public TrackAsset {
 public:
  Ref<Object> ReadBinding(const JsonValue& json, ContentReader& reader) const override;
  Ref<Playable> CreateLayerMixer(Ref<PlayableGraph> graph, Ref<SceneObject> owner) override;

  /// This track and its layers that aren't muted.
  std::vector<const TrackAsset*> GetLayers() const;

 protected:
  ClipKind GetClipKind() const override { return ClipKind::Of<AnimationClip>(); }

  FIELDS(TrackAsset)
};

}  // namespace Engine
