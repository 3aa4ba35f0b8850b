/*
 * Boils draw items down to marks: a hash of what is drawn, the pixels it may touch and the pixels
 * it surely covers. The version for a target only turns its space into pixels and hands over to
 * the general one. The questions about hidden and masked areas are then answered from the marks
 * alone, whose order is the order of drawing.
 */
#include "engine/graphics/DrawnMark.h"

#include <algorithm>

#include "engine/graphics/ContentHash.h"
#include "engine/graphics/DrawItem.h"
#include "engine/math/Math.h"

namespace Engine {

std::vector<DrawnMark> MarkItems(std::span<const DrawItem> items, const Matrix4& worldToPixels, const PixelRect& seen) {
  ContentHash common;
  common.Add(std::span<const Matrix4>(&worldToPixels, 1));
  constexpr float FarAway = 1e6f;  // and still a whole number
  const auto toPixels = [&](float x, float y) {
    // Far larger values would not fit the whole numbers that they are cast to below.
    return glm::clamp(Vector2(worldToPixels * Vector4(x, y, 0, 1)), -FarAway, FarAway);
  };

  std::vector<DrawnMark> marks;
  marks.reserve(items.size());
  for (const DrawItem& item : items) {
    ContentHash content(item.State->HashContent(common));
    content.Add(item.Content);

    const auto [least, most] = item.Place;
    const Vector2 corners[] = {toPixels(least.x, least.y), toPixels(least.x, most.y), toPixels(most.x, least.y),
                               toPixels(most.x, most.y)};
    // A turned view can put any of the four corners outermost.
    const Vector2 min = glm::min(glm::min(corners[0], corners[1]), glm::min(corners[2], corners[3]));
    const Vector2 max = glm::max(glm::max(corners[0], corners[1]), glm::max(corners[2], corners[3]));
    // A pixel more on each side, for rounding.
    const PixelRect place{Vector2Int(glm::floor(min)) - 1, Vector2Int(glm::ceil(max)) + 1};
    marks.push_back({.Content = content.Get(),
                     .Place = place.Intersection(seen),
                     .IsMask = item.Mask && item.State->Blend == BlendMode::Invisible,
                     .IsMasked = item.State->Stencil.Comparison != StencilComparison::Always});

    // Once turned, the covered rectangle is no longer upright in pixels, so the mark claims to
    // hide nothing.
    if (item.Hides.IsEmpty() || !IsUpright(worldToPixels)) continue;
    constexpr float Doubt = 1 / 16.0f;  // a pixel whose middle lies so near to an edge may be on either side
    const WorldRect hides =
        WorldRect::Between(toPixels(item.Hides.Min.x, item.Hides.Min.y), toPixels(item.Hides.Max.x, item.Hides.Max.y));
    // Pixel n has its middle at n + 0.5, and the maximum is exclusive. Edges at 2.5 and 7.5 give 3
    // to 7, which leaves out pixels 2 and 7, whose middles lie right on an edge.
    marks.back().Hides = {Vector2Int(glm::ceil(hides.Min - 0.5f + Doubt)),
                          Vector2Int(glm::ceil(hides.Max - 0.5f - Doubt))};
  }
  return marks;
}

std::vector<DrawnMark> MarkItems(std::span<const DrawItem> items, const Matrix4& worldToTarget, Vector2Int targetSize) {
  const Vector3 half(Vector2(targetSize) / 2.0f, 1);
  // For a width of 640, x = -1 lands on 0 and x = 1 on 640.
  const Matrix4 targetToPixels = MakeTransform({Vector2(half), 0}, Quaternion(1, 0, 0, 0), half);
  return MarkItems(items, targetToPixels * worldToTarget, {{0, 0}, targetSize});
}

bool IsHidden(const PixelRect& area, DrawnMarks marks) {
  if (area.IsEmpty()) return true;

  for (size_t number = 0; number < marks.size(); ++number) {
    const PixelRect hidden = area.Intersection(marks[number].Hides);
    if (hidden.IsEmpty()) continue;

    // Earlier marks hid nothing of this area, so only later ones can hide the sides that remain.
    // The list shrinks with each step, which ends the recursion.
    const DrawnMarks others = marks.subspan(number + 1);
    return std::ranges::all_of(area.GetRim(hidden), [&](const PixelRect& side) { return IsHidden(side, others); });
  }
  return false;
}

bool AreMasked(const PixelRect& area, DrawnMarks marks) {
  return std::ranges::any_of(marks, [&](const DrawnMark& mark) { return mark.IsMasked && mark.Place.Touches(area); });
}

}  // namespace Engine
