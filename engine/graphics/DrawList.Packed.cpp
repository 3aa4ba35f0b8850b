#include "engine/graphics/DrawList.h"

#include <algorithm>

#include "engine/graphics/CutTriangle.h"
#include "engine/graphics/Texture.h"

namespace Engine {
namespace {

/// Whether these are the corners of a parallelogram with an upright picture, in their order round it.
bool IsWholeQuad(std::span<const GpuVertex> corners, std::span<const uint32_t> indices) {
  constexpr std::array<uint32_t, 6> Quads[] = {{0, 1, 2, 0, 2, 3}, {0, 1, 2, 2, 3, 0}};
  if (corners.size() != 4 || !std::ranges::any_of(Quads, [&](auto& q) { return std::ranges::equal(q, indices); })) {
    return false;
  }
  const GpuVertex &a = corners[0], &b = corners[1], &c = corners[2], &d = corners[3];
  constexpr float Rounding = 1e-4f;
  const Vector2 gap = glm::abs(a.World + c.World - b.World - d.World);
  const bool isUpright = (a.Uv.y == b.Uv.y && c.Uv.y == d.Uv.y && a.Uv.x == d.Uv.x && b.Uv.x == c.Uv.x) ||
                         (a.Uv.x == b.Uv.x && c.Uv.x == d.Uv.x && a.Uv.y == d.Uv.y && b.Uv.y == c.Uv.y);
  return isUpright && std::max(gap.x, gap.y) < Rounding && a.Tint == b.Tint && a.Tint == c.Tint && a.Tint == d.Tint;
}

}  // namespace

/// Replaces the last vertices by triangles that cover only the part of the texture that lies on its page. False when
/// they needn't be pairs that form a quad any more.
bool DrawList::CutToPackedPart(const Geometry& geometry, size_t firstVertex, const Texture& texture) {
  static std::vector<GpuVertex> whole;
  whole.assign(_vertices.begin() + firstVertex, _vertices.end());
  _vertices.resize(firstVertex);

  const Vector2 size = texture.GetSize(), pageSize = texture.GetPage()->GetSize();
  const Rect& part = texture.GetPackedPart();
  if (IsWholeQuad(whole, geometry.Indices)) {
    CutQuadToPackedPart(whole, texture);
    return true;
  }

  const Vector2 min = part.GetMin() / size, max = part.GetMax() / size;
  static CutTriangle triangle;
  for (size_t index = 0; index < geometry.Indices.size(); index += 3) {
    triangle.Count = 3;
    for (int corner : {0, 1, 2}) triangle.Corners[corner] = whole[geometry.Indices[index + corner]];
    const GpuVertex &a = triangle.Corners[0], &b = triangle.Corners[1], &c = triangle.Corners[2];
    const Vector2 least = glm::min(glm::min(a.Uv, b.Uv), c.Uv), most = glm::max(glm::max(a.Uv, b.Uv), c.Uv);
    if (glm::any(glm::lessThan(most, min)) || glm::any(glm::greaterThan(least, max))) continue;
    for (int axis : {0, 1}) {
      if (least[axis] < min[axis]) triangle.Keep([&](const GpuVertex& v) { return v.Uv[axis] - min[axis]; });
      if (most[axis] > max[axis]) triangle.Keep([&](const GpuVertex& v) { return max[axis] - v.Uv[axis]; });
    }

    for (GpuVertex& vertex : std::span(triangle.Corners).first(triangle.Count)) {
      vertex.Uv = (vertex.Uv * size - part.GetMin() + texture.GetPlaceOnPage()) / pageSize;
    }
    triangle.AddTo(_vertices, _indices);
  }
  return false;
}

/// The same for the corners of a quad: two triangles are left of it.
void DrawList::CutQuadToPackedPart(std::span<const GpuVertex> whole, const Texture& texture) {
  const Vector2 size = texture.GetSize(), pageSize = texture.GetPage()->GetSize();
  const Rect& part = texture.GetPackedPart();
  const Vector2 min = glm::max(glm::min(whole[0].Uv, whole[2].Uv), part.GetMin() / size);
  const Vector2 max = glm::min(glm::max(whole[0].Uv, whole[2].Uv), part.GetMax() / size);
  if (min.x >= max.x || min.y >= max.y) return;

  const auto first = static_cast<uint32_t>(_vertices.size());
  const GpuVertex &origin = whole[0], &beside = whole[1], &above = whole[3];
  const int axis = origin.Uv.x == beside.Uv.x;  // along which the picture runs from the first corner to the second
  for (const GpuVertex& corner : whole) {
    const Vector2 uv = glm::clamp(corner.Uv, min, max);
    const float along = (uv[axis] - origin.Uv[axis]) / (beside.Uv[axis] - origin.Uv[axis]);
    const float up = (uv[1 - axis] - origin.Uv[1 - axis]) / (above.Uv[1 - axis] - origin.Uv[1 - axis]);
    const auto between = [&](auto GpuVertex::*value) {
      return origin.*value + (beside.*value - origin.*value) * along + (above.*value - origin.*value) * up;
    };
    GpuVertex& vertex = _vertices.emplace_back(corner);
    vertex.World = between(&GpuVertex::World);
    vertex.SecondUv = between(&GpuVertex::SecondUv);
    vertex.Across = between(&GpuVertex::Across);
    vertex.Uv = (uv * size - part.GetMin() + texture.GetPlaceOnPage()) / pageSize;
  }
  _indices.insert(_indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
}

}  // namespace Engine
