#pragma once

#include "engine/assets/Asset.h"
#include "engine/graphics/Geometry.h"

namespace Engine {

/// Triangles as an asset. Content lists `vertices` and `triangles` (three numbers of vertices each), and may list `uvs`
/// and `colors` in the order of the vertices.
class Mesh : public Asset {
 public:
  static Ref<Mesh> Create(Geometry geometry = {});

  const Geometry& GetGeometry() const { return _geometry; }
  /// Throws ArgumentError when the indices don't make triangles of these vertices.
  void SetGeometry(Geometry geometry);
  const Bounds& GetBounds() const { return _bounds; }

  void Loaded() override;

 private:
  List<Vector3> _vertices;
  List<Vector2> _uvs;
  List<Color> _colors;
  List<int> _triangles;

  Geometry _geometry;
  Bounds _bounds;

  FIELDS(Asset, _vertices, _uvs, _colors, _triangles)
};

}  // namespace Engine
