#pragma once

#include "engine/graphics/Geometry.h"
#include "engine/ui/LayoutSize.h"
#include "engine/ui/UiComponent.h"

namespace Engine {

class Canvas;
class DrawList;
class Material;
class Texture;
struct Surroundings;

/// A component beside a graphic that exchanges its material.
class IMaterialModifier {
 public:
  /// Asked before the graphic is first drawn, and again after its material was set or marked dirty. Whoever makes a
  /// material retires it.
  virtual Ref<Material> GetModifiedMaterial(Ref<Material> baseMaterial) = 0;

 protected:
  ~IMaterialModifier() = default;
};

/// Something that a canvas draws into a rectangle, and that stops fingers there.
class Graphic : public UiComponent, public IMeasurable {
 public:
  Color GetColor() const { return _color; }
  void SetColor(Color color) { _color = color; }
  /// A second colour that multiplies the first; for controls, which leave the authored one alone.
  void SetShade(Color shade) { _shade = shade; }

  /// Without one of its own, a plain one that all graphics share.
  Ref<Material> GetMaterial() const;
  void SetMaterial(Ref<Material> material) { _material = material; }
  /// After the enabled modifiers on this object, in their order.
  Ref<Material> GetMaterialForDrawing();
  void SetMaterialDirty() { _modifiedFrom = nullptr; }

  bool TakesTouches() const { return _takesTouches; }
  void SetTakesTouches(bool takesTouches) { _takesTouches = takesTouches; }
  /// The rectangle within its touch padding, which is negative to make a small thing easier to hit.
  Rect GetTouchRect() const { return Inset(GetRect(), _touchPadding); }

  LayoutSize Measure(Axis) override { return {}; }

  /// For the canvas.
  void Draw(DrawList& list, const Surroundings& within);

 protected:
  /// Fills an empty geometry, in the units of GetRect. Called for every drawing; the tint is applied afterwards.
  virtual void BuildGeometry(Geometry& geometry) = 0;
  /// Asked after BuildGeometry. Without one the geometry is plain.
  virtual Ref<Texture> GetTexture() const { return nullptr; }
  /// The part of the texture that is this graphic's picture.
  virtual Rect GetUvRect() const { return {0, 0, 1, 1}; }
  /// What multiplies the geometry's own colours.
  virtual Color GetTint() const { return _color; }

 private:
  Color _color;
  Ref<Material> _material;
  bool _takesTouches = true;
  Padding _touchPadding;

  Color _shade;
  Ref<Material> _modifiedFrom;
  Ref<Material> _modifiedMaterial;

  FIELDS(UiComponent, _color, _material, _takesTouches, _touchPadding)
};

/// Draws nothing, and only takes touches.
class EmptyGraphic : public Graphic {
 protected:
  void BuildGeometry(Geometry&) override {}

  FIELDS(Graphic)
};

}  // namespace Engine
