#pragma once

#include <vector>

#include "engine/core/List.h"
#include "engine/graphics/Geometry.h"
#include "game/shell/util/Namespaces.h"

namespace Engine {
class Mesh;
class MeshRenderer;
}  // namespace Engine

namespace Corvane::World {

/// Bends the pictures on a part of a doll, each of which comes with a flat mesh: most with the whole canvas, some with
/// a piece of it.
class BentMeshes {
 public:
  BentMeshes() = default;
  ~BentMeshes();
  BentMeshes(const BentMeshes&) = delete;

  /// In place of its texture's, the uv of a vertex is the point of the flat canvas that it shows, in units.
  void SetShape(Geometry shape);
  /// Bare parts stay bare.
  void Apply(const List<Ref<MeshRenderer>>& parts, bool isBent);

 private:
  struct Pair {
    Ref<Mesh> Flat;
    Ref<Mesh> Bent;
    int ShapeNumber = 0;
  };

  Pair& FindPair(Ref<Mesh> mesh);
  void Bend(Pair& pair) const;

  Geometry _shape;
  int _shapeNumber = 0;
  std::vector<Pair> _pairs;
};

}  // namespace Corvane::World
