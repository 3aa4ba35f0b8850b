#pragma once

#include "engine/math/Bounds.h"
#include "engine/math/Color.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Material;
class Renderer;
class RenderTexture;
class Texture;
}  // namespace Engine

namespace Corvane::World {

class ColorPair;
class IDrawTool;

namespace TextureDrawer {

/// Something to paint on, as an egg. Its renderer shows the paint as "_MainTex", and its material cuts that by
/// "_MaskTex".
class MaskedDrawableItem : public Component {
 public:
  /// In x and y only.
  static bool IsLineInBounds(const Bounds& bounds, Vector3 p1, Vector3 p2);
  /// Narrows the part of a line, from `t0` to `t1`, to where `d * t <= q`. False when nothing is left.
  static bool Clip(float d, float q, float& t0, float& t1);
  /// From 0 to 1 within the bounds, and held there.
  static Vector2 RemapLocalToUV(Vector3 localPos, const Bounds& bounds);

  int GetTextureWidth() const { return _textureResolution; }
  int GetTextureHeight() const { return _textureResolution; }
  /// For whoever feeds it strokes.
  float GetSpacing() const { return _spacing; }

  /// Does nothing the second time.
  void Initialize();
  void ClearTexture();
  void ApplyPaint(Shared<IDrawTool> drawTool, Vector3 worldPosPrevious, Vector3 worldPosCurrent);

  /// A PNG; none before it is initialised.
  List<uint8_t> GetTextureBytes() const;
  /// The paint stays as it is when the data is no PNG of that size.
  void LoadTexture(List<uint8_t> data, int width, int height);

  void SetColor(const ColorPair& colorPair, Guid colorVariationGuid);
  void SetColorAndClearTexture(const ColorPair& colorPair, Guid colorVariationGuid);

 protected:
  void Destroyed() override;

 private:
  int _textureResolution = 512;
  float _spacing = 0.1f;
  Ref<Texture> _maskTexture;
  Color _tint;
  Ref<Material> _paintableMaterial;

  Ref<Material> _material;
  Ref<Renderer> _renderer;
  Ref<RenderTexture> _outputTexture;

  FIELDS(Component, _textureResolution, _spacing, _maskTexture, _tint, _paintableMaterial)
};

}  // namespace TextureDrawer

}  // namespace Corvane::World
