#pragma once

#include "engine/graphics/PropertyBlock.h"
#include "engine/graphics/gl/GpuPass.h"

namespace Engine {

struct Drawing;

/// The properties of one drawing: its own go before its material's, and those before the global ones.
class DrawingValues {
 public:
  explicit DrawingValues(const Drawing& drawing);

  Vector4 GetVector(PropertyId id, Vector4 otherwise = {}, int index = 0) const;
  float GetFloat(PropertyId id, float otherwise = 0) const { return GetVector(id, Vector4(otherwise)).x; }
  Ref<Texture> GetTexture(PropertyId id) const;

  /// The drawing's picture goes before the material's, but not before one in the drawing's own properties.
  Ref<Texture> GetMainTexture() const;
  /// Whether the drawing's own picture lies where its geometry wants it.
  bool ShowsOwnPicture() const;
  /// Scale and offset, laid out as the "_ST" properties are.
  Vector4 GetMainUvTransform() const;
  Vector4 GetSecondUvTransform() const;
  /// The way that a repeating picture has gone by now, without the whole pictures.
  Vector2 GetScroll() const;

  /// Nothing when its texture is gone.
  std::optional<Palette> FindPalette() const;
  /// With the light.
  Vector4 GetTint() const;
  StencilUse GetStencilUse() const;

 private:
  const PropertyBlock::Property* Find(PropertyId id) const;
  int GetInt(PropertyId id) const;
  Vector4 GetLight() const;

  const Drawing& _drawing;
  const PropertyBlock* _blocks[3];
};

}  // namespace Engine
