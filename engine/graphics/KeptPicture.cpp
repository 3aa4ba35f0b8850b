#include "engine/graphics/KeptPicture.h"

#include <algorithm>

#include "engine/graphics/ContentHash.h"

namespace Engine {
namespace {

using Marks = std::span<const DrawnMark>;

bool IsSameMark(const DrawnMark& one, const DrawnMark& other) { return one.Content == other.Content; }

/// The most marks that both hold in the same order: for each of `now` its number in `before`, or -1.
std::vector<int> MatchInOrder(Marks before, Marks now) {
  std::vector<std::pair<uint64_t, int>> known;
  for (size_t number = 0; number < before.size(); ++number) known.emplace_back(before[number].Content, number);
  std::ranges::sort(known);

  // The longest rising run among the numbers: `ends[length]` is where the run of that length ends that ends lowest.
  std::vector<int> partners(now.size(), -1), earlier(now.size(), -1), ends;
  for (int number = 0; number < std::ssize(now); ++number) {
    const auto found = std::ranges::lower_bound(known, std::pair(now[number].Content, 0));
    if (found == known.end() || found->first != now[number].Content) continue;
    partners[number] = found->second;
    known.erase(found);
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

/// Whether nothing of an area is left to see when all has been drawn.
bool IsHidden(const PixelRect& area, Marks marks) {
  if (area.IsEmpty()) return true;

  for (size_t number = 0; number < marks.size(); ++number) {
    const PixelRect hidden = area.Intersection(marks[number].Hides);
    if (hidden.IsEmpty()) continue;

    const Marks others = marks.subspan(number + 1);
    return IsHidden({area.Min, {area.Max.x, hidden.Min.y}}, others) &&
           IsHidden({{area.Min.x, hidden.Max.y}, area.Max}, others) &&
           IsHidden({{area.Min.x, hidden.Min.y}, {hidden.Min.x, hidden.Max.y}}, others) &&
           IsHidden({{hidden.Max.x, hidden.Min.y}, {area.Max.x, hidden.Max.y}}, others);
  }
  return false;
}

/// A target in squares, of which some have changed.
class ChangedSquares {
 public:
  explicit ChangedSquares(Vector2Int size)
      : _size(size), _count((size + Side - 1) / Side), _isChanged(size_t(_count.x) * _count.y) {}

  void Add(const PixelRect& place) {
    if (place.IsEmpty()) return;
    const Vector2Int first = place.Min / Side, end = (place.Max + Side - 1) / Side;
    for (int y = first.y; y < end.y; ++y) {
      std::fill_n(_isChanged.begin() + y * _count.x + first.x, end.x - first.x, true);
    }
  }

  /// Rows of squares, and those joined that lie over each other.
  std::vector<PixelRect> GetAreas() const {
    std::vector<PixelRect> areas;
    for (int y = 0; y < _count.y; ++y) {
      for (int x = 0; x < _count.x; ++x) {
        const int start = x;
        while (x < _count.x && _isChanged[y * _count.x + x]) ++x;
        if (x == start) continue;

        const PixelRect row{Vector2Int(start, y) * Side, glm::min(Vector2Int(x, y + 1) * Side, _size)};
        const auto below = std::ranges::find_if(areas, [&](const PixelRect& area) {
          return area.Max.y == row.Min.y && area.Min.x == row.Min.x && area.Max.x == row.Max.x;
        });
        below == areas.end() ? areas.push_back(row) : void(below->Max.y = row.Max.y);
      }
    }
    while (JoinTwo(areas)) continue;
    return areas;
  }

 private:
  static constexpr int Side = 16;
  /// To draw so many pixels more is cheaper than to draw in one more place.
  static constexpr int WorthOnePlaceLess = 4096;

  static bool JoinTwo(std::vector<PixelRect>& areas) {
    for (size_t one = 0; one < areas.size(); ++one) {
      for (size_t other = one + 1; other < areas.size(); ++other) {
        const PixelRect both = areas[one].Around(areas[other]);
        if (both.CountPixels() > areas[one].CountPixels() + areas[other].CountPixels() + WorthOnePlaceLess) continue;

        // All that it meets must lie inside it, as areas don't overlap.
        const auto sticksOut = [&](const PixelRect& area) { return both.Touches(area) && both.Around(area) != both; };
        if (std::ranges::any_of(areas, sticksOut)) continue;
        std::erase_if(areas, [&](const PixelRect& area) { return both.Touches(area); });
        areas.push_back(both);
        return true;
      }
    }
    return false;
  }

  Vector2Int _size;
  Vector2Int _count;
  std::vector<char> _isChanged;
};

}  // namespace

void Shot::DrawOver(GpuTexture& target) {
  GpuPass::Begin(target);
  if (Clear == ClearMode::Color) GpuPass::ClearColor(Background);
  if (Clear != ClearMode::Nothing) GpuPass::ClearStencil();
  List.Submit(WorldToTarget);
}

bool KeptPicture::Draw(std::span<Shot> shots, GpuTexture& target) {
  const Vector2Int size = target.GetSize();
  MarkShots(shots, size);
  const bool isKnown = target.GetVersion() == _versionOfTarget;
  const std::vector<PixelRect> areas = isKnown ? FindChanges(size) : std::vector{PixelRect{{0, 0}, size}};
  std::swap(_before, _now);
  if (areas.empty()) return false;

  const bool usesStencil = std::ranges::any_of(shots, [](const Shot& shot) { return shot.List.UsesStencil(); });
  GpuPass::Begin(target);
  for (size_t number = 0; number < shots.size(); ++number) {
    Shot& shot = shots[number];
    const Marks marks = Marks(_before).subspan(_firstMarks[number]);
    for (const PixelRect& area : areas) {
      const bool wipesColor = shot.Clear == ClearMode::Color && !IsHidden(area, marks);
      const bool wipesStencil = shot.Clear != ClearMode::Nothing && usesStencil;
      if (wipesColor || wipesStencil) GpuPass::LimitTo(area);
      if (wipesColor) GpuPass::ClearColor(shot.Background);
      if (wipesStencil) GpuPass::ClearStencil();
    }
    shot.List.DrawWithin(areas, marks, shot.WorldToTarget);
  }
  _versionOfTarget = target.GetVersion();
  return true;
}

void KeptPicture::MarkShots(std::span<Shot> shots, Vector2Int size) {
  _now.clear();
  _firstMarks.clear();
  for (Shot& shot : shots) {
    ContentHash wiping;
    wiping.Add(uint64_t(shot.Clear));
    if (shot.Clear == ClearMode::Color) wiping.Add(std::span<const Color>(&shot.Background, 1));
    _now.push_back({wiping.Get(), {{0, 0}, size}});
    _firstMarks.push_back(_now.size());
    shot.List.Mark(shot.WorldToTarget, size, _now);
  }
}

// Where only drawings lie that were there before, in the same order, the picture can't have changed.
std::vector<PixelRect> KeptPicture::FindChanges(Vector2Int size) {
  Marks before = _before, now = _now;
  while (!before.empty() && !now.empty() && IsSameMark(before.front(), now.front())) {
    before = before.subspan(1);
    now = now.subspan(1);
  }
  while (!before.empty() && !now.empty() && IsSameMark(before.back(), now.back())) {
    before = before.first(before.size() - 1);
    now = now.first(now.size() - 1);
  }
  if (before.empty() && now.empty()) return {};

  ChangedSquares squares(size);
  std::vector<bool> stays(before.size());
  const std::vector<int> matches = MatchInOrder(before, now);
  for (size_t number = 0; number < now.size(); ++number) {
    matches[number] < 0 ? squares.Add(now[number].Place) : void(stays[matches[number]] = true);
  }
  for (size_t number = 0; number < before.size(); ++number) {
    if (!stays[number]) squares.Add(before[number].Place);
  }
  return squares.GetAreas();
}

}  // namespace Engine
