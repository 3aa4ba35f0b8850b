#pragma once

#include <functional>

#include "engine/math/Curve.h"
#include "engine/math/Math.h"
#include "game/media/timeline/tracks/TrackBases.h"

namespace Corvane::World {

/// A value that a timeline moves and code listens to. All who refer to the asset share it.
class TweenTrack : public Asset {
 public:
  /// 0 is the start and 1 the final value; it goes on beyond both.
  virtual void InterpolateValue(float currentTime) const = 0;

  FIELDS(Asset)
};

template <class Value>
class TweenTrackOf : public TweenTrack {
 public:
  /// There is one listener, who clears it before it goes.
  void SetUpdateDelegate(std::function<void(Value)> listener) { _updateDelegate = std::move(listener); }
  Value GetStartValue() const { return _startValue; }
  void SetStartValue(Value value) { _startValue = value; }
  Value GetFinalValue() const { return _finalValue; }
  void SetFinalValue(Value value) { _finalValue = value; }

  void InterpolateValue(float currentTime) const override {
    if (const auto listener = _updateDelegate) listener(LerpUnclamped(_startValue, _finalValue, currentTime));
  }

 protected:
  Value _finalValue{};
  Value _startValue{};

 private:
  std::function<void(Value)> _updateDelegate;
};

class FloatTweenTrack : public TweenTrackOf<float> {
  FIELDS(TweenTrack, _finalValue, _startValue)
};

class Vector2TweenTrack : public TweenTrackOf<Vector2> {
  FIELDS(TweenTrack, _finalValue, _startValue)
};

class Vector3TweenTrack : public TweenTrackOf<Vector3> {
  FIELDS(TweenTrack, _finalValue, _startValue)
};

class ColorTweenTrack : public TweenTrackOf<Color> {
  FIELDS(TweenTrack, _finalValue, _startValue)
};

class TweenValueTrackClip : public TimelineClipBase {
 public:
  float GetProgress(float time) const { return interpolationCurve.Evaluate(Clamp01(time)); }
  bool CanEase() const override { return false; }

 private:
  Curve interpolationCurve = Curve::Linear(0, 0, 1, 1);

  FIELDS(TimelineClipBase, interpolationCurve)
};

/// Moves a TweenTrack by each of its clips that has a weight. It puts nothing back.
class TweenValueTrack : public TrackOf<TweenTrack, TweenValueTrackClip> {
 public:
  Ref<Playable> CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject> owner) override;

  FIELDS(TrackAssetBase)
};

}  // namespace Corvane::World
