/*
 * Collects quads as indexed triangles, measures them, and combines soft clip rectangles.
 */
#include "engine/graphics/Geometry.h"

namespace Engine {

void Geometry::AddQuad(const Rect& place, const Rect& uv, Color tint) {
  // Taken before the insertion, since indices count from the start of the whole list.
  const auto first = static_cast<uint32_t>(Vertices.size());
  Vertices.insert(Vertices.end(), {{{place.X, place.Y, 0}, {uv.X, uv.Y}, tint},
                                   {{place.GetXMax(), place.Y, 0}, {uv.GetXMax(), uv.Y}, tint},
                                   {{place.GetXMax(), place.GetYMax(), 0}, {uv.GetXMax(), uv.GetYMax()}, tint},
                                   {{place.X, place.GetYMax(), 0}, {uv.X, uv.GetYMax()}, tint}});
  ConnectQuad(first, first + 1, first + 2, first + 3);
}

void Geometry::ConnectQuad(uint32_t a, uint32_t b, uint32_t c, uint32_t d) {
  // Both triangles share the diagonal from a to c: corners 0 to 3 give 0, 1, 2 and 0, 2, 3.
  Indices.insert(Indices.end(), {a, b, c, a, c, d});
}

void Geometry::Clear() {
  Vertices.clear();
  Indices.clear();
}

Bounds Geometry::GetBounds() const {
  if (Vertices.empty()) return {};

  Vector3 min = Vertices[0].Position;
  Vector3 max = min;
  for (const Vertex& vertex : Vertices) {
    min = glm::min(min, vertex.Position);
    max = glm::max(max, vertex.Position);
  }
  return Bounds::FromMinMax(min, max);
}

ClipRect ClipRect::Intersection(const ClipRect& other) const {
  const Rect area = Area.Intersection(other.Area);
  const auto fadeLeftOf = [&](const ClipRect& clip) {
    // Where the common area starts further inside, part of the fade already lies behind: a
    // softness of 4 with the edge moved in by 3 leaves 1. The larger remainder of the two clips
    // then counts on each side.
    return clip.Softness - Vector4(area.GetMin() - clip.Area.GetMin(), clip.Area.GetMax() - area.GetMax());
  };
  return {area, glm::max(fadeLeftOf(*this), fadeLeftOf(other))};
}

}  // namespace Engine
