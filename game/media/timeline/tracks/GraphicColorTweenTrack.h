#pragma once

#include "engine/math/Curve.h"
#include "engine/ui/Graphic.h"
#include "game/media/timeline/tracks/TrackBases.h"

namespace Corvane::World {

/// Where an end of a tween comes from. The current value is what the clips before have left.
ENUM(TweenSource, CurrentValue, AbsoluteValue);

/// From one colour to another, and never beyond. In content "from" and "to" are short for absolute values.
class GraphicColorTweenClip : public TweenClipBase {
 public:
  /// `time` runs from 0 to 1.
  Color Evaluate(Color current, float time) const;

  void Read(const JsonValue& json, ContentReader& reader) override;

 private:
  TweenSource fromSource = TweenSource::CurrentValue;
  TweenSource toSource = TweenSource::CurrentValue;
  Color fromValue;
  Color toValue;
  Curve interpolation = Curve::Linear(0, 0, 1, 1);

  FIELDS(TweenClipBase, fromSource, toSource, fromValue, toValue, interpolation)
};

/// Colours a graphic of the UI by its clips up to the first that has a weight; where none has, by all.
class GraphicColorTweenTrack : public TrackOf<Graphic, GraphicColorTweenClip> {
 public:
  Ref<Playable> CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject> owner) override;

  FIELDS(TrackAssetBase)
};

}  // namespace Corvane::World
