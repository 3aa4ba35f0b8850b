/*
 * Cuts triangles down to the part of a texture that lies on its page, then moves their picture
 * coordinates to that page. An upright quad of one tint goes through CutQuad and stays a quad,
 * while other shapes are cut triangle by triangle in CutEach. Both cut in coordinates of the whole
 * texture, so the change to the page's coordinates has to come last.
 */
#include "engine/graphics/PackedCut.h"

#include <algorithm>
#include <array>

#include "engine/graphics/CutTriangle.h"
#include "engine/graphics/Texture.h"

namespace Engine {
namespace {

/// Whether these are the corners of a parallelogram with an upright picture, in their order round it.
bool IsWholeQuad(const Triangles& triangles) {
  // Both ways to list a quad's two triangles when the diagonal runs from corner 0 to corner 2.
  constexpr std::array<uint32_t, 6> Quads[] = {{0, 1, 2, 0, 2, 3}, {0, 1, 2, 2, 3, 0}};
  const auto isListed = [&](const auto& quad) { return std::ranges::equal(quad, triangles.Indices); };
  if (triangles.Vertices.size() != 4 || !std::ranges::any_of(Quads, isListed)) return false;

  const GpuVertex &a = triangles.Vertices[0], &b = triangles.Vertices[1], &c = triangles.Vertices[2],
                  &d = triangles.Vertices[3];
  constexpr float Rounding = 1e-4f;
  // In a parallelogram both diagonals have the same middle, so a + c equals b + d but for
  // rounding.
  const Vector2 gap = glm::abs(a.World + c.World - b.World - d.World);
  // Either the picture's x runs from a to b, or its y does, as when it is turned by a quarter. The
  // tints must be equal because CutQuad leaves them as they are.
  const bool isUpright = (a.Uv.y == b.Uv.y && c.Uv.y == d.Uv.y && a.Uv.x == d.Uv.x && b.Uv.x == c.Uv.x) ||
                         (a.Uv.x == b.Uv.x && c.Uv.x == d.Uv.x && a.Uv.y == d.Uv.y && b.Uv.y == c.Uv.y);
  return isUpright && std::max(gap.x, gap.y) < Rounding && a.Tint == b.Tint && a.Tint == c.Tint && a.Tint == d.Tint;
}

/// A quad stays one.
Triangles CutQuad(std::span<const GpuVertex> whole, Vector2 shownMin, Vector2 shownMax) {
  const GpuVertex &origin = whole[0], &beside = whole[1], &opposite = whole[2], &above = whole[3];
  const Vector2 min = glm::max(glm::min(origin.Uv, opposite.Uv), shownMin);
  const Vector2 max = glm::min(glm::max(origin.Uv, opposite.Uv), shownMax);
  Triangles rest;
  // Also leaves out a quad whose picture has no width or height, so the divisions below never meet
  // a zero.
  if (min.x >= max.x || min.y >= max.y) return rest;

  const int axis = origin.Uv.x == beside.Uv.x;  // along which the picture runs from the first corner to the second
  std::vector<GpuVertex> corners(whole.begin(), whole.end());
  for (GpuVertex& corner : corners) {
    corner.Uv = glm::clamp(corner.Uv, min, max);
    // The shares of the way to the neighbouring corners. If x runs from 0 to 1 and the part from
    // 0.25 to 0.75, the first corner moves to 0.25 of the way and the second to 0.75.
    const float along = (corner.Uv[axis] - origin.Uv[axis]) / (beside.Uv[axis] - origin.Uv[axis]);
    const float up = (corner.Uv[1 - axis] - origin.Uv[1 - axis]) / (above.Uv[1 - axis] - origin.Uv[1 - axis]);
    const auto between = [&](auto GpuVertex::*value) {
      return origin.*value + (beside.*value - origin.*value) * along + (above.*value - origin.*value) * up;
    };
    corner.World = between(&GpuVertex::World);
    corner.SecondUv = between(&GpuVertex::SecondUv);
    corner.Across = between(&GpuVertex::Across);
  }
  rest.AddShape(corners);
  return rest;
}

Triangles CutEach(const Triangles& whole, Vector2 min, Vector2 max) {
  Triangles rest;
  for (size_t index = 0; index < whole.Indices.size(); index += 3) {
    CutTriangle triangle;
    for (int corner : {0, 1, 2}) triangle.Corners[corner] = whole.Vertices[whole.Indices[index + corner]];
    const GpuVertex &a = triangle.Corners[0], &b = triangle.Corners[1], &c = triangle.Corners[2];
    const Vector2 least = glm::min(glm::min(a.Uv, b.Uv), c.Uv), most = glm::max(glm::max(a.Uv, b.Uv), c.Uv);
    // Wholly beside the part. The sides that a triangle does cross are cut below, one after the
    // other.
    if (glm::any(glm::lessThan(most, min)) || glm::any(glm::greaterThan(least, max))) continue;
    for (int axis : {0, 1}) {
      // The value is the distance from the part's edge, positive inside. The extremes date from
      // before the first cut, but cutting only shrinks a triangle, so no needed cut is missed.
      if (least[axis] < min[axis]) triangle.Keep([&](const GpuVertex& v) { return v.Uv[axis] - min[axis]; });
      if (most[axis] > max[axis]) triangle.Keep([&](const GpuVertex& v) { return max[axis] - v.Uv[axis]; });
    }
    rest.AddShape(triangle.GetCorners());
  }
  return rest;
}

}  // namespace

Triangles CutToPackedPart(const Triangles& whole, const Texture& texture) {
  const Vector2 size = texture.GetSize(), pageSize = texture.GetPage()->GetSize();
  const Rect& part = texture.GetPackedPart();
  const Vector2 min = part.GetMin() / size, max = part.GetMax() / size;
  Triangles shown = IsWholeQuad(whole) ? CutQuad(whole.Vertices, min, max) : CutEach(whole, min, max);
  for (GpuVertex& vertex : shown.Vertices) {
    // From the texture's share to its pixels, to the page's pixels, to the page's share. With size
    // 100, a part from 10, a place at 200 and a page of 400, 0.5 becomes (50 - 10 + 200) / 400 =
    // 0.6.
    vertex.Uv = (vertex.Uv * size - part.GetMin() + texture.GetPlaceOnPage()) / pageSize;
  }
  return shown;
}

}  // namespace Engine
