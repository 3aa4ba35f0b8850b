#include "engine/queries/Shape.h"

#include <algorithm>

#include "engine/math/Math.h"

namespace Engine {
namespace {

struct ShapeEdge {
  Vector2 From;
  Vector2 To;

  /// The edge that starts at a point; the last leads back to the first, which is itself in a circle.
  static ShapeEdge Of(const Shape& shape, size_t index) {
    return {shape.Points[index], shape.Points[(index + 1) % shape.Points.size()]};
  }

  Vector2 ClosestPoint(Vector2 point) const {
    const Vector2 along = To - From;
    const float square = glm::dot(along, along);
    return square > 0 ? Lerp(From, To, glm::dot(point - From, along) / square) : From;
  }

  float DistanceTo(Vector2 point) const { return glm::distance(point, ClosestPoint(point)); }

  bool Separates(const ShapeEdge& other) const {
    return Cross(To - From, other.From - From) * Cross(To - From, other.To - From) < 0;
  }

  float DistanceTo(const ShapeEdge& other) const {
    if (Separates(other) && other.Separates(*this)) return 0;
    return std::min({DistanceTo(other.From), DistanceTo(other.To), other.DistanceTo(From), other.DistanceTo(To)});
  }

  float DistanceAlongRay(Vector2 origin, Vector2 direction) const {
    // Each corner's side of the ray is the same for both its edges, so that no ray slips through between them.
    const float sideFrom = Cross(direction, From - origin);
    const float sideTo = Cross(direction, To - origin);
    if (sideFrom == sideTo || std::min(sideFrom, sideTo) > 0 || std::max(sideFrom, sideTo) < 0) return Infinity;

    const float distance = glm::dot(Lerp(From, To, sideFrom / (sideFrom - sideTo)) - origin, direction);
    return distance >= 0 ? distance : Infinity;
  }
};

float DistanceAlongRayToCircle(Vector2 origin, Vector2 direction, Vector2 center, float radius) {
  const float ahead = glm::dot(center - origin, direction);
  const float aside = Cross(direction, center - origin);
  if (ahead < 0 || std::abs(aside) > radius) return Infinity;
  return std::max(0.0f, ahead - std::sqrt(radius * radius - aside * aside));
}

/// How far the second shape's points must move so that none reaches beyond the first's in a direction.
float FindWayOut(const Shape& from, const Shape& other, Vector2 direction) {
  float farthest = -Infinity, nearest = Infinity;
  for (Vector2 point : from.Points) farthest = std::max(farthest, glm::dot(point, direction));
  for (Vector2 point : other.Points) nearest = std::min(nearest, glm::dot(point, direction));
  return farthest - nearest;
}

/// Counts the edges to the right of the point.
bool PolygonEncloses(const Shape& shape, Vector2 point) {
  if (shape.Points.size() < 3) return false;

  bool isInside = false;
  for (size_t index = 0; index < shape.Points.size(); ++index) {
    const auto [from, to] = ShapeEdge::Of(shape, index);
    if ((from.y > point.y) == (to.y > point.y)) continue;
    if (point.x < Lerp(from.x, to.x, InverseLerp(from.y, to.y, point.y))) isInside = !isInside;
  }
  return isInside;
}

}  // namespace

Shape Shape::MakeBox(Vector2 center, Vector2 size, float degrees) {
  const Vector2 right = Rotated({size.x / 2, 0}, degrees);
  const Vector2 up = Rotated({0, size.y / 2}, degrees);
  return {{center - right - up, center + right - up, center + right + up, center - right + up}};
}

Bounds Shape::GetBounds() const {
  if (Points.empty()) return {};

  Vector2 min = Points.front();
  Vector2 max = min;
  for (Vector2 point : Points) {
    min = glm::min(min, point);
    max = glm::max(max, point);
  }
  return Bounds::FromMinMax({min - Radius, 0}, {max + Radius, 0});
}

bool Shape::Contains(Vector2 point) const { return !Points.empty() && ClosestPoint(point) == point; }

Vector2 Shape::ClosestPoint(Vector2 point) const {
  if (Points.empty() || PolygonEncloses(*this, point)) return point;

  Vector2 nearest = Points.front();
  for (size_t index = 0; index < Points.size(); ++index) {
    const Vector2 onEdge = ShapeEdge::Of(*this, index).ClosestPoint(point);
    if (glm::distance(onEdge, point) < glm::distance(nearest, point)) nearest = onEdge;
  }

  // A point that was computed to lie on the edge misses it by rounding.
  constexpr float edgeWidth = 1e-5f;
  return glm::distance(nearest, point) <= Radius + edgeWidth ? point : MoveTowards(nearest, point, Radius);
}

bool Shape::Overlaps(const Shape& other) const {
  if (Points.empty() || other.Points.empty()) return false;
  if (Contains(other.Points.front()) || other.Contains(Points.front())) return true;

  for (size_t mine = 0; mine < Points.size(); ++mine) {
    for (size_t theirs = 0; theirs < other.Points.size(); ++theirs) {
      if (ShapeEdge::Of(*this, mine).DistanceTo(ShapeEdge::Of(other, theirs)) <= Radius + other.Radius) return true;
    }
  }
  return false;
}

float Shape::DistanceTo(const Shape& other) const {
  if (Points.empty() || other.Points.empty()) return Infinity;

  // Between their points first, then the radii come off.
  const bool isInside = PolygonEncloses(*this, other.Points.front()) || PolygonEncloses(other, Points.front());
  float distance = isInside ? 0 : Infinity;
  float wayOut = Infinity;
  const auto lookAlongEdge = [&](const ShapeEdge& edge) {
    const Vector2 aside = Normalized(Vector2(edge.To.y - edge.From.y, edge.From.x - edge.To.x));
    if (aside == Vector2()) return;
    wayOut = std::min({wayOut, FindWayOut(*this, other, aside), FindWayOut(*this, other, -aside)});
  };
  for (size_t mine = 0; mine < Points.size(); ++mine) {
    lookAlongEdge(ShapeEdge::Of(*this, mine));
    for (size_t theirs = 0; theirs < other.Points.size(); ++theirs) {
      distance = std::min(distance, ShapeEdge::Of(*this, mine).DistanceTo(ShapeEdge::Of(other, theirs)));
    }
  }
  if (distance == 0) {
    for (size_t theirs = 0; theirs < other.Points.size(); ++theirs) lookAlongEdge(ShapeEdge::Of(other, theirs));
    if (wayOut < Infinity) distance = -wayOut;
  }
  return distance - Radius - other.Radius;
}

std::optional<float> Shape::DistanceAlongRay(Vector2 origin, Vector2 direction) const {
  if (Contains(origin)) return 0;

  // The outline: a circle around each point, and each edge moved by the radius to both sides.
  float nearest = Infinity;
  for (size_t index = 0; index < Points.size(); ++index) {
    const auto [from, to] = ShapeEdge::Of(*this, index);
    const Vector2 aside = Normalized(Vector2(to.y - from.y, from.x - to.x)) * Radius;
    nearest = std::min({nearest, DistanceAlongRayToCircle(origin, direction, from, Radius),
                        ShapeEdge{from + aside, to + aside}.DistanceAlongRay(origin, direction),
                        ShapeEdge{from - aside, to - aside}.DistanceAlongRay(origin, direction)});
  }
  return nearest < Infinity ? std::optional(nearest) : std::nullopt;
}

}  // namespace Engine
