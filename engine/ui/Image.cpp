/*
 * Builds the geometry of a sprite, or of a plain rectangle, by the image's mode, and then cuts it
 * down to the filled part. Drawing uses the override sprite where there is one, while measuring
 * and the native size keep to the authored sprite, so a control that swaps pictures doesn't move
 * the layout.
 */
#include "engine/ui/Image.h"

#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteGeometry.h"
#include "engine/math/Math.h"

namespace Engine {
namespace {

constexpr float PicturePointsPerWorldUnit = 100;

}  // namespace

void Image::SetFillAmount(float amount) { _fillAmount = Clamp01(amount); }

Vector2 Image::GetNativeSize() const {
  return _sprite ? _sprite->GetRect().GetSize() * GetUnitsPerPixel(*_sprite) : Vector2();
}

void Image::SetNativeSize() {
  if (!_sprite) return;
  RectTransform& rect = *GetRectTransform();
  // The size delta is the size itself just when both anchors are the same, so they are brought
  // together first.
  rect.SetAnchorMax(rect.GetAnchorMin());
  rect.SetSizeDelta(GetNativeSize());
}

LayoutSize Image::Measure(Axis axis) {
  if (!_sprite) return {};
  if (GetModeFor(*_sprite) == ImageMode::Simple) return {.Preferred = Along(GetNativeSize(), axis)};
  // Sliced and tiled pictures can take any size, so they ask for no more than their borders.
  return {.Preferred = PaddingAlong(_sprite->GetBorder(), axis) * GetUnitsPerPixel(*_sprite)};
}

void Image::Created() {
  const RectTransform& rect = *GetRectTransform();
  // Stretched anchors with a zero delta are a size too, that of the parent's span, so they are
  // left alone.
  if (rect.GetSizeDelta() == Vector2() && rect.GetAnchorMin() == rect.GetAnchorMax()) SetNativeSize();
}

void Image::BuildGeometry(Geometry& geometry) {
  const Ref<Sprite> sprite = GetShownSprite();
  // A reference that is set but leads to no sprite counts as gone and draws nothing, unlike one
  // that was never set, which gives the plain rectangle.
  const bool isPictureGone = sprite ? !sprite->GetTexture() : sprite.IsSet();
  if (isPictureGone || GetRect().IsEmpty()) return;

  const Rect place = sprite ? GetPlaceFor(*sprite) : GetRect();
  if (!sprite) {
    geometry.AddQuad(place, GetUvRect());
  } else if (GetModeFor(*sprite) == ImageMode::Sliced) {
    AddSliced(geometry, *sprite, place, GetUnitsPerPixel(*sprite));
  } else if (GetModeFor(*sprite) == ImageMode::Tiled) {
    AddTiled(geometry, *sprite, place, GetUnitsPerPixel(*sprite));
  } else {
    AddStretched(geometry, *sprite, place);
  }
  // Cuts by the place and not by the whole rectangle, so half of a fitted picture is half of what
  // is seen.
  KeepFilledPart(geometry, place, _fillMethod, _fillAmount);
}

Ref<Texture> Image::GetTexture() const { return GetShownSprite() ? GetShownSprite()->GetTexture() : nullptr; }

Rect Image::GetUvRect() const { return GetShownSprite() ? GetShownSprite()->GetUvRect() : Graphic::GetUvRect(); }

ImageMode Image::GetModeFor(const Sprite& sprite) const {
  if (_mode != ImageMode::Automatic) return _mode;
  return sprite.GetBorder() == Vector4() ? ImageMode::Simple : ImageMode::Sliced;
}

float Image::GetUnitsPerPixel(const Sprite& sprite) const {
  // With a point size of 1, a sprite of 100 pixels per unit gives 1, and one of 200 gives 0.5.
  return _pointSize * PicturePointsPerWorldUnit / sprite.GetPixelsPerUnit();
}

Rect Image::GetPlaceFor(const Sprite& sprite) const {
  if (!_keepsAspect || GetModeFor(sprite) != ImageMode::Simple || sprite.GetRect().IsEmpty()) return GetRect();

  const Vector2 size = FitInside(GetRect().GetSize(), sprite.GetRect().Width / sprite.GetRect().Height);
  // The pivot is the origin of the rectangle's coordinates. A square sprite in 200 by 100 becomes
  // 100 by 100; a pivot at x 0 puts it from 0 to 100, one at 0.5 from -50 to 50.
  const Vector2 corner = -size * GetRectTransform()->GetPivot();
  return Rect::FromMinMax(corner, corner + size);
}

REGISTER(Image, &Image::SetSprite, &Image::SetFillAmount, &Image::SetNativeSize)

}  // namespace Engine
