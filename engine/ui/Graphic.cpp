/*
 * Draws a graphic in fixed steps: the tint first, then the material, then the geometry, which goes
 * to the draw list with its texture and clip. The material comes from a chain of modifiers whose
 * result is kept until the base changes or SetMaterialDirty clears _modifiedFrom.
 */
#include "engine/ui/Graphic.h"

#include "engine/graphics/DrawList.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Texture.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasContents.h"

namespace Engine {
namespace {

Ref<Material> plainGraphicMaterial;

}  // namespace

Ref<Material> Graphic::GetMaterial() const {
  if (_material) return _material;
  if (!plainGraphicMaterial) plainGraphicMaterial = Material::Create();
  return plainGraphicMaterial;
}

Ref<Material> Graphic::GetMaterialForDrawing() {
  const Ref<Material> base = GetMaterial();
  // Turning a modifier on or off doesn't change the base, so it takes effect here after
  // SetMaterialDirty.
  if (_modifiedFrom == base && _modifiedMaterial) return _modifiedMaterial;

  _modifiedFrom = _modifiedMaterial = base;
  for (const Ref<IMaterialModifier>& modifier : GetComponents<IMaterialModifier>()) {
    if (!modifier || !modifier.As<Component>()->IsEnabled()) continue;
    // Each modifier gets what the one before it made. One that returns none leaves the material as
    // it is.
    if (Ref<Material> modified = modifier->GetModifiedMaterial(_modifiedMaterial)) _modifiedMaterial = modified;
  }
  return _modifiedMaterial;
}

void Graphic::Draw(DrawList& list, const Surroundings& within) {
  const Color tint = GetTint() * _shade * Color::White.WithAlpha(within.Alpha);
  // Leaves before the modifiers are asked and the geometry is built, as nothing would be seen.
  if (tint.A <= 0) return;
  const Ref<Material> material = GetMaterialForDrawing();

  // One buffer serves all graphics, so BuildGeometry must not lead to another graphic's Draw.
  static Geometry geometry;
  geometry.Clear();
  BuildGeometry(geometry);
  if (geometry.Indices.empty()) return;
  list.Add(geometry, {.ToWorld = GetTransform()->GetLocalToWorld(),
                      .Tint = tint,
                      .Picture = GetTexture(),
                      .PictureUv = GetUvRect(),
                      .Look = material,
                      .Clip = within.Clip});
}

REGISTER(Graphic, &Graphic::SetColor, &Graphic::SetTakesTouches)
REGISTER(EmptyGraphic)

}  // namespace Engine
