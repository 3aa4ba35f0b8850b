#include "engine/graphics/Triangles.h"

#include <algorithm>

#include "engine/math/Math.h"

namespace Engine {

void Triangles::Clear() {
  Vertices.clear();
  Indices.clear();
}

WorldRect Triangles::FindPlace() const {
  WorldRect place{Vector2(Infinity), Vector2(-Infinity)};
  for (const GpuVertex& vertex : Vertices) place = place.Around({vertex.World, vertex.World});
  return place;
}

void Triangles::Add(const Triangles& others) {
  const auto first = static_cast<uint32_t>(Vertices.size());
  Vertices.insert(Vertices.end(), others.Vertices.begin(), others.Vertices.end());
  for (uint32_t index : others.Indices) Indices.push_back(first + index);
}

void Triangles::AddShape(std::span<const GpuVertex> corners) {
  if (corners.size() < 3) return;

  const auto first = static_cast<uint32_t>(Vertices.size());
  Vertices.insert(Vertices.end(), corners.begin(), corners.end());
  for (uint32_t corner = first + 2; corner < Vertices.size(); ++corner) {
    Indices.insert(Indices.end(), {first, corner - 1, corner});
  }
}

void Triangles::PairUp() {
  if (Indices.size() % 6 == 3) Indices.insert(Indices.end(), 3, Indices.back());
}

bool Triangles::AreUprightQuads() const {
  const auto isBetween = [](const GpuVertex& corner, const GpuVertex& beside, const GpuVertex& above) {
    return corner.World == Vector2(beside.World.x, above.World.y) && corner.Uv == Vector2(beside.Uv.x, above.Uv.y) &&
           corner.Tint == above.Tint;
  };
  if (Vertices.size() % 4 != 0 || Indices.size() != Vertices.size() / 4 * 6) return false;

  for (uint32_t first = 0; first < Vertices.size(); first += 4) {
    const GpuVertex &a = Vertices[first], &b = Vertices[first + 1], &c = Vertices[first + 2], &d = Vertices[first + 3];
    const bool isUpright = (isBetween(b, c, a) && isBetween(d, a, c)) || (isBetween(b, a, c) && isBetween(d, c, a));
    const auto indices = std::span(Indices).subspan(first / 4 * 6, 6);
    const bool isWhole =
        std::ranges::equal(indices, std::array{first, first + 1, first + 2, first, first + 2, first + 3}) ||
        std::ranges::equal(indices, std::array{first, first + 1, first + 2, first + 2, first + 3, first});
    if (!isUpright || !isWhole || a.Tint != c.Tint) return false;
  }
  return true;
}

void Triangles::AddPartOfQuads(const Triangles& quads, const WorldRect& part) {
  for (std::span rest(quads.Vertices); !rest.empty(); rest = rest.subspan(4)) {
    const GpuVertex &origin = rest[0], &opposite = rest[2];
    const WorldRect seen = WorldRect::Between(origin.World, opposite.World).Intersection(part);
    if (seen.IsEmpty()) continue;

    std::array<GpuVertex, 4> corners;
    std::ranges::copy(rest.first(4), corners.begin());
    for (GpuVertex& corner : corners) {
      corner.World = glm::clamp(corner.World, seen.Min, seen.Max);
      const Vector2 share = (corner.World - origin.World) / (opposite.World - origin.World);
      corner.Uv = origin.Uv + (opposite.Uv - origin.Uv) * share;
      corner.SecondUv = origin.SecondUv + (opposite.SecondUv - origin.SecondUv) * share;
      corner.Across = origin.Across + (opposite.Across - origin.Across) * share.y;
    }
    AddShape(corners);
  }
}

void Triangles::AddRimOfQuads(const Triangles& quads, const WorldRect& part) {
  const WorldRect everywhere{Vector2(-Infinity), Vector2(Infinity)};
  for (const WorldRect& side : everywhere.GetRim(part)) AddPartOfQuads(quads, side);
}

}  // namespace Engine
