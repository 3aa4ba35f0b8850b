/*
 * Remembers in a grid of squares how much of a place is hidden. After Reset, each picture from
 * front to back goes through FindSeen and then Hide; the other way round it would hide itself.
 * FindSeen rounds outwards to squares and Hide inwards, so a square that is covered in part still
 * counts as seen.
 */
#include "engine/graphics/SeenSquares.h"

#include <algorithm>

namespace Engine {

void SeenSquares::Reset(const PixelRect& place) {
  _place = place;
  const Vector2Int count = FindSquares(place).Max;
  _columns = count.x;
  _isHidden.assign(size_t(count.x) * count.y, false);
}

PixelRect SeenSquares::FindSquares(const PixelRect& part) const {
  const PixelRect inside = part.Moved(-_place.Min);
  // The end is rounded up: pixels 20 to 33 touch the squares 1 to 3, the end not included. Callers
  // cut the part to the place first, so nothing is negative.
  return {inside.Min / Side, (inside.Max + Side - 1) / Side};
}

const std::vector<PixelRect>& SeenSquares::FindSeen(const PixelRect& picture) {
  _seen.clear();
  const PixelRect part = picture.Intersection(_place);
  if (part.IsEmpty()) return _seen;

  const auto [first, end] = FindSquares(part);
  for (int y = first.y; y < end.y; ++y) {
    const auto row = _isHidden.begin() + ptrdiff_t(y) * _columns;
    for (int x = first.x; x < end.x; ++x) {
      const int start = x;
      while (x < end.x && !row[x]) ++x;
      if (x == start) continue;

      const PixelRect run = PixelRect{Vector2Int(start, y) * Side, Vector2Int(x, y + 1) * Side}.Moved(_place.Min);
      // A run as wide as a rectangle that ends just where it begins makes that one taller, so
      // equal rows become one rectangle.
      const auto below = std::ranges::find_if(_seen, [&](const PixelRect& other) {
        return other.Max.y == run.Min.y && other.Min.x == run.Min.x && other.Max.x == run.Max.x;
      });
      below == _seen.end() ? _seen.push_back(run) : void(below->Max.y = run.Max.y);
    }
  }
  // Whole squares may reach past the picture, so they are cut back to it.
  for (PixelRect& seen : _seen) seen = seen.Intersection(part);
  return _seen;
}

void SeenSquares::Hide(const PixelRect& part) {
  PixelRect inside = part.Intersection(_place);
  if (inside.IsEmpty()) return;

  // The last squares may stick out of the place.
  if (inside.Max.x == _place.Max.x) inside.Max.x += Side;
  if (inside.Max.y == _place.Max.y) inside.Max.y += Side;
  inside = inside.Moved(-_place.Min);
  // In a place 40 wide the last square spans 32 to 48. Hiding up to 40 was widened to 56, which
  // gives the end 3 and includes it. In a place 32 wide the same step gives 3 for only 2 columns,
  // hence the minimum below.
  const Vector2Int first = (inside.Min + Side - 1) / Side;
  const Vector2Int end = glm::min(inside.Max / Side, FindSquares(_place).Max);
  for (int y = first.y; y < end.y; ++y) {
    const auto row = _isHidden.begin() + ptrdiff_t(y) * _columns;
    // A part without a whole square has its first behind its end: 17 to 30 gives 2 and 1.
    if (first.x < end.x) std::fill(row + first.x, row + end.x, true);
  }
}

}  // namespace Engine
