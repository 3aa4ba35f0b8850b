/*
 * Builds a mesh's geometry from given triangles or from the lists in content, and keeps its bounds
 * up to date; both ways pass through the check in SetGeometry.
 */
#include "engine/graphics/Mesh.h"

#include <algorithm>

namespace Engine {

Ref<Mesh> Mesh::Create(Geometry geometry) {
  Ref<Mesh> mesh = MakeAsset<Mesh>();
  mesh->SetGeometry(std::move(geometry));
  return mesh;
}

void Mesh::SetGeometry(Geometry geometry) {
  const auto isUnknown = [&](uint32_t index) { return index >= geometry.Vertices.size(); };
  if (geometry.Indices.size() % 3 != 0 || std::ranges::any_of(geometry.Indices, isUnknown)) {
    throw ArgumentError("The indices of a mesh must name three of its vertices for each triangle");
  }

  // Comes after the check, so that a refused geometry leaves the old one and its bounds in place.
  _geometry = std::move(geometry);
  _bounds = _geometry.GetBounds();
}

void Mesh::Loaded() {
  Geometry geometry;
  for (int index = 0; index < _vertices.Count(); ++index) {
    geometry.Vertices.push_back({_vertices[index], index < _uvs.Count() ? _uvs[index] : Vector2(),
                                 index < _colors.Count() ? _colors[index] : Color::White});
  }
  // A negative number becomes a huge unsigned one, which SetGeometry refuses as unknown.
  for (int index : _triangles) geometry.Indices.push_back(static_cast<uint32_t>(index));
  SetGeometry(std::move(geometry));
}

REGISTER(Mesh)

}  // namespace Engine
