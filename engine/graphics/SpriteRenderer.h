#pragma once

#include "engine/graphics/Renderer.h"

namespace Engine {

class Sprite;

/// A plain sprite has its own size. The other modes fill the renderer's size, as SpriteGeometry.h tells.
ENUM(SpriteDrawMode, Plain, Sliced, Tiled, Stretched);

/// Draws a sprite with its pivot on the object's place.
class SpriteRenderer : public Renderer {
 public:
  Ref<Sprite> GetSprite() const { return _sprite; }
  void SetSprite(Ref<Sprite> sprite);
  Color GetColor() const { return _color; }
  void SetColor(Color color) { _color = color; }
  /// Mirrored about the pivot.
  void SetFlipX(bool flipX) { _flipX = flipX; }
  SpriteDrawMode GetDrawMode() const { return _drawMode; }
  void SetDrawMode(SpriteDrawMode drawMode) { _drawMode = drawMode; }
  /// In local units; a plain sprite doesn't heed it.
  Vector2 GetSize() const { return _size; }
  void SetSize(Vector2 size) { _size = size; }

  Bounds GetBounds() const override;
  /// Whether its picture hides what is behind that place of the world, as far as the sprite can tell. One that is
  /// sliced or tiled can't.
  bool IsOpaqueAt(Vector2 place) const;
  void Draw(DrawList& list) override;

 private:
  /// Before it is flipped.
  Rect GetPlace() const;
  Matrix4 Flipped(Matrix4 toWorld) const;

  Ref<Sprite> _sprite;
  Color _color;
  bool _flipX = false;
  bool _flipY = false;
  SpriteDrawMode _drawMode = SpriteDrawMode::Plain;
  Vector2 _size{1, 1};

  FIELDS(Renderer, _sprite, _color, _flipX, _flipY, _drawMode, _size)
};

}  // namespace Engine
