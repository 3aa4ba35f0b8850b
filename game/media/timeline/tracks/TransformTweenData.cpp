/*
 * Reads a tween from content and computes its value at a given time. Read takes the full fields
 * first and then the short forms, which ShortTweenReader translates into the same fields. In a
 * graph, TweenEnds resolves the referenced transforms and holds the values drawn for ranges, while
 * the curves and axes are still read from the shared TransformTweenData.
 */
#include "game/media/timeline/tracks/TransformTweenData.h"

#include "engine/math/Random.h"

namespace Corvane::World {
namespace {

/// Turns the short forms of a tween into its fields.
class ShortTweenReader {
 public:
  ShortTweenReader(TransformTweenData& data, ContentReader& reader, TransformTweenData::Number number)
      : _data(data), _reader(reader), _number(number) {}

  void Read(const std::string& key, const JsonValue& json) {
    TransformTweenData& d = _data;
    if (key == "from") d.fromSource = ReadEnd(json, d.fromValue, d.fromMaxValue, d.fromTransform);
    if (key == "to") d.toSource = ReadEnd(json, d.toValue, d.toMaxValue, d.toTransform);
    if (key == "axes") ReadAxes(json.AsString());
    if (key == "curve")
      d.separatedInterpolation = ReadCurves(json, d.interpolationX, d.interpolationY, d.interpolationZ);
    if (key == "offset") d.separatedOffset = ReadCurves(json, d.offsetX, d.offsetY, d.offsetZ);
  }

 private:
  // The JSON type picks the source: a string refers to another transform, an object is a range,
  // and anything else is a fixed value.
  TransformTweenSource ReadEnd(const JsonValue& json, Vector3& value, Vector3& max,
                               ExposedReference<Transform>& other) {
    if (json.IsString()) {
      ReadContent(other, json, _reader);
      return TransformTweenSource::OtherTransform;
    }
    if (!json.IsObject()) {
      ReadValue(value, json);
      return TransformTweenSource::AbsoluteValue;
    }
    if (json.Entries().size() != 2) throw ContentError("A range has \"min\" and \"max\".");
    ReadValue(value, json.At("min"));
    ReadValue(max, json.At("max"));
    return TransformTweenSource::RangeValue;
  }

  void ReadValue(Vector3& value, const JsonValue& json) {
    Engine::ReadContent(value, json, _reader);
    // For a turn about z, a lone 90 becomes (0, 0, 90). A value written per axis is kept whole.
    if (json.IsNumber() && _number == TransformTweenData::Number::TurnAboutZ) value = {0, 0, value.z};
  }

  void ReadAxes(const std::string& axes) {
    if (axes.find_first_not_of("xyz") != axes.npos) throw ContentError("Axes are x, y and z.");
    // Every axis is assigned, so "xz" also switches y off.
    _data.useX = axes.find('x') != axes.npos;
    _data.useY = axes.find('y') != axes.npos;
    _data.useZ = axes.find('z') != axes.npos;
  }

  /// Answers whether the axes have curves of their own.
  bool ReadCurves(const JsonValue& json, Curve& x, Curve& y, Curve& z) {
    if (!json.IsObject()) {
      // A single curve is stored in x alone; the false answer makes GetProgress and GetOffset use
      // x for all three axes.
      Engine::ReadContent(x, json, _reader);
      return false;
    }
    // An object may name only some axes; the others keep the curve they had.
    for (const JsonValue::Entry& entry : json.Entries()) {
      if (entry.Key != "x" && entry.Key != "y" && entry.Key != "z")
        throw ContentError("There is no such axis.", entry.Key);
      Curve& curve = entry.Key == "x" ? x : entry.Key == "y" ? y : z;
      _reader.Within(entry.Key, [&] { Engine::ReadContent(curve, entry.Value, _reader); });
    }
    return true;
  }

  TransformTweenData& _data;
  ContentReader& _reader;
  TransformTweenData::Number _number;
};

void DrawRange(TweenEnd& end, Vector3 min, Vector3 max) {
  if (end.Source != TransformTweenSource::RangeValue) return;
  // Each axis is drawn by itself, so the result can lie anywhere in the box between both corners.
  // The bounds come from the data and not from the last draw, so repeated draws don't narrow the
  // range.
  for (int axis = 0; axis < 3; ++axis) end.Value[axis] = Random::Range(min[axis], max[axis]);
}

}  // namespace

void TransformTweenData::Read(const JsonValue& clip, std::string_view key, ContentReader& reader, Number number) {
  const JsonValue* json = clip.Find(key);
  if (!json) return;

  // Set before the fields are read, so that a written "enabled" still has the last word.
  enabled = true;
  reader.Within(key, [&] {
    // Must come before the short forms, which then win over a full field that sets the same thing.
    reader.ReadFields(*this, *json, {"from", "to", "axes", "curve", "offset"});
    for (const JsonValue::Entry& entry : json->Entries()) {
      reader.Within(entry.Key, [&] { ShortTweenReader(*this, reader, number).Read(entry.Key, entry.Value); });
    }
  });
}

Vector3 TransformTweenData::GetProgress(float time) const {
  const float x = interpolationX.Evaluate(time);
  return separatedInterpolation ? Vector3(x, interpolationY.Evaluate(time), interpolationZ.Evaluate(time)) : Vector3(x);
}

Vector3 TransformTweenData::GetOffset(Vector3 progress) const {
  // The offset curves are sampled at the progress, not at the time, so easing shifts them too.
  const float x = offsetX.Evaluate(progress.x);
  return separatedOffset ? Vector3(x, offsetY.Evaluate(progress.y), offsetZ.Evaluate(progress.z)) : Vector3(x);
}

Vector3 TransformTweenData::Interpolate(Vector3 from, Vector3 to, Vector3 present, float time) const {
  const Vector3 progress = GetProgress(time);
  // From 2 to 6 with a progress of 0.25 and an offset of 1 gives 2 + 4 * 0.25 + 1 = 4. Progress
  // isn't clamped, so a curve may overshoot the ends. The mix picks per axis: this result where
  // the tween drives it, `present` elsewhere.
  return glm::mix(present, from + (to - from) * progress + GetOffset(progress), GetAxes());
}

std::vector<ExposedReferenceInfo> ListExposedEnds(int clipIndex, Shared<TimelineClip> clip,
                                                  std::initializer_list<const TransformTweenData*> tweens) {
  std::vector<ExposedReferenceInfo> ends;
  for (const TransformTweenData* tween : tweens) {
    if (!tween->enabled) continue;
    if (tween->fromSource == TransformTweenSource::OtherTransform)
      ends.push_back({clipIndex, clip, "fromTransform", *tween});
    if (tween->toSource == TransformTweenSource::OtherTransform)
      ends.push_back({clipIndex, clip, "toTransform", *tween});
  }
  return ends;
}

// Until DrawRanges is called, a range end holds its lower bound.
TweenEnds::TweenEnds(const TransformTweenData& data, Ref<PlayableGraph> graph)
    : From{data.fromSource, data.fromTransform.Resolve(graph->GetResolver()), data.fromValue},
      To{data.toSource, data.toTransform.Resolve(graph->GetResolver()), data.toValue} {}

void TweenEnds::DrawRanges(const TransformTweenData& data) {
  DrawRange(From, data.fromValue, data.fromMaxValue);
  DrawRange(To, data.toValue, data.toMaxValue);
}

REGISTER(TransformTweenData)

}  // namespace Corvane::World
