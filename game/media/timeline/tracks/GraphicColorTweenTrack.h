#pragma once

#include "engine/math/Curve.h"
#include "engine/ui/Graphic.h"
#include "game/media/timeline/tracks/TrackBases.h"

namespace Corvane::World {

/// From one colour to another, and never beyond. An end that isn't given is what the clips before have left.
class GraphicColorTweenClip : public TweenClipBase {
 public:
  /// `time` runs from 0 to 1.
  Color Evaluate(Color current, float time) const;

 private:
  std::optional<Color> _from;
  std::optional<Color> _to;
  Curve interpolation = Curve::Linear(0, 0, 1, 1);

  FIELDS(TweenClipBase, _from, _to, interpolation)
};

/// Colours a graphic of the UI by its clips up to the first that has a weight; where none has, by all.
class GraphicColorTweenTrack : public TrackOf<Graphic, GraphicColorTweenClip> {
 public:
  Ref<Playable> CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject> owner) override;

  FIELDS(TrackAssetBase)
};

}  // namespace Corvane::World
