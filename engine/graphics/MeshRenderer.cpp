/*
 * Adds a mesh to the draw list with the renderer's properties and its motion's place, and draws
 * nothing without a mesh.
 */
#include "engine/graphics/MeshRenderer.h"

#include "engine/graphics/DrawList.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Mesh.h"
#include "engine/scene/Transform.h"

namespace Engine {

Bounds MeshRenderer::GetBounds() const {
  return (_mesh ? _mesh->GetBounds() : Bounds()).Transformed(GetOwner()->PeekTransform().GetLocalToWorld());
}

void MeshRenderer::Draw(DrawList& list) {
  if (!_mesh) return;

  Drawing drawing = BeginDrawing();
  // The renderer's own picture goes before the material's. It is looked up here because the
  // motion's place depends on it.
  Ref<Texture> picture = drawing.Properties->GetTexture(BaseProperties::MainTexture);
  if (!picture && drawing.Look) picture = drawing.Look->GetTexture(BaseProperties::MainTexture);
  drawing.ToWorld = _motion.FindPlace(_mesh->GetBounds(), picture.Get(), drawing.ToWorld);
  list.Add(_mesh->GetGeometry(), drawing);
}

REGISTER(MeshRenderer)

}  // namespace Engine
