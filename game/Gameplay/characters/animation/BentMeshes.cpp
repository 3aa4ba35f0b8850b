#include "game/Gameplay/characters/animation/BentMeshes.h"

#include "engine/graphics/Mesh.h"
#include "engine/graphics/MeshRenderer.h"

namespace Corvane::World {

BentMeshes::~BentMeshes() {
  for (const Pair& pair : _pairs) {
    if (pair.Bent) pair.Bent->Unload();
  }
}

void BentMeshes::SetShape(Geometry shape) {
  _shape = std::move(shape);
  ++_shapeNumber;
}

void BentMeshes::Apply(const List<Ref<MeshRenderer>>& parts, bool isBent) {
  for (Ref<MeshRenderer> part : parts) {
    if (!part->GetMesh()) continue;
    Pair& pair = FindPair(part->GetMesh());
    if (isBent && pair.ShapeNumber != _shapeNumber) Bend(pair);
    part->SetMesh(isBent ? pair.Bent : pair.Flat);
  }
}

BentMeshes::Pair& BentMeshes::FindPair(Ref<Mesh> mesh) {
  for (Pair& pair : _pairs) {
    if (pair.Flat == mesh || pair.Bent == mesh) return pair;
  }
  return _pairs.emplace_back(mesh, Mesh::Create());
}

void BentMeshes::Bend(Pair& pair) const {
  const Bounds& picture = pair.Flat->GetBounds();
  Geometry geometry = _shape;
  for (Vertex& vertex : geometry.Vertices) {
    vertex.Uv = (vertex.Uv - Vector2(picture.GetMin())) / Vector2(picture.GetSize());
  }
  pair.Bent->SetGeometry(std::move(geometry));
  pair.ShapeNumber = _shapeNumber;
}

}  // namespace Corvane::World
