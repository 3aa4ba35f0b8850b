#pragma once

#include <vector>

#include "engine/core/List.h"
#include "engine/core/Ref.h"
#include "engine/math/Vector.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Mesh;
class MeshRenderer;
}  // namespace Engine

namespace Corvane::World {

/// Bends the pictures on a part of a doll, each of which comes with a flat mesh: most with the whole canvas, some with
/// a piece of it.
class BentMeshes {
 public:
  /// Where the points of a grid on the flat canvas go, in units.
  struct Shape {
    std::vector<float> Columns;   // their x, rising
    std::vector<float> Rows;      // their y, rising or falling
    std::vector<Vector2> Places;  // row by row
  };

  BentMeshes() = default;
  ~BentMeshes();
  BentMeshes(const BentMeshes&) = delete;

  void SetShape(Shape shape);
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
  Vector2 FindPlace(Vector2 flatPoint) const;

  Shape _shape;
  int _shapeNumber = 0;
  std::vector<Pair> _pairs;
};

}  // namespace Corvane::World
