/*
 * Keeps shader values in a short list that is searched from the front, one entry for each id,
 * which can hold vectors, a texture or both. Numbers, colours and matrices all pass through
 * SetVectors and GetVector. Changes reset the content number to 0, and GetContentNumber works it
 * out again when it is next asked for.
 */
#include "engine/graphics/PropertyBlock.h"

#include <algorithm>

#include "engine/graphics/ContentHash.h"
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
  // An entry that was made for a texture alone has no vectors.
  return property && !property->Vectors.empty() ? property->Vectors[0] : Vector4();
}

void PropertyBlock::Clear() {
  _properties.clear();
  _contentNumber = 0;
}

void PropertyBlock::SetVectors(PropertyId id, std::span<const Vector4> vectors) {
  std::vector<Vector4>& present = FindOrAdd(id).Vectors;
  // Writing the same values again keeps the content number, which saves hashing the block anew. An
  // id that is new has already reset it in FindOrAdd.
  if (std::ranges::equal(present, vectors)) return;
  present.assign(vectors.begin(), vectors.end());
  _contentNumber = 0;
}

Ref<Texture> PropertyBlock::GetTexture(PropertyId id) const {
  const Property* property = Find(id);
  return property ? property->Picture : nullptr;
}

void PropertyBlock::SetTexture(PropertyId id, Ref<Texture> texture) {
  FindOrAdd(id).Picture = texture;
  _contentNumber = 0;
}

void PropertyBlock::SetSprite(PropertyId id, Ref<Sprite> sprite) {
  const Rect uv = sprite->GetUvRect();
  SetTexture(id, sprite->GetTexture());
  // The size goes into x and y as the scale, the corner into z and w as the offset.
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
  _contentNumber = 0;
  // The reference holds only until the next entry is added, which may move the whole list.
  return _properties.emplace_back(Property{id});
}

uint64_t PropertyBlock::GetContentNumber() const {
  if (_contentNumber != 0) return _contentNumber;

  ContentHash content;
  for (const Property& property : _properties) {
    content.Add(property.Id.GetNumber());
    content.Add(std::span<const Vector4>(property.Vectors));
    // Both halves of the texture's id count: slot 5 of generation 2 gives 5 + 2 * 2^32, so a later
    // texture in the same slot gives another number.
    content.Add(property.Picture.GetId().Slot | uint64_t(property.Picture.GetId().Generation) << 32);
  }
  return _contentNumber = content.Get();
}

}  // namespace Engine
