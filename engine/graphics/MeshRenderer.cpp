#include "engine/graphics/MeshRenderer.h"

#include "engine/graphics/DrawList.h"
#include "engine/graphics/Mesh.h"
#include "engine/scene/Transform.h"

namespace Engine {

Bounds MeshRenderer::GetBounds() const {
  return (_mesh ? _mesh->GetBounds() : Bounds()).Transformed(GetTransform()->GetLocalToWorld());
}

void MeshRenderer::Draw(DrawList& list) {
  if (_mesh) list.Add(_mesh->GetGeometry(), BeginDrawing());
}

REGISTER(MeshRenderer)

}  // namespace Engine
