#include "engine/graphics/Squares.h"

#include <algorithm>
#include <functional>

namespace Engine {

Squares::Squares(const PixelRect& place, bool areMarked) : _place(place) {
  const Vector2Int count = Find(place).Max;
  _columns = count.x;
  _isMarked.assign(size_t(count.x) * count.y, areMarked);
}

PixelRect Squares::Find(const PixelRect& part) const {
  const PixelRect inside = part.Intersection(_place).Moved(-_place.Min);
  return inside.IsEmpty() ? PixelRect() : PixelRect{inside.Min / Side, (inside.Max + Side - 1) / Side};
}

void Squares::Mark(const PixelRect& part) {
  const auto [first, end] = Find(part);
  for (int y = first.y; y < end.y; ++y) std::fill_n(&_isMarked[y * _columns + first.x], end.x - first.x, true);
}

void Squares::Mark(const Squares& others) {
  std::ranges::transform(_isMarked, others._isMarked, _isMarked.begin(), std::bit_or());
}

void Squares::Unmark(const PixelRect& part) {
  PixelRect inside = part.Intersection(_place);
  if (inside.IsEmpty()) return;

  // The last squares may stick out of the place.
  if (inside.Max.x == _place.Max.x) inside.Max.x += Side;
  if (inside.Max.y == _place.Max.y) inside.Max.y += Side;
  inside = inside.Moved(-_place.Min);
  const Vector2Int first = (inside.Min + Side - 1) / Side, end = glm::min(inside.Max / Side, Find(_place).Max);
  for (int y = first.y; y < end.y && first.x < end.x; ++y) {
    std::fill_n(&_isMarked[y * _columns + first.x], end.x - first.x, false);
  }
}

int Squares::CountMarked() const { return static_cast<int>(std::ranges::count(_isMarked, true)); }

bool Squares::IsAnyMarked(const PixelRect& part) const {
  const auto [first, end] = Find(part);
  for (int y = first.y; y < end.y; ++y) {
    const auto row = _isMarked.begin() + y * _columns;
    if (std::find(row + first.x, row + end.x, true) != row + end.x) return true;
  }
  return false;
}

/// Rows of squares, and those joined that lie over each other.
std::vector<PixelRect> Squares::FindMarked(const PixelRect& part) const {
  std::vector<PixelRect> rects;
  const auto [first, end] = Find(part);
  for (int y = first.y; y < end.y; ++y) {
    const auto row = _isMarked.begin() + y * _columns, last = row + end.x;
    for (auto start = std::find(row + first.x, last, true); start != last;) {
      const auto stop = std::find(start, last, false);
      const PixelRect run =
          PixelRect{Vector2Int(start - row, y) * Side, Vector2Int(stop - row, y + 1) * Side}.Moved(_place.Min);
      start = std::find(stop, last, true);
      const auto below = std::ranges::find_if(rects, [&](const PixelRect& rect) {
        return rect.Max.y == run.Min.y && rect.Min.x == run.Min.x && rect.Max.x == run.Max.x;
      });
      below == rects.end() ? rects.push_back(run) : void(below->Max.y = run.Max.y);
    }
  }
  for (PixelRect& rect : rects) rect = rect.Intersection(part).Intersection(_place);
  return rects;
}

}  // namespace Engine
