#pragma once

#include "engine/math/Curve.h"
#include "game/media/materials/TimelineShaderComponent.h"
#include "game/media/timeline/tracks/TrackBases.h"

namespace Corvane::World {

/// Of a texture it is the offset and perhaps the scale that move. A range is a number.
ENUM(SupportedTypes, Color, Float, Texture, Vector, Range);
/// Where a tween starts: at the original material's value, at that of this frame, or at the clip's own.
ENUM(ShaderDefaultValue, Original, Current, None);

/// Tweens one property of a material, and keeps keywords on while it lasts.
class ShaderPropertyClip : public TimelineClipBase {
 public:
  /// All kinds of value as one: a number in x, a texture's scale in x and y and its offset in z and w.
  Vector4 ReadValue(Ref<Material> material) const;
  void WriteValue(Ref<Material> material, Vector4 value) const;
  /// `time` runs from 0 to 1.
  void Tween(Ref<Material> material, Vector4 original, float time) const;
  void SetKeywordsEnabled(Ref<Material> material, bool isEnabled) const;

  bool CanEase() const override { return false; }
  void Read(const JsonValue& json, ContentReader& reader) override;

 private:
  Vector4 Choose(Color color, float number, Vector4 vector, Vector2 offset, Vector2 scale) const;

  std::string trackShaderPropertyName;
  SupportedTypes trackShaderPropertyType = SupportedTypes::Color;
  ShaderDefaultValue defaultValueType = ShaderDefaultValue::Original;
  Curve trackInterpolation = Curve::Linear(0, 0, 1, 1);
  List<std::string> keywordsToAppend;
  bool useTextureScale = false;

  Color trackColor = Color::Clear;
  float trackFloat = 0;
  Vector4 trackVector;
  Vector2 trackTextureOffset;
  Vector2 trackTextureScale;

  Color fromTrackColor = Color::Clear;
  float fromTrackFloat = 0;
  Vector4 fromTrackVector;
  Vector2 fromTrackTextureOffset;
  Vector2 fromTrackTextureScale;

  PropertyId _propertyId;

  FIELDS(TimelineClipBase, trackShaderPropertyName, trackShaderPropertyType, defaultValueType, trackInterpolation,
         keywordsToAppend, useTextureScale, trackColor, trackFloat, trackVector, trackTextureOffset, trackTextureScale,
         fromTrackColor, fromTrackFloat, fromTrackVector, fromTrackTextureOffset, fromTrackTextureScale)
};

/// Applies its clips up to the first that has a weight; where none has, the material shows its original values. A
/// material that others share is never written.
class ShaderPropertyTrack : public TrackOf<TimelineShaderComponent, ShaderPropertyClip> {
 public:
  Ref<Playable> CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject> owner) override;

  FIELDS(TrackAssetBase)
};

}  // namespace Corvane::World
