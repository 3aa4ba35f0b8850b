#pragma once

#include <span>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/graphics/PropertyId.h"
#include "engine/math/Color.h"
#include "engine/math/Vector.h"

namespace Engine {

class Sprite;
class Texture;

/// Values for a shader, by name. A copy is another block. What was never set reads as zero or none.
class PropertyBlock {
 public:
  struct Property {
    PropertyId Id;
    std::vector<Vector4> Vectors;  // a number is the x of one, a matrix is four
    Ref<Texture> Picture;
  };

  bool Has(PropertyId id) const { return Find(id) != nullptr; }
  bool IsEmpty() const { return _properties.empty(); }
  void Clear();

  float GetFloat(PropertyId id) const { return GetVector(id).x; }
  void SetFloat(PropertyId id, float value) { SetVector(id, {value, 0, 0, 0}); }
  int GetInt(PropertyId id) const;
  void SetInt(PropertyId id, int value) { SetFloat(id, static_cast<float>(value)); }
  Color GetColor(PropertyId id) const;
  void SetColor(PropertyId id, Color color) { SetVector(id, {color.R, color.G, color.B, color.A}); }
  Vector4 GetVector(PropertyId id) const;
  void SetVector(PropertyId id, Vector4 vector) { SetVectors(id, {&vector, 1}); }
  void SetVectors(PropertyId id, std::span<const Vector4> vectors);
  void SetMatrix(PropertyId id, const Matrix4& matrix) { SetVectors(id, {&matrix[0], 4}); }
  Ref<Texture> GetTexture(PropertyId id) const;
  void SetTexture(PropertyId id, Ref<Texture> texture);
  /// Sets the sprite's texture, and under the name with "_ST" added the scale and offset that pick it from its page.
  void SetSprite(PropertyId id, Ref<Sprite> sprite);

  /// For the engine: good until the block is changed.
  const Property* Find(PropertyId id) const;
  /// For the engine: the same number for the same values.
  uint64_t GetContentNumber() const;

 private:
  Property& FindOrAdd(PropertyId id);

  std::vector<Property> _properties;
  mutable uint64_t _contentNumber = 0;  // until it is asked for
};

}  // namespace Engine
