#pragma once

#include "engine/graphics/Texture.h"
#include "engine/math/Rect.h"

namespace Engine {

/// A picture: a rectangle of a texture, with the point that is placed and its size in the world.
class Sprite : public Asset {
 public:
  static Ref<Sprite> Create(Ref<Texture> texture, Rect rect, Vector2 pivot = {0.5f, 0.5f}, float pixelsPerUnit = 100,
                            Vector4 border = {});

  Ref<Texture> GetTexture() const { return _texture; }
  /// In pixels from the texture's bottom left.
  Rect GetRect() const { return _rect; }
  /// (0, 0) is the rectangle's bottom left, (1, 1) its top right.
  Vector2 GetPivot() const { return _pivot; }
  /// The pixels that slicing leaves unstretched: left, bottom, right, top.
  Vector4 GetBorder() const { return _border; }
  float GetPixelsPerUnit() const { return _pixelsPerUnit; }
  /// Where nothing shines through when it fills a rectangle. Empty when that is little, or unknown.
  Rect FindOpaquePlace(const Rect& place) const;
  /// Like FindOpaquePlace, when one row of its tiles fills the rectangle.
  Rect FindOpaqueBand(const Rect& place) const;
  /// Where nothing of it is seen when it fills a rectangle. Empty when that is little, or unknown.
  Rect FindEmptyPlace(const Rect& place) const { return FindPlace(_emptyPart, place); }
  /// Whether it hides what is behind that place, in its own pixels. Only what the bake has drawn tells, and only as
  /// exactly as squares of OpaqueSquare pixels are.
  bool IsOpaqueAt(Vector2 pixel) const;
  static constexpr int OpaqueSquare = 10;
  /// Round the largest shape in it, in world units from the pivot. Absent unless its import.json asks for it.
  const List<Vector2>& GetOutline() const { return _outline; }

  /// In world units.
  Vector2 GetSize() const { return _rect.GetSize() / _pixelsPerUnit; }
  /// The rectangle as parts of the texture's size; all of it when the texture is gone.
  Rect GetUvRect() const;

  Object* FindStandIn(const Test& isWanted) override;

 protected:
  bool UseStandIn() override;

 private:
  Rect FindPlace(const Rect& part, const Rect& place) const;

  Ref<Texture> _texture;
  Rect _rect;
  Vector2 _pivot{0.5f, 0.5f};
  Vector4 _border;
  float _pixelsPerUnit = 100;
  Rect _opaquePart;  // in its own pixels
  Rect _emptyPart;
  std::string _opaqueSquares;  // four of them a hexadecimal digit, row by row from the bottom left
  List<Vector2> _outline;

  FIELDS(Asset, _texture, _rect, _pivot, _border, _pixelsPerUnit, _opaquePart, _emptyPart, _opaqueSquares, _outline)
};

}  // namespace Engine
