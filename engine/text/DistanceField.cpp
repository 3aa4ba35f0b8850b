/*
 * Turns a closed outline into a picture of signed distances. The size of a distance comes from the
 * edges, each lowering the texels around it; the sign comes from winding numbers, counted along
 * every row. Edges inside the shape are left out of the first step but count in the second, since
 * the winding would be wrong without them.
 */
#include "engine/text/DistanceField.h"

#include <algorithm>
#include <cmath>

namespace Engine {
namespace {

/// Where an edge passes a height, and whether upwards (1) or downwards (-1); 0 when it doesn't.
struct EdgeCrossing {
  int Direction = 0;
  float X = 0;
};

EdgeCrossing CrossAtHeight(const OutlineEdge& edge, float y) {
  // A point exactly at the height counts as below it, so a corner shared by two edges that both
  // rise is crossed once, not twice. Level edges never cross, which also keeps the division below
  // from being by zero.
  if ((edge.From.y <= y) == (edge.To.y <= y)) return {};

  const float share = (y - edge.From.y) / (edge.To.y - edge.From.y);
  return {edge.To.y > edge.From.y ? 1 : -1, edge.From.x + share * (edge.To.x - edge.From.x)};
}

bool IsInsideOutline(const std::vector<OutlineEdge>& outline, Vector2 point) {
  int winding = 0;
  for (const OutlineEdge& edge : outline) {
    const EdgeCrossing crossing = CrossAtHeight(edge, point.y);
    if (crossing.X < point.x) winding += crossing.Direction;
  }
  return winding != 0;
}

/// Where contours overlap, an edge may run through the middle of the shape. Measured, it would show as a seam.
bool IsBuried(const std::vector<OutlineEdge>& outline, const OutlineEdge& edge) {
  const Vector2 along = glm::normalize(edge.To - edge.From);
  // Tests a fiftieth of a texel to either side, because a point on the edge itself has no clear
  // inside. Only an edge with the shape on both sides at all three places is buried.
  const Vector2 aside = Vector2(-along.y, along.x) * 0.02f;
  for (const float share : {0.05f, 0.5f, 0.95f}) {
    const Vector2 point = glm::mix(edge.From, edge.To, share);
    if (!IsInsideOutline(outline, point + aside) || !IsInsideOutline(outline, point - aside)) return false;
  }
  return true;
}

/// Lowers the squared distances of the texels within reach of the edge.
void MeasureFromEdge(const OutlineEdge& edge, const DistanceField& field, std::vector<float>& squaredDistances) {
  const Vector2 firstCenter = Vector2(field.Corner) + 0.5f;
  const Vector2 from = edge.From - firstCenter;
  const Vector2 to = edge.To - firstCenter;
  // Positions are now counted from the center of the first texel, so whole numbers are centers.
  // The box is the edge's own, widened by the reach and cut to the picture.
  const Vector2Int low = glm::max(Vector2Int(glm::ceil(glm::min(from, to))) - DistanceField::Reach, 0);
  const Vector2Int high = glm::min(Vector2Int(glm::max(from, to)) + DistanceField::Reach, field.Size - 1);

  const Vector2 along = to - from;
  const Vector2 projector = along / glm::dot(along, along);
  for (int row = low.y; row <= high.y; ++row) {
    float* distances = &squaredDistances[row * field.Size.x];
    for (int column = low.x; column <= high.x; ++column) {
      const float x = column - from.x;
      const float y = row - from.y;
      // The nearest point of the edge as a share of its length; clamping makes the end points
      // answer for texels beyond them.
      const float share = std::clamp(x * projector.x + y * projector.y, 0.0f, 1.0f);
      const float gapX = x - share * along.x;
      const float gapY = y - share * along.y;
      distances[column] = std::min(distances[column], gapX * gapX + gapY * gapY);
    }
  }
}

void FillRow(const std::vector<OutlineEdge>& outline, int row, const float* squaredDistances, DistanceField& field) {
  std::vector<int> windingSteps(field.Size.x);
  for (const OutlineEdge& edge : outline) {
    const EdgeCrossing crossing = CrossAtHeight(edge, field.Corner.y + row + 0.5f);
    if (crossing.Direction == 0) continue;
    // Notes the change at the first column whose center lies past the crossing. A crossing 3.2
    // from the corner gives column 3, with its center at 3.5; one at 3.7 gives column 4.
    windingSteps[static_cast<int>(crossing.X - field.Corner.x + 0.5f)] += crossing.Direction;
  }

  int winding = 0;
  for (int column = 0; column < field.Size.x; ++column) {
    winding += windingSteps[column];
    const float distance = std::sqrt(squaredDistances[column]) / DistanceField::Reach;
    // On the outline this is 128, at full reach 255 inside and 0 outside.
    field.Texels.push_back(std::lround(127.5f + 127.5f * (winding != 0 ? distance : -distance)));
  }
}

}  // namespace

DistanceField DistanceField::FromOutline(const std::vector<OutlineEdge>& outline) {
  if (outline.empty()) return {};

  Vector2 min = outline.front().From;
  Vector2 max = min;
  for (const OutlineEdge& edge : outline) {
    // The ends are enough: in closed contours every start is the end of another edge.
    min = glm::min(min, edge.To);
    max = glm::max(max, edge.To);
  }
  DistanceField field;
  field.Corner = Vector2Int(glm::floor(min)) - Reach;
  field.Size = Vector2Int(glm::ceil(max)) + Reach - field.Corner;

  // Starting at the full reach caps the distances, so texels that no edge touches become exactly 0
  // or 255.
  std::vector<float> squaredDistances(field.Size.x * field.Size.y, Reach * Reach);
  for (const OutlineEdge& edge : outline) {
    // An edge without length has no direction, and measuring it would divide by zero.
    if (edge.From != edge.To && !IsBuried(outline, edge)) MeasureFromEdge(edge, field, squaredDistances);
  }

  field.Texels.reserve(squaredDistances.size());
  for (int row = 0; row < field.Size.y; ++row) FillRow(outline, row, &squaredDistances[row * field.Size.x], field);
  return field;
}

}  // namespace Engine
