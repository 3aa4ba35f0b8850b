/*
 * Swaps the flat meshes of parts for bent copies. SetShape keeps a grid and numbers it; Apply
 * finds the pair of each part's mesh, rebuilds the bent one if its number is behind, and hands the
 * part one of the two. A shape has to be set before parts are bent, because until then the numbers
 * agree and nothing is built.
 */
#include "game/Gameplay/characters/animation/BentMeshes.h"

#include <algorithm>

#include "engine/graphics/Mesh.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/SlowMotion.h"
#include "engine/math/Math.h"

namespace Corvane::World {

namespace {

/// Between two lines of a grid.
struct GridSlot {
  size_t First;
  float Share;  // of the way to the next
};

GridSlot FindSlot(const std::vector<float>& lines, float value) {
  // Falling lines are compared with their signs turned, so one search serves both orders. It stops
  // at the last but one line, as the caller also reads the next: for 0, 1, 3 and the value 2 it
  // gives slot 1 and half the way. It needs at least two lines.
  const float direction = lines.back() < lines.front() ? -1 : 1;
  size_t first = 0;
  while (first + 2 < lines.size() && value * direction > lines[first + 1] * direction) ++first;
  return {first, InverseLerp(lines[first], lines[first + 1], value)};
}

}  // namespace

BentMeshes::~BentMeshes() {
  for (const Pair& pair : _pairs) {
    if (pair.Bent) pair.Bent->Unload();
  }
}

void BentMeshes::SetShape(Shape shape) {
  const float unseenWay = SlowMotion::GetUnseenWay();
  const auto isNear = [&](Vector2 place, Vector2 other) { return glm::distance(place, other) <= unseenWay; };
  // Compared with the shape last kept, not the last one offered, so slow movement adds up until it
  // shows.
  if (std::ranges::equal(shape.Places, _shape.Places, isNear)) return;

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
    // A part that is already bent carries the bent mesh, which must lead back to its own pair and
    // not be taken for a new flat one.
    if (pair.Flat == mesh || pair.Bent == mesh) return pair;
  }
  return _pairs.emplace_back(mesh, Mesh::Create());
}

void BentMeshes::Bend(Pair& pair) const {
  // Lines beyond the picture gather at its edge.
  const Vector2 min = pair.Flat->GetBounds().GetMin(), max = pair.Flat->GetBounds().GetMax();
  Geometry geometry;
  for (float y : _shape.Rows) {
    for (float x : _shape.Columns) {
      const Vector2 point = glm::clamp(Vector2(x, y), min, max);
      // Texture coordinates come from the flat point, so the picture moves along with the bend.
      geometry.Vertices.push_back({Vector3(FindPlace(point), 0), (point - min) / (max - min), Color::White});
    }
  }
  const auto width = static_cast<uint32_t>(_shape.Columns.size());
  for (uint32_t corner = 0; corner + width < geometry.Vertices.size(); ++corner) {
    // The last corner of a row has no neighbour to its right: with 3 columns, corner 2 is skipped,
    // as corner 3 begins the next row.
    if ((corner + 1) % width != 0) geometry.ConnectQuad(corner, corner + 1, corner + width + 1, corner + width);
  }
  pair.Bent->SetGeometry(std::move(geometry));
  pair.ShapeNumber = _shapeNumber;
}

Vector2 BentMeshes::FindPlace(Vector2 flatPoint) const {
  const GridSlot column = FindSlot(_shape.Columns, flatPoint.x), row = FindSlot(_shape.Rows, flatPoint.y);
  const auto placeInRow = [&](size_t number) {
    const Vector2* place = &_shape.Places[number * _shape.Columns.size() + column.First];
    return Lerp(place[0], place[1], column.Share);
  };
  return Lerp(placeInRow(row.First), placeInRow(row.First + 1), row.Share);
}

}  // namespace Corvane::World
