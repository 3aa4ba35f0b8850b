#include "engine/graphics/PropertyBlock.h"

#include "engine/graphics/Sprite.h"
#include "engine/math/Math.h"

namespace Engine {

int PropertyBlock::GetInt(PropertyId id) const { return RoundToInt(GetFloat(id)); }

Color PropertyBlock::GetColor(PropertyId id) const {
  const Vector4 vector = GetVector(id);
  return {vector.x, vector.y, vector.z, vector.w};
}

Vector4 PropertyBlock::GetVector(PropertyId id) const {
  const Property* property = Find(id);
  return property && !property->Vectors.empty() ? property->Vectors[0] : Vector4();
}

void PropertyBlock::SetVectors(PropertyId id, std::span<const Vector4> vectors) {
  FindOrAdd(id).Vectors.assign(vectors.begin(), vectors.end());
}

Ref<Texture> PropertyBlock::GetTexture(PropertyId id) const {
  const Property* property = Find(id);
  return property ? property->Picture : nullptr;
}

void PropertyBlock::SetTexture(PropertyId id, Ref<Texture> texture) { FindOrAdd(id).Picture = texture; }

void PropertyBlock::SetSprite(PropertyId id, Ref<Sprite> sprite) {
  const Rect uv = sprite->GetUvRect();
  SetTexture(id, sprite->GetTexture());
  SetVector(PropertyId(id.GetName() + "_ST"), {uv.Width, uv.Height, uv.X, uv.Y});
}

const PropertyBlock::Property* PropertyBlock::Find(PropertyId id) const {
  for (const Property& property : _properties) {
    if (property.Id == id) return &property;
  }
  return nullptr;
}

PropertyBlock::Property& PropertyBlock::FindOrAdd(PropertyId id) {
  for (Property& property : _properties) {
    if (property.Id == id) return property;
  }
  return _properties.emplace_back(Property{id});
}

}  // namespace Engine
