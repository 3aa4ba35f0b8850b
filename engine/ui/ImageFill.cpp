/*
 * Cuts triangles along straight lines to leave the filled share of a picture. KeepFilledPart turns
 * the method and amount into half planes, one for a straight fill and two for each piece of a
 * round one. AddCutGeometry clips each triangle by them in turn and splits what is left into
 * triangles again.
 */
#include "engine/ui/ImageFill.h"

#include <algorithm>
#include <initializer_list>

#include "engine/math/Math.h"

namespace Engine {
namespace {

/// All that lies on one side of a line.
struct HalfPlane {
  Vector2 Point;
  Vector2 Inward;

  // Above 0 on the kept side, and 0 on the line itself.
  float DepthOf(const Vertex& vertex) const { return glm::dot(Vector2(vertex.Position) - Point, Inward); }
};

// Position, picture coordinates and tint move by the same share, so the cut doesn't shift or
// recolour the picture.
Vertex VertexBetween(const Vertex& from, const Vertex& to, float t) {
  return {Lerp(from.Position, to.Position, t), Lerp(from.Uv, to.Uv, t), Lerp(from.Tint, to.Tint, t)};
}

std::vector<Vertex> CutPolygon(const std::vector<Vertex>& polygon, const HalfPlane& kept) {
  std::vector<Vertex> rest;
  for (size_t i = 0; i < polygon.size(); ++i) {
    const Vertex& from = polygon[i];
    const Vertex& to = polygon[(i + 1) % polygon.size()];
    const float fromDepth = kept.DepthOf(from);
    const float toDepth = kept.DepthOf(to);
    if (fromDepth > 0) rest.push_back(from);
    // An edge that crosses the line gets a new corner there: depths 3 and -1 give 3 / 4 of the
    // way. One depth is above 0 and the other isn't, so the divisor can't be 0. A corner right on
    // the line is dropped above, but comes back here if a neighbour is kept.
    if ((fromDepth > 0) != (toDepth > 0)) rest.push_back(VertexBetween(from, to, fromDepth / (fromDepth - toDepth)));
  }
  return rest;
}

/// Adds what lies within all of the half planes.
void AddCutGeometry(Geometry& target, const Geometry& source, std::initializer_list<HalfPlane> halfPlanes) {
  for (size_t i = 0; i + 2 < source.Indices.size(); i += 3) {
    std::vector<Vertex> polygon;
    for (size_t corner = i; corner < i + 3; ++corner) polygon.push_back(source.Vertices[source.Indices[corner]]);
    for (const HalfPlane& kept : halfPlanes) polygon = CutPolygon(polygon, kept);

    const auto first = static_cast<uint32_t>(target.Vertices.size());
    target.Vertices.insert(target.Vertices.end(), polygon.begin(), polygon.end());
    // A triangle cut by lines stays convex, so a fan from its first corner covers it: four corners
    // give 0 1 2 and 0 2 3. Fewer than three add no triangle.
    for (uint32_t last = 2; last < polygon.size(); ++last) {
      target.Indices.insert(target.Indices.end(), {first, first + last - 1, first + last});
    }
  }
}

/// `turn` is 1 for counter-clockwise, -1 for clockwise. Two half planes hold no more than half a circle.
void AddPieSlice(Geometry& target, const Geometry& source, Vector2 center, float degrees, float turn) {
  const Vector2 up(0, 1);
  // An amount of 0.75 makes 270 degrees, added as 0 to 180 and 180 to 270. The first half plane
  // keeps what comes after `from`, the second what comes before `to`; for a full half circle they
  // are the same.
  for (float from = 0; from < degrees; from += 180) {
    const float to = std::min(from + 180, degrees);
    AddCutGeometry(target, source,
                   {{center, Rotated(up, turn * (from + 90))}, {center, Rotated(up, turn * (to - 90))}});
  }
}

}  // namespace

void KeepFilledPart(Geometry& geometry, const Rect& rect, FillMethod method, float amount) {
  if (amount >= 1) return;
  // The cut reads the old triangles while it writes the new ones, so it needs a copy.
  const Geometry whole = geometry;
  geometry.Clear();
  if (amount <= 0) return;

  // For x from 0 to 200 and an amount of 0.25, fromMin is at 50 and fromMax at 150: a fill from
  // the left keeps what is below 50, one from the right what is above 150.
  const Vector2 fromMin = rect.GetMin() + rect.GetSize() * amount;
  const Vector2 fromMax = rect.GetMax() - rect.GetSize() * amount;
  switch (method) {
    case FillMethod::FromLeft:
      return AddCutGeometry(geometry, whole, {{fromMin, {-1, 0}}});
    case FillMethod::FromRight:
      return AddCutGeometry(geometry, whole, {{fromMax, {1, 0}}});
    case FillMethod::FromBottom:
      return AddCutGeometry(geometry, whole, {{fromMin, {0, -1}}});
    case FillMethod::FromTop:
      return AddCutGeometry(geometry, whole, {{fromMax, {0, 1}}});
    case FillMethod::Clockwise:
      return AddPieSlice(geometry, whole, rect.GetCenter(), amount * 360, -1);
    case FillMethod::CounterClockwise:
      return AddPieSlice(geometry, whole, rect.GetCenter(), amount * 360, 1);
  }
}

}  // namespace Engine
