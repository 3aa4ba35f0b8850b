/*
 * Finds the places of the picture that change again and again and keeps the still drawings there
 * in a texture, repainting only the squares of it that differ. Take, called frame by frame,
 * gathers changes over periods, now and then derives nests from them, and splits the drawings of
 * each changed nest into resting and moving. Once a nest has settled, Paint brings the texture up
 * to date, and Take answers areas where just the moving drawings are left. Paint begins a pass of
 * its own, so Take belongs before the target's pass and CopyTo inside it.
 */
#include "engine/graphics/Backdrop.h"

#include <algorithm>

#include "engine/graphics/ContentHash.h"
#include "engine/graphics/KeptPicture.h"
#include "engine/graphics/Painter.h"

namespace Engine {
namespace {

/// Frames in which nothing more has begun to move.
constexpr int OftenEnough = 4;

}  // namespace

std::vector<DrawnArea> Backdrop::Take(PictureChanges& changes, Shot& shot, DrawnMarks marks, Vector2Int size) {
  // Nests hold only for one size, view and background. Frame 0 then starts a new period below,
  // which also gives _recent the new size.
  if (_recent.GetSquares().GetPlace().Max != size || shot.WorldToTarget != _view || shot.Background != _background) {
    _view = shot.WorldToTarget;
    _background = shot.Background;
    _nests.clear();
    _frame = 0;
  }
  constexpr int Period = 30, Lifetime = 10 * Period, MuchAFrame = 3000;
  // FindNests reads what the ended period left in _recent and _earlier, so it must run before both
  // are replaced. More than 3000 * 30 = 90000 pixels changed outside the nests bring it on, or the
  // 300th frame.
  if (_frame % Period == 0) {
    // Places that move are sought anew now and then, since some have come to rest.
    if (_frame > 0 && (_changedOutside > MuchAFrame * Period || _frame % Lifetime == 0)) FindNests(marks);
    _changedOutside = 0;
    _recent = PictureChanges(size);
    _earlier.clear();
    for (const DrawnMark& mark : marks) _earlier.push_back(mark.Content);
    std::ranges::sort(_earlier);
  }
  ++_frame;
  _recent.Add(changes.GetSquares());

  std::vector<DrawnArea> areas;
  Squares outside = changes.GetSquares();
  for (Nest& nest : _nests) {
    if (!changes.GetSquares().IsAnyMarked(nest.Place)) continue;

    const bool isUnchanged = FindResting(nest, marks);
    nest.TimesUnchanged = isUnchanged ? nest.TimesUnchanged + 1 : 0;
    if (!isUnchanged) nest.IsPainted = false;
    // A nest where nothing rests saves no drawing. Its changes still count as outside and so can
    // bring on a new search.
    if (nest.Resting.empty()) continue;
    outside.Unmark(nest.Place);
    if (nest.TimesUnchanged < OftenEnough) continue;
    if (!std::exchange(nest.IsPainted, true)) Paint(nest, shot, marks);
    // Shown points into the nest, so the areas hold only until the next Take.
    for (const PixelRect& area : changes.TakeAreas(nest.Place)) areas.push_back({.Place = area, .Shown = &nest.Moves});
  }
  _changedOutside += outside.CountMarked() * Squares::Side * Squares::Side;
  return areas;
}

// Needs the picture, which Paint has made by the time Take answers an area.
void Backdrop::CopyTo(const PixelRect& part) const { GpuPass::Copy(*_picture, part, part.Min); }

void Backdrop::FindNests(DrawnMarks marks) {
  _nests.clear();
  for (const PixelRect& place : _recent.GetAreas()) {
    Nest& nest = _nests.emplace_back(Nest{.Place = place});
    for (const DrawnMark& mark : marks) {
      const bool isOld = std::ranges::binary_search(_earlier, mark.Content);
      if (isOld && mark.Place.Touches(place)) nest.Resting.push_back(mark.Content);
    }
    FindResting(nest, marks);
    // One short of enough: if the Take that called this finds the nest unchanged, 3 + 1 = 4 lets
    // it paint at once.
    nest.TimesUnchanged = OftenEnough - 1;
  }
}

// Walks the drawings and the old Resting list side by side. With A, B, C resting and A, X, C
// drawn, X isn't found and moves; C still rests if it is clear of X. The list can only shrink
// here, so what has dropped out stays out until FindNests.
bool Backdrop::FindResting(Nest& nest, DrawnMarks marks) const {
  std::vector<uint64_t> resting;
  Squares moving(_recent.GetSquares().GetPlace());
  nest.Moves.assign(marks.size(), false);
  auto next = nest.Resting.begin();
  for (size_t number = 0; number < marks.size(); ++number) {
    const DrawnMark& mark = marks[number];
    const PixelRect place = mark.Place.Intersection(nest.Place);
    if (place.IsEmpty()) continue;

    if (mark.IsMask) {
      nest.Moves[number] = true;
      continue;
    }
    constexpr ptrdiff_t MostGoneAtOnce = 16;
    const auto end = next + std::min(nest.Resting.end() - next, MostGoneAtOnce);
    const auto known = std::find(next, end, mark.Content);
    // What lies over something moving has to be painted after it, so it moves too and marks its
    // own place in turn.
    if (known == end || mark.IsMasked || moving.IsAnyMarked(place)) {
      nest.Moves[number] = true;
      moving.Mark(place);
    } else {
      resting.push_back(mark.Content);
      next = known + 1;
    }
  }
  // The new list is picked from the old one in order, so equal length means equal contents.
  const bool isUnchanged = resting.size() == nest.Resting.size();
  nest.Resting = std::move(resting);
  return isUnchanged;
}

void Backdrop::Paint(const Nest& nest, Shot& shot, DrawnMarks marks) {
  const PixelRect& whole = _recent.GetSquares().GetPlace();
  const Vector2Int size = whole.Max;
  const Vector2Int counts = _recent.GetSquares().Find(whole).Max;
  if (!_picture || _picture->GetSize() != size) {
    _picture = std::make_unique<GpuTexture>(size, PixelFormat::Rgba, nullptr);
    _painted.assign(size_t(counts.x) * counts.y, 0);
  }

  // The background goes into each hash first, so a new background repaints even squares where
  // nothing rests.
  ContentHash empty;
  empty.Add(std::span<const Color>(&shot.Background, 1));
  static std::vector<ContentHash> resting;
  resting.assign(_painted.size(), empty);
  const auto forEachSquare = [&](const PixelRect& place, auto&& take) {
    const auto [from, to] = _recent.GetSquares().Find(place);
    for (int y = from.y; y < to.y; ++y) {
      for (int x = from.x; x < to.x; ++x) take(size_t(y) * counts.x + x, Vector2Int(x, y) * Squares::Side);
    }
  };
  std::vector<char> rests = nest.Moves;
  for (size_t number = 0; number < marks.size(); ++number) {
    rests[number] = !nest.Moves[number];
    const PixelRect place = marks[number].Place.Intersection(nest.Place);
    if (!rests[number] || place.IsEmpty()) continue;
    forEachSquare(place, [&](size_t square, Vector2Int) { resting[square].Add(marks[number].Content); });
  }
  PictureChanges changes(size);
  forEachSquare(nest.Place, [&](size_t square, Vector2Int corner) {
    // Stores the new hash and skips the square if the picture already holds the same, even from an
    // earlier nest.
    if (std::exchange(_painted[square], resting[square].Get()) == resting[square].Get()) return;
    changes.Add({corner, corner + Squares::Side});
  });

  std::vector<DrawnArea> areas;
  for (const PixelRect& area : changes.GetAreas()) {
    areas.push_back({.Place = area, .WorldToTarget = shot.WorldToTarget, .Shown = &rests});
  }
  if (areas.empty()) return;

  // No stencil is needed, as FindResting counts masks and masked drawings in the nest as moving.
  GpuPass::Begin(*_picture, /*withStencil=*/false);
  for (const DrawnArea& area : areas) {
    GpuPass::LimitTo(area.Place);
    GpuPass::ClearColor(shot.Background);
  }
  Painter::DrawWithin(shot.List, marks, areas);
}

}  // namespace Engine
