#include "engine/graphics/PictureChanges.h"

#include <algorithm>
#include <utility>

namespace Engine {
namespace {

/// To draw so many pixels more is cheaper than to draw in one more place.
constexpr int WorthOnePlaceLess = 10000;

bool IsSameMark(const DrawnMark& one, const DrawnMark& other) { return one.Content == other.Content; }

/// The most marks that both hold in the same order: for each of `now` its number in `before`, or -1.
std::vector<int> MatchInOrder(DrawnMarks before, DrawnMarks now) {
  constexpr int Taken = -1;
  std::vector<std::pair<uint64_t, int>> known;
  known.reserve(before.size());
  for (size_t number = 0; number < before.size(); ++number) known.emplace_back(before[number].Content, number);
  std::ranges::sort(known);

  // The longest rising run among the numbers: `ends[length]` is where the run of that length ends that ends lowest.
  std::vector<int> partners(now.size(), -1), earlier(now.size(), -1), ends;
  for (int number = 0; number < std::ssize(now); ++number) {
    const auto found = std::ranges::lower_bound(known, std::pair(now[number].Content, 0));
    if (found == known.end() || found->first != now[number].Content) continue;
    partners[number] = std::exchange(found->second, Taken);
    const auto longer = std::ranges::lower_bound(ends, partners[number], {}, [&](int end) { return partners[end]; });
    if (longer != ends.begin()) earlier[number] = *std::prev(longer);
    longer == ends.end() ? ends.push_back(number) : void(*longer = number);
  }

  std::vector<int> matches(now.size(), -1);
  for (int number = ends.empty() ? -1 : ends.back(); number >= 0; number = earlier[number]) {
    matches[number] = partners[number];
  }
  return matches;
}

bool JoinTwo(std::vector<PixelRect>& areas, const std::vector<PixelRect>& taken) {
  for (size_t one = 0; one < areas.size(); ++one) {
    for (size_t other = one + 1; other < areas.size(); ++other) {
      const PixelRect both = areas[one].Around(areas[other]);
      if (both.CountPixels() > areas[one].CountPixels() + areas[other].CountPixels() + WorthOnePlaceLess) continue;

      // All that it meets must lie inside it, as areas don't overlap.
      const auto sticksOut = [&](const PixelRect& area) { return both.Touches(area) && both.Around(area) != both; };
      const auto touches = [&](const PixelRect& area) { return both.Touches(area); };
      if (std::ranges::any_of(areas, sticksOut) || std::ranges::any_of(taken, touches)) continue;
      std::erase_if(areas, touches);
      areas.push_back(both);
      return true;
    }
  }
  return false;
}

}  // namespace

bool IsHidden(const PixelRect& area, DrawnMarks marks) {
  if (area.IsEmpty()) return true;

  for (size_t number = 0; number < marks.size(); ++number) {
    const PixelRect hidden = area.Intersection(marks[number].Hides);
    if (hidden.IsEmpty()) continue;

    const DrawnMarks others = marks.subspan(number + 1);
    return IsHidden({area.Min, {area.Max.x, hidden.Min.y}}, others) &&
           IsHidden({{area.Min.x, hidden.Max.y}, area.Max}, others) &&
           IsHidden({{area.Min.x, hidden.Min.y}, {hidden.Min.x, hidden.Max.y}}, others) &&
           IsHidden({{hidden.Max.x, hidden.Min.y}, {area.Max.x, hidden.Max.y}}, others);
  }
  return false;
}

bool AreMasked(const PixelRect& area, DrawnMarks marks) {
  return std::ranges::any_of(marks, [&](const DrawnMark& mark) { return mark.IsMasked && mark.Place.Touches(area); });
}

PictureChanges::PictureChanges(Vector2Int size)
    : _size(size), _count((size + Side - 1) / Side), _isChanged(size_t(_count.x) * _count.y) {}

void PictureChanges::Add(const PixelRect& place) {
  const PixelRect seen = place.Intersection({{0, 0}, _size});
  if (seen.IsEmpty()) return;

  const auto [first, end] = FindSquares(seen);
  for (int y = first.y; y < end.y; ++y) {
    std::fill_n(_isChanged.begin() + y * _count.x + first.x, end.x - first.x, true);
  }
}

// Several squares at a time: this and the next are done with thousands in each frame.
[[gnu::optimize("O3")]] void PictureChanges::Add(const PictureChanges& others) {
  const char* other = others._isChanged.data();
  for (char& isChanged : _isChanged) isChanged |= *other++;
}

[[gnu::optimize("O3")]] int PictureChanges::CountPixels() const {
  int count = 0;
  for (char isChanged : _isChanged) count += isChanged;
  return Side * Side * count;
}

bool PictureChanges::Touch(const PixelRect& place) const {
  const auto [first, end] = FindSquares(place);
  for (int y = first.y; y < end.y; ++y) {
    const auto row = _isChanged.begin() + y * _count.x;
    if (std::find(row + first.x, row + end.x, true) != row + end.x) return true;
  }
  return false;
}

void PictureChanges::AddDifferences(DrawnMarks before, DrawnMarks now, Vector2Int origin) {
  while (!before.empty() && !now.empty() && IsSameMark(before.front(), now.front())) {
    before = before.subspan(1);
    now = now.subspan(1);
  }
  while (!before.empty() && !now.empty() && IsSameMark(before.back(), now.back())) {
    before = before.first(before.size() - 1);
    now = now.first(now.size() - 1);
  }

  std::vector<bool> stays(before.size());
  const std::vector<int> matches = MatchInOrder(before, now);
  for (size_t number = 0; number < now.size(); ++number) {
    matches[number] < 0 ? Add(now[number].Place.Moved(-origin)) : void(stays[matches[number]] = true);
  }
  for (size_t number = 0; number < before.size(); ++number) {
    if (!stays[number]) Add(before[number].Place.Moved(-origin));
  }
}

std::vector<PixelRect> PictureChanges::TakeAreas(const PixelRect& place) {
  std::vector<PixelRect> areas = GetAreasWithin(place);
  const auto [first, end] = FindSquares(place);
  for (int y = first.y; y < end.y; ++y) {
    std::fill_n(_isChanged.begin() + y * _count.x + first.x, end.x - first.x, false);
  }
  _taken.insert(_taken.end(), areas.begin(), areas.end());
  return areas;
}

PixelRect PictureChanges::FindSquares(const PixelRect& place) {
  return {place.Min / Side, (place.Max + Side - 1) / Side};
}

/// Rows of squares, and those joined that lie over each other.
std::vector<PixelRect> PictureChanges::GetAreasWithin(const PixelRect& place) const {
  std::vector<PixelRect> areas;
  const auto [first, end] = FindSquares(place);
  for (int y = first.y; y < end.y; ++y) {
    const auto squares = _isChanged.begin() + y * _count.x, last = squares + end.x;
    for (auto start = std::find(squares + first.x, last, true); start != last;) {
      const auto stop = std::find(start, last, false);
      const PixelRect row{Vector2Int(start - squares, y) * Side,
                          glm::min(Vector2Int(stop - squares, y + 1) * Side, _size)};
      start = std::find(stop, last, true);
      const auto below = std::ranges::find_if(areas, [&](const PixelRect& area) {
        return area.Max.y == row.Min.y && area.Min.x == row.Min.x && area.Max.x == row.Max.x;
      });
      below == areas.end() ? areas.push_back(row) : void(below->Max.y = row.Max.y);
    }
  }
  while (JoinTwo(areas, _taken)) continue;
  return areas;
}

}  // namespace Engine
