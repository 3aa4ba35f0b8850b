#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/ImageFill.h"

namespace Engine {

class Sprite;

/// `Automatic` slices a sprite that has borders and stretches any other.
ENUM(ImageMode, Automatic, Simple, Sliced, Tiled);

/// Shows a sprite, or without one a plain rectangle. In every mode it can be filled only in part. One that begins
/// without any size takes its sprite's.
class Image : public Graphic {
 public:
  Ref<Sprite> GetSprite() const { return _sprite; }
  void SetSprite(Ref<Sprite> sprite) { _sprite = sprite; }
  /// Shown in place of the sprite; for controls, which leave the authored one alone.
  void SetOverrideSprite(Ref<Sprite> sprite) { _overrideSprite = sprite; }

  ImageMode GetMode() const { return _mode; }
  void SetMode(ImageMode mode) { _mode = mode; }
  /// Of a sprite that is stretched as a whole: it is fitted into the rectangle instead, on the side of the pivot.
  void SetKeepsAspect(bool keepsAspect) { _keepsAspect = keepsAspect; }

  void SetPointSize(float pointSize) { _pointSize = pointSize; }

  void SetFillMethod(FillMethod method) { _fillMethod = method; }
  /// From 0 to 1.
  void SetFillAmount(float amount);

  /// One unit a picture point; zero without a sprite.
  Vector2 GetNativeSize() const;
  /// Gives the rectangle that size, if there is a sprite.
  void SetNativeSize();

  LayoutSize Measure(Axis axis) override;

 protected:
  void Created() override;
  void BuildGeometry(Geometry& geometry) override;
  Ref<Texture> GetTexture() const override;
  Rect GetUvRect() const override;

 private:
  Ref<Sprite> GetShownSprite() const { return _overrideSprite ? _overrideSprite : _sprite; }
  ImageMode GetModeFor(const Sprite& sprite) const;
  float GetUnitsPerPixel(const Sprite& sprite) const;
  Rect GetPlaceFor(const Sprite& sprite) const;

  Ref<Sprite> _sprite;
  ImageMode _mode = ImageMode::Automatic;
  bool _keepsAspect = false;
  float _pointSize = 1;  // units for a picture point, in borders, tiles and the native size
  FillMethod _fillMethod = FillMethod::FromLeft;
  float _fillAmount = 1;

  Ref<Sprite> _overrideSprite;

  FIELDS(Graphic, _sprite, _mode, _keepsAspect, _pointSize, _fillMethod, _fillAmount)
};

}  // namespace Engine
