/*
 * Mixes animation clips into one value per field, layer by layer. Begin puts each field at its
 * original, Blend gathers changes against what the layers below left, EndLayer adds them up, and
 * Write hands the result to the objects.
 */
#include "engine/timeline/Pose.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/timeline/AnimationTrack.h"

namespace Engine {

auto Pose::Bind(const SceneObject& root, const AnimationClip& clip) -> const BoundClip& {
  // Keyed by the clip alone, so a pose must stay with one root.
  const auto [entry, isNew] = _clips.try_emplace(&clip);
  BoundClip& curves = entry->second;
  if (!isNew) return curves;

  for (const AnimationClip::Channel& channel : clip.GetChannels()) {
    // A curve whose field is missing is told of once, and the others play.
    Barrier([&] {
      const AnimatedProperty property(root, channel.Path);
      const auto known = std::ranges::find_if(_fields, [&](Field& field) { return field.Property.IsSameAs(property); });
      // Curves keep pointers to fields, which growing a deque at its end leaves valid; a vector
      // would move them.
      Field& field = known != _fields.end() ? *known : _fields.emplace_back(Field{property, property.GetOriginal()});
      curves.push_back({&channel.Values, &field, property.GetMask(channel.Path.Axis)});
    });
  }
  return curves;
}

void Pose::Begin() {
  for (Field& field : _fields) {
    field.Value = field.Property.GetOriginal();
    field.Mask = {};
  }
}

void Pose::Blend(const BoundClip& clip, float seconds, float weight, bool isAdditive) {
  for (const BoundCurve& curve : clip) {
    Field& field = *curve.Driven;
    const Vector4 value(curve.Values->Evaluate(seconds));
    // Within a layer the order doesn't matter: over a value of 2, clips at 4 and 6 with weight 0.5
    // each add 1 and 2, which gives 5.
    field.Change += (isAdditive ? value : value - field.Value) * curve.Mask * weight;
    field.Mask = glm::max(field.Mask, curve.Mask);
  }
}

void Pose::EndLayer() {
  for (Field& field : _fields) field.Value += std::exchange(field.Change, {});
}

void Pose::Write(const std::function<bool()>& isWanted) {
  for (size_t i = 0; i < _fields.size() && (!isWanted || isWanted()); ++i) {
    _fields[i].Property.Write(_fields[i].Value, _fields[i].Mask);
  }
}

}  // namespace Engine
