#pragma once

#include "engine/math/Curve.h"
#include "engine/scene/Transform.h"
#include "game/media/timeline/tracks/IExposedPropertiesList.h"
#include "game/media/timeline/tracks/TrackBases.h"

namespace Corvane::World {

/// Where an end of a tween comes from. The current value is what the clips before have left.
ENUM(TransformTweenSource, CurrentValue, OtherTransform, AbsoluteValue, RangeValue);

/// How one quantity of a transform or a rectangle changes in a clip. Beside its fields, content has the short forms
/// "from", "to", "axes", "curve" and "offset" (content/timelines/README.md).
struct TransformTweenData : Record {
  /// What a lone number stands for.
  enum class Number { AllAxes, TurnAboutZ };

  /// Under a key of a clip. A tween that isn't written is not enabled.
  void Read(const JsonValue& clip, std::string_view key, ContentReader& reader, Number number = Number::AllAxes);

  /// Those that it drives: none unless it is enabled.
  glm::bvec3 GetAxes() const { return enabled ? glm::bvec3(useX, useY, useZ) : glm::bvec3(false); }
  /// For each axis, how far it has come at a time from 0 to 1.
  Vector3 GetProgress(float time) const;
  Vector3 GetOffset(Vector3 progress) const;
  /// An axis that isn't used stays as it is in `present`.
  Vector3 Interpolate(Vector3 from, Vector3 to, Vector3 present, float time) const;

  bool enabled = false;
  bool useX = true;
  bool useY = true;
  bool useZ = true;
  TransformTweenSource fromSource = TransformTweenSource::CurrentValue;
  TransformTweenSource toSource = TransformTweenSource::CurrentValue;
  Vector3 fromValue;  // also the lower end of a range
  Vector3 toValue;
  Vector3 fromMaxValue;
  Vector3 toMaxValue;
  ExposedReference<Transform> fromTransform;
  ExposedReference<Transform> toTransform;
  bool separatedInterpolation = false;
  Curve interpolationX = Curve::Linear(0, 0, 1, 1);
  Curve interpolationY = interpolationX;
  Curve interpolationZ = interpolationX;
  bool separatedOffset = false;
  Curve offsetX;
  Curve offsetY;
  Curve offsetZ;
  /// A rotation between two absolute values turns the object from where it is.
  bool isAdditive = true;

  FIELDS(Record, enabled, useX, useY, useZ, fromSource, toSource, fromValue, toValue, fromMaxValue, toMaxValue,
         fromTransform, toTransform, separatedInterpolation, interpolationX, interpolationY, interpolationZ,
         separatedOffset, offsetX, offsetY, offsetZ, isAdditive)
};

/// The ends of these tweens that are other transforms.
std::vector<ExposedReferenceInfo> ListExposedEnds(int clipIndex, Shared<TimelineClip> clip,
                                                  std::initializer_list<const TransformTweenData*> tweens);

/// One end of a tween in one graph.
struct TweenEnd {
  /// `read` takes the quantity from another transform. One that is missing gives zero.
  template <class Read>
  Vector3 Get(Vector3 current, Read read) const {
    if (Source == TransformTweenSource::CurrentValue) return current;
    if (Source == TransformTweenSource::OtherTransform) return Other ? read(Other) : Vector3();
    return Value;
  }
  bool HasValue() const {
    return Source == TransformTweenSource::AbsoluteValue || Source == TransformTweenSource::RangeValue;
  }

  TransformTweenSource Source;
  Ref<Transform> Other;
  Vector3 Value;  // authored, or drawn from the range
};

/// Both ends.
struct TweenEnds {
  TweenEnds(const TransformTweenData& data, Ref<PlayableGraph> graph);

  void DrawRanges(const TransformTweenData& data);

  /// The quantity at a time from 0 to 1; `current` is as the clips before have left it.
  template <class Read>
  Vector3 Evaluate(const TransformTweenData& data, Ref<Transform> target, Vector3 current, float time,
                   Read read) const {
    return data.Interpolate(From.Get(current, read), To.Get(current, read), read(target), time);
  }

  TweenEnd From;
  TweenEnd To;
};

}  // namespace Corvane::World
