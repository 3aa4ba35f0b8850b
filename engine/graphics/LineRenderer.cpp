/*
 * Builds a line as a band of quads in world space. The points are first brought into the world and
 * freed of repeated neighbours, then each gets a right and a left vertex, spaced by the width and
 * the directions of the segments that meet there. Directions and lengths ignore z, which is only
 * carried along.
 */
#include "engine/graphics/LineRenderer.h"

#include "engine/graphics/DrawList.h"
#include "engine/math/Math.h"
#include "engine/scene/Transform.h"

namespace Engine {
namespace {

/// In half widths: a sharp corner reaches no further from its point.
constexpr float LongestMitre = 3;

Vector2 GetHeading(Vector3 from, Vector3 to) { return Normalized(Vector2(to - from)); }

/// From a point to the left edge of a band of width 2 that comes in and goes out in these directions.
Vector2 GetMitre(Vector2 in, Vector2 out) {
  Vector2 along = Normalized(in + out);
  // A line that turns straight back has no middle direction, so the incoming one is used.
  if (along == Vector2()) along = in;
  // The length is 1 over the cosine of half the turn: about 1.41 for a right angle, and never
  // above 3.
  return Vector2(-along.y, along.x) / std::max(glm::dot(along, in), 1 / LongestMitre);
}

}  // namespace

void LineRenderer::SetPointCount(int count) {
  if (count < 0) throw OutOfRangeError("A line can't have a negative number of points");

  _points.Items().resize(count);
}

void LineRenderer::SetPoints(const List<Vector3>& points) { _points = List<Vector3>(points.Items()); }

void LineRenderer::Draw(DrawList& list) {
  Drawing drawing = BeginDrawing();
  // The band is already in the world, so the object's own matrix would move it twice.
  drawing.ToWorld = Matrix4();
  drawing.HasSmoothSides = true;
  list.Add(BuildBand(), drawing);
}

std::vector<Vector3> LineRenderer::FindPath() const {
  const Matrix4 toWorld = _isInWorldSpace ? Matrix4() : GetTransform()->GetLocalToWorld();
  std::vector<Vector3> path;
  const auto add = [&](Vector3 point) {
    // Points that differ only in z are dropped too, as no heading leads from one to the other.
    if (path.empty() || GetHeading(path.back(), point) != Vector2()) path.push_back(point);
  };

  for (Vector3 point : _points) add(TransformPoint(toWorld, point));
  if (_isLoop && !path.empty()) add(path.front());
  return path;
}

Geometry LineRenderer::BuildBand() const {
  const std::vector<Vector3>& path = _motion.FindPath(FindPath());
  if (path.size() < 2) return {};

  std::vector<Vector2> headings;
  std::vector<float> distances{0};
  for (size_t index = 1; index < path.size(); ++index) {
    headings.push_back(GetHeading(path[index - 1], path[index]));
    distances.push_back(distances.back() + glm::length(Vector2(path[index] - path[index - 1])));
  }
  // In a loop the closing segment leads into the start, so both ends get the same mitre and meet.
  // Open ends are cut straight.
  const Vector2 beforeStart = _isLoop ? headings.back() : headings.front();
  const Vector2 afterEnd = _isLoop ? headings.front() : headings.back();
  // Now headings[index] comes into a point and headings[index + 1] leaves it.
  headings.insert(headings.begin(), beforeStart);
  headings.push_back(afterEnd);

  Geometry band;
  for (uint32_t index = 0; index < path.size(); ++index) {
    const float along = distances[index] / distances.back();
    const float halfWidth = _width * _widthCurve.Evaluate(along) / 2;
    const Vector3 toLeft(GetMitre(headings[index], headings[index + 1]) * halfWidth, 0);
    const Color color = _colors.Evaluate(along);
    band.Vertices.push_back({path[index] - toLeft, {along, 0}, color});
    band.Vertices.push_back({path[index] + toLeft, {along, 1}, color});
    // Point i owns vertices 2i on the right and 2i + 1 on the left, so the first quad goes round
    // 0, 2, 3, 1.
    if (index > 0) band.ConnectQuad(2 * index - 2, 2 * index, 2 * index + 1, 2 * index - 1);
  }
  return band;
}

REGISTER(LineRenderer)

}  // namespace Engine
