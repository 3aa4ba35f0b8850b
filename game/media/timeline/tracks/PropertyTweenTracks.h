/*
 * Declares the clips that hold a tween's settings and the tracks that pair each clip type with the
 * component it changes. A track builds a mixer for its clip type; the mixer then calls the clip's
 * Evaluate with the value so far, a normalized time and the graph, and writes the result to the
 * component. Clips keep no playback state, so Evaluate is const and may be called for them in any
 * order of time.
 */
#pragma once

// Tracks that tween one property. In each frame they apply their clips up to the first that has a weight, each to what
// the one before has left; where none has a weight, those that have begun, or else the first.

#include "engine/graphics/Camera.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"
#include "game/media/timeline/tracks/GraphicColorTweenTrack.h"
#include "game/media/timeline/tracks/TransformTweenData.h"

namespace Corvane::World {

ENUM(TweenCurveType, Linear, Custom);

/// From one number to another, and never beyond.
class NumberTweenClip : public TweenClipBase {
 protected:
  // `from` and `to` count only where the matching source is AbsoluteValue.
  float Interpolate(float current, float from, float to, float time) const;

 private:
  // While both ends are CurrentValue, the clip passes the number on unchanged, whatever its curve
  // says.
  TweenSource _fromSource = TweenSource::CurrentValue;
  TweenSource _toSource = TweenSource::CurrentValue;
  Curve _interpolation = Curve::Linear(0, 0, 1, 1);

  FIELDS(TweenClipBase, _fromSource, _toSource, _interpolation)
};

class CameraOrthographicSizeTweenClip : public NumberTweenClip {
 public:
  // Not virtual: the mixer is a template that calls this on the concrete clip type, so every clip
  // used with it needs a function that accepts these arguments.
  float Evaluate(float current, float time, const PlayableGraph&) const {
    return Interpolate(current, _fromValue, _toValue, time);
  }

 private:
  // Ignored unless the source of this end is AbsoluteValue; the same goes for _toValue.
  float _fromValue = 0;
  float _toValue = 0;

  FIELDS(NumberTweenClip, _fromValue, _toValue)
};

class CanvasGroupAlphaTweenClip : public NumberTweenClip {
 public:
  float Evaluate(float current, float time, const PlayableGraph&) const {
    return Interpolate(current, _fromAlpha, _toAlpha, time);
  }

 private:
  float _fromAlpha = 0;
  float _toAlpha = 0;

  FIELDS(NumberTweenClip, _fromAlpha, _toAlpha)
};

/// Its curves may overshoot.
class RectTransformAnchoredPositionTweenClip : public TweenClipBase {
 public:
  Vector2 Evaluate(Vector2 current, float time, const PlayableGraph& graph) const;

  // The mixer asks for these after Evaluate, which itself always computes both axes.
  bool GetInterpolateX() const { return _interpolateX; }
  bool GetInterpolateY() const { return _interpolateY; }

 private:
  // An axis that is switched off keeps what the target holds when the clip is applied, including
  // what an earlier clip wrote in the same frame.
  bool _interpolateX = true;
  bool _interpolateY = true;
  TransformTweenSource _fromSource = TransformTweenSource::CurrentValue;
  // Read only for OtherTransform, while _fromAnchoredPosition is read only for AbsoluteValue. The
  // fields of the other end work alike.
  ExposedReference<RectTransform> _fromTransform;
  Vector2 _fromAnchoredPosition;
  TransformTweenSource _toSource = TransformTweenSource::CurrentValue;
  ExposedReference<RectTransform> _toTransform;
  Vector2 _toAnchoredPosition;
  // While this is false, _xInterpolation drives both axes and _yInterpolation has no effect.
  bool _separatedInterpolation = false;
  Curve _xInterpolation = Curve::Linear(0, 0, 1, 1);
  Curve _yInterpolation = Curve::Linear(0, 0, 1, 1);

  FIELDS(TweenClipBase, _interpolateX, _interpolateY, _fromSource, _fromTransform, _fromAnchoredPosition, _toSource,
         _toTransform, _toAnchoredPosition, _separatedInterpolation, _xInterpolation, _yInterpolation)
};

class SpriteRendererTweenColorClip : public TweenClipBase {
 public:
  bool IsTweenLinear() const { return _tweenCurveType == TweenCurveType::Linear; }
  // `current` is ignored: the colour always runs from _from to _to, so nothing carries over from
  // the clips before.
  Color Evaluate(Color current, float time, const PlayableGraph& graph) const;

 private:
  Color _from;
  Color _to;
  TweenCurveType _tweenCurveType = TweenCurveType::Linear;
  // Used only when the type isn't Linear.
  Curve _curve = Curve::Linear(0, 0, 1, 1);

  FIELDS(TweenClipBase, _from, _to, _tweenCurveType, _curve)
};

class CameraOrthographicSizeTweenTrack : public TrackOf<Camera, CameraOrthographicSizeTweenClip> {
 public:
  Ref<Playable> CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject> owner) override;

  FIELDS(TrackAssetBase)
};

class CanvasGroupAlphaTweenTrack : public TrackOf<CanvasGroup, CanvasGroupAlphaTweenClip> {
 public:
  Ref<Playable> CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject> owner) override;

  FIELDS(TrackAssetBase)
};

class RectTransformAnchoredPositionTweenTrack : public TrackOf<RectTransform, RectTransformAnchoredPositionTweenClip> {
 public:
  Ref<Playable> CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject> owner) override;

  FIELDS(TrackAssetBase)
};

class SpriteRendererColorTweenTrack : public TrackOf<SpriteRenderer, SpriteRendererTweenColorClip> {
 public:
  Ref<Playable> CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject> owner) override;

  FIELDS(TrackAssetBase)
};

}  // namespace Corvane::World
