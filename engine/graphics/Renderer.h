#pragma once

#include <optional>

#include "engine/graphics/Drawable.h"
#include "engine/graphics/Geometry.h"
#include "engine/graphics/PropertyBlock.h"
#include "engine/graphics/SlowMotion.h"

namespace Engine {

class Material;
struct Drawing;

/// Draws triangles with a material.
class Renderer : public Drawable {
 public:
  ~Renderer() override;

  /// The material that others use too; may be none. Setting it gives up the renderer's own.
  Ref<Material> GetSharedMaterial() const { return _material; }
  void SetSharedMaterial(Ref<Material> material);
  /// The renderer's own material: a copy of the shared one, made by the first call. It ends with the renderer.
  Ref<Material> GetMaterial();
  /// Takes this one as its own, and leaves the one that it had to the caller. Either may be none.
  Ref<Material> ExchangeOwnMaterial(Ref<Material> material) { return std::exchange(_ownMaterial, material); }
  bool HasOwnMaterial() const { return static_cast<bool>(_ownMaterial); }
  /// With each of these it is drawn once more, over itself.
  void AppendMaterial(Ref<Material> material) { _appendedMaterials.push_back(material); }
  /// The last entry that is this material.
  void RemoveAppendedMaterial(Ref<Material> material);
  const std::vector<Ref<Material>>& GetAppendedMaterials() const { return _appendedMaterials; }

  /// Values that go before the material's. Several systems write here: read the block, change it, write it back.
  PropertyBlock GetPropertyBlock() const { return _properties; }
  void SetPropertyBlock(PropertyBlock properties) { _properties = std::move(properties); }

  const std::optional<ClipRect>& GetClip() const { return _clip; }
  void SetClip(const std::optional<ClipRect>& clip) { _clip = clip; }

  /// In the world; without a size when there is nothing to draw.
  virtual Bounds GetBounds() const = 0;
  /// Whether it is switched on and in the view of a camera.
  bool IsVisible() const;

  int GetRenderQueue() const override;
  std::optional<Bounds> FindBounds() const override { return GetBounds(); }

 protected:
  void Copied(const Component& original) override;

  /// With the transform, material, properties and clip filled in.
  Drawing BeginDrawing() const;

  mutable SlowMotion _motion;

 private:
  Ref<Material> GetDrawnMaterial() const { return _ownMaterial ? _ownMaterial : _material; }
  void GiveUpOwnMaterial();

  Ref<Material> _material;

  Ref<Material> _ownMaterial;
  std::vector<Ref<Material>> _appendedMaterials;
  PropertyBlock _properties;
  std::optional<ClipRect> _clip;

  FIELDS(Drawable, _material)
};

}  // namespace Engine
