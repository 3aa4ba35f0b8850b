#include "engine/graphics/SpriteRenderer.h"

#include "engine/graphics/DrawList.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteGeometry.h"
#include "engine/scene/Transform.h"

namespace Engine {

void SpriteRenderer::SetSprite(Ref<Sprite> sprite) { _sprite = sprite; }

Bounds SpriteRenderer::GetBounds() const {
  const Rect place = _sprite ? GetPlace() : Rect();
  const Vector2 center = place.GetCenter() * Vector2(_flipX ? -1 : 1, _flipY ? -1 : 1);
  return Bounds({center, 0}, {place.GetSize(), 0}).Transformed(GetOwner()->PeekTransform().GetLocalToWorld());
}

bool SpriteRenderer::IsOpaqueAt(Vector2 place) const {
  constexpr float hardlyTransparent = 0.9f;
  const bool isWhole = _drawMode == SpriteDrawMode::Plain || _drawMode == SpriteDrawMode::Stretched;
  if (!_sprite || !isWhole || _color.A < hardlyTransparent) return false;

  const Rect filled = GetPlace();
  const Vector2 local = Vector2(GetTransform()->InverseTransformPoint(Vector3(place, 0)));
  const Vector2 part = (local * Vector2(_flipX ? -1 : 1, _flipY ? -1 : 1) - filled.GetMin()) / filled.GetSize();
  return _sprite->IsOpaqueAt(part * _sprite->GetRect().GetSize());
}

void SpriteRenderer::Draw(DrawList& list) {
  if (!_sprite || !_sprite->GetTexture()) return;

  static Geometry geometry;
  geometry.Clear();
  const Rect place = GetPlace();
  const float unitsPerPixel = 1 / _sprite->GetPixelsPerUnit();
  switch (_drawMode) {
    case SpriteDrawMode::Sliced:
      AddSliced(geometry, *_sprite, place, unitsPerPixel);
      break;
    case SpriteDrawMode::Tiled:
      AddTiled(geometry, *_sprite, place, unitsPerPixel);
      break;
    default:
      AddStretched(geometry, *_sprite, place);
  }

  Drawing drawing = BeginDrawing();
  drawing.Tint = _color;
  drawing.Picture = _sprite->GetTexture();
  drawing.ToWorld = _motion.FindPlace({{place.GetCenter(), 0}, {place.GetSize(), 0}}, drawing.Picture.Get(),
                                      Flipped(drawing.ToWorld));
  drawing.PictureUv = _sprite->GetUvRect();
  if (_drawMode == SpriteDrawMode::Plain || _drawMode == SpriteDrawMode::Stretched) {
    drawing.OpaquePart = _sprite->FindOpaquePlace(place);
    drawing.EmptyPart = _sprite->FindEmptyPlace(place);
  } else if (_drawMode == SpriteDrawMode::Tiled) {
    drawing.OpaquePart = _sprite->FindOpaqueBand(place);
  }
  list.Add(geometry, drawing);
}

Rect SpriteRenderer::GetPlace() const {
  const Vector2 size = _drawMode == SpriteDrawMode::Plain ? _sprite->GetSize() : glm::max(_size, 0.0f);
  const Vector2 corner = -size * _sprite->GetPivot();
  return {corner.x, corner.y, size.x, size.y};
}

Matrix4 SpriteRenderer::Flipped(Matrix4 toWorld) const {
  if (_flipX) toWorld[0] = -toWorld[0];
  if (_flipY) toWorld[1] = -toWorld[1];
  return toWorld;
}

REGISTER(SpriteRenderer, &SpriteRenderer::SetSprite, &SpriteRenderer::SetColor, &SpriteRenderer::SetFlipX,
         &SpriteRenderer::SetSize)

}  // namespace Engine
