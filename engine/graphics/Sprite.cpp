/*
 * Describes a rectangle of a texture and tells where it hides what is behind it. The questions
 * about opaque and empty places share FindPlace, which scales a part from the sprite's own pixels
 * to the rectangle it fills, while IsOpaqueAt looks into a finer table of squares. Create sets
 * neither those parts nor the table, so a sprite made by it answers with empty places and false.
 */
#include "engine/graphics/Sprite.h"

#include "engine/math/Math.h"

namespace Engine {

Ref<Sprite> Sprite::Create(Ref<Texture> texture, Rect rect, Vector2 pivot, float pixelsPerUnit, Vector4 border) {
  // Written as a negation so that a value that is not a number is refused too.
  if (!(pixelsPerUnit > 0)) throw ArgumentError("A sprite needs more than 0 pixels per unit");

  Ref<Sprite> sprite = MakeAsset<Sprite>();
  sprite->_texture = texture;
  sprite->_rect = rect;
  sprite->_pivot = pivot;
  sprite->_border = border;
  sprite->_pixelsPerUnit = pixelsPerUnit;
  return sprite;
}

Rect Sprite::GetUvRect() const {
  if (!_texture) return {0, 0, 1, 1};

  // At least 1, so that an empty texture doesn't divide by zero.
  const Vector2 size = glm::max(_texture->GetSize(), 1);
  return Rect::FromMinMax(_rect.GetMin() / size, _rect.GetMax() / size);
}

Rect Sprite::FindOpaquePlace(const Rect& place) const { return FindPlace(_opaquePart, place); }

/// Of a part in the rectangle that it fills.
Rect Sprite::FindPlace(const Rect& part, const Rect& place) const {
  if (part.IsEmpty() || part.GetSize() == _rect.GetSize()) return part.IsEmpty() ? Rect() : place;

  // For a sprite 100 pixels wide in a place from 5 to 7, a unit is 50 pixels, and the part from 10
  // to 90 lies at 5.2 to 6.8.
  const Vector2 unitsPerPixel = place.GetSize() / _rect.GetSize();
  return Rect::FromMinMax(place.GetMin() + part.GetMin() * unitsPerPixel,
                          place.GetMin() + part.GetMax() * unitsPerPixel);
}

Rect Sprite::FindOpaqueBand(const Rect& place) const {
  const Rect tile{place.X, place.Y, place.Width, GetSize().y};
  constexpr float Rounding = 1e-4f;
  const bool isOneRow = place.Height <= tile.Height + Rounding && _border == Vector4();
  // Tiles repeat sideways, so the opaque part must span the full width, or its gaps would come
  // back between them.
  return isOneRow && _opaquePart.Width == _rect.Width ? FindOpaquePlace(tile).Intersection(place) : Rect();
}

bool Sprite::IsOpaqueAt(Vector2 pixel) const {
  if (_opaqueSquares.empty() || !Rect(0, 0, _rect.Width, _rect.Height).Contains(pixel)) return false;

  const Vector2Int square(pixel / float(OpaqueSquare));
  // A width of 95 makes 10 squares a row. Pixel (37, 12) is in square (3, 1), number 13: digit 3,
  // bit 1, the lowest bit being 0.
  const size_t number = size_t(square.y) * CeilToInt(_rect.Width / OpaqueSquare) + square.x;
  if (number / 4 >= _opaqueSquares.size()) return false;
  const char digit = _opaqueSquares[number / 4];
  return (digit <= '9' ? digit - '0' : digit - 'a' + 10) >> number % 4 & 1;
}

Object* Sprite::FindStandIn(const Test& isWanted) { return _texture && isWanted(*_texture) ? _texture.Get() : nullptr; }

bool Sprite::UseStandIn() {
  _texture = Texture::GetStandIn();
  // Without a rectangle it becomes one world unit wide and high.
  if (_rect.IsEmpty()) _rect = {0, 0, _pixelsPerUnit, _pixelsPerUnit};
  return true;
}

REGISTER(Sprite)

}  // namespace Engine
