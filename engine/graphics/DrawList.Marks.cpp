/*
 * Describes each item that is left after DropHidden by a content number and whole-pixel
 * rectangles. The number chains the transform, the state and the triangles, so a change to one of
 * them changes it. Marks are appended in item order and DrawParts looks them up by item number, so
 * `marks` should come in empty.
 */
#include "engine/graphics/DrawList.h"

#include "engine/graphics/ContentHash.h"

namespace Engine {

void DrawList::Mark(const Matrix4& worldToPixels, const PixelRect& seen, std::vector<DrawnMark>& marks) {
  DropHidden();

  ContentHash common;
  common.Add(std::span<const Matrix4>(&worldToPixels, 1));
  static std::vector<uint64_t> states;
  states.clear();
  for (const DrawState& state : _states) states.push_back(state.HashContent(common));

  // Clamped before the conversion to int, which is undefined for floats out of its range.
  constexpr float FarAway = 1e6f;  // and still a whole number
  const bool isUpright = worldToPixels[0].y == 0 && worldToPixels[1].x == 0;
  const auto toPixels = [&](float x, float y) {
    return glm::clamp(Vector2(worldToPixels * Vector4(x, y, 0, 1)), -FarAway, FarAway);
  };
  for (const Item& item : _items) {
    ContentHash content(states[item.State]);
    content.Add(item.Content);

    const Vector4& box = item.Covered;
    const Vector2 corners[] = {toPixels(box.x, box.y), toPixels(box.x, box.w), toPixels(box.z, box.y),
                               toPixels(box.z, box.w)};
    // All four corners count, since a turned view can make any of them the outermost.
    const Vector2 min = glm::min(glm::min(corners[0], corners[1]), glm::min(corners[2], corners[3]));
    const Vector2 max = glm::max(glm::max(corners[0], corners[1]), glm::max(corners[2], corners[3]));
    // A pixel more on each side, for rounding.
    const PixelRect place{Vector2Int(glm::floor(min)) - 1, Vector2Int(glm::ceil(max)) + 1};
    const DrawState& state = _states[item.State];
    marks.push_back({.Content = content.Get(),
                     .Place = place.Intersection(seen),
                     .IsMask = state.Stencil.Change != StencilChange::Keep && state.Blend == BlendMode::Invisible,
                     .IsMasked = state.Stencil.Comparison != StencilComparison::Always});

    if (item.Hides == Vector4() || !isUpright) continue;
    constexpr float Doubt = 1 / 16.0f;  // a pixel whose middle lies so near to an edge may be on either side
    // Pixel 2 has its middle at 2.5. Edges at 2.5 and 5.5 give ceil(2.0625) = 3 and ceil(4.9375) =
    // 5, so only pixels 3 and 4 are surely hidden.
    const Vector2 corner = toPixels(item.Hides.x, item.Hides.y), other = toPixels(item.Hides.z, item.Hides.w);
    marks.back().Hides = {Vector2Int(glm::ceil(glm::min(corner, other) - 0.5f + Doubt)),
                          Vector2Int(glm::ceil(glm::max(corner, other) - 0.5f - Doubt))};
  }
}

}  // namespace Engine
