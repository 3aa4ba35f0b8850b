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
      if (both.GetArea() > areas[one].GetArea() + areas[other].GetArea() + WorthOnePlaceLess) continue;

      // All that it meets must lie inside it, as areas don't overlap.
      const auto sticksOut = [&](const PixelRect& area) { return both.Touches(area) && !both.Contains(area); };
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
  _squares.Unmark(place);
  _taken.insert(_taken.end(), areas.begin(), areas.end());
  return areas;
}

std::vector<PixelRect> PictureChanges::GetAreasWithin(const PixelRect& place) const {
  std::vector<PixelRect> areas = _squares.FindMarked(place);
  while (JoinTwo(areas, _taken)) continue;
  return areas;
}

}  // namespace Engine
