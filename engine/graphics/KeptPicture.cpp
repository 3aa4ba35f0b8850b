/*
 * Redraws a target only where its shots differ from the picture before. Every shot that isn't left
 * to the scrolling ground becomes a mark for its wipe and one for each item, and comparing them
 * with the last marks gives the changed areas. Ground and backdrop are copied in first, then the
 * shots are drawn over them, with a stencil buffer only where masks count. All this holds only
 * while the target has the version that the last drawing left; otherwise the whole target is
 * drawn.
 */
#include "engine/graphics/KeptPicture.h"

#include <algorithm>

#include "engine/graphics/ContentHash.h"
#include "engine/graphics/Painter.h"

namespace Engine {
namespace {

/// Leaves only those areas that no mask touches, and answers the others.
std::vector<DrawnArea> TakeMasked(std::vector<DrawnArea>& areas, DrawnMarks marks) {
  std::vector<DrawnArea> masked, free;
  for (const DrawnArea& area : areas) {
    PixelRect place;
    for (const DrawnMark& mark : marks) {
      const PixelRect part = mark.IsMasked ? mark.Place.Intersection(area.Place) : PixelRect();
      // One rectangle grows round all masked parts of the area, and what lies round it stays free
      // of the stencil.
      if (!part.IsEmpty()) place = place.IsEmpty() ? part : place.Around(part);
    }
    if (place.IsEmpty()) {
      free.push_back(area);
      continue;
    }
    masked.push_back(area);
    masked.back().Place = place;
    for (const PixelRect& side : area.Place.GetRim(place)) {
      if (side.IsEmpty()) continue;
      free.push_back(area);
      free.back().Place = side;
    }
  }
  areas = std::move(free);
  return masked;
}

}  // namespace

void Shot::DrawOver(GpuTexture& target) {
  const bool usesStencil = List.UsesStencil();
  GpuPass::Begin(target, usesStencil);
  if (Clear == ClearMode::Color) GpuPass::ClearColor(Background);
  if (Clear != ClearMode::Nothing && usesStencil) GpuPass::ClearStencil();
  Painter::Draw(List, WorldToTarget);
  List.Clear();
}

void KeptPicture::Forget() {
  // This relies on a target's version not being 0.
  _versionOfTarget = 0;
  if (_ground) _ground->Forget();
}

bool KeptPicture::Draw(std::span<Shot> shots, GpuTexture& target) {
  // IsScrolling also records the view, and is reached only when there is a ground and the shot can
  // be aligned. There must be at least one shot.
  const bool usesGround =
      _ground && ScrollingPicture::Align(shots.front(), target.GetSize()) && IsScrolling(shots.front().WorldToTarget);
  // With the ground in use, the marks leave out the first shot, so marks from before a switch
  // can't be compared with those after it.
  if (std::exchange(_usesGround, usesGround) != usesGround) Forget();
  return DrawWhereChanged(shots, target);
}

void KeptPicture::DrawWholeLike(const KeptPicture& other, std::span<Shot> shots, GpuTexture& target) {
  Forget();
  // If the other one used its ground, this one needs a ground too, as it is used without a further
  // check.
  _usesGround = other._usesGround;
  DrawWhereChanged(shots, target);
}

bool KeptPicture::IsScrolling(const Matrix4& view) {
  constexpr int Rest = 15;
  Matrix4 slid = _view;
  slid[3].x = view[3].x;
  // With only the new x put into the old view, any difference left is another kind of movement,
  // which ends scrolling at once.
  if (slid != view) {
    _framesAtRest = Rest;
  } else {
    // A step to the side starts the count at 0, so 14 frames at rest still count as scrolling and
    // the 15th doesn't. Short stops thus don't switch the way of drawing.
    _framesAtRest = _view == view ? std::min(_framesAtRest + 1, Rest) : 0;
  }
  _view = view;
  return _framesAtRest < Rest;
}

bool KeptPicture::DrawWhereChanged(std::span<Shot> shots, GpuTexture& target) {
  const Vector2Int size = target.GetSize();
  const PixelRect whole{{0, 0}, size};
  PictureChanges changes(size);
  if (_usesGround) _ground->Draw(shots.front(), size, changes);

  // The flag counts as 1 here and skips the shot that the ground has drawn.
  const std::span<Shot> others = shots.subspan(_usesGround);
  MarkShots(others, size);
  const bool isKnown = target.GetVersion() == _versionOfTarget;
  isKnown ? changes.AddDifferences(_before, _now) : changes.Add(whole);
  // From here on, _before holds the marks of the picture being drawn, and the steps below read
  // them there.
  std::swap(_before, _now);

  std::vector<DrawnArea> drawn;
  if (_backdrop && isKnown && !_usesGround) {
    // Leaves out the wipe mark of the next shot. With 3 and 2 items the first marks are 1 and 5,
    // so the count is 5 - 1 - 1 = 3.
    const size_t count = (others.size() > 1 ? _firstMarks[1] - 1 : _before.size()) - _firstMarks[0];
    drawn = _backdrop->Take(changes, others[0], DrawnMarks(_before).subspan(_firstMarks[0], count), size);
  }
  for (const PixelRect& area : changes.GetAreas()) drawn.push_back({.Place = area});
  if (drawn.empty()) return false;

  // Copies come first, as each waits until all that was drawn before it is done.
  GpuPass::Begin(target, /*withStencil=*/false);
  for (const DrawnArea& area : drawn) {
    if (_usesGround) _ground->CopyTo(area.Place);
    if (area.Shown) _backdrop->CopyTo(area.Place);
  }

  // A stencil buffer makes drawing slower, so only areas with masks get one.
  std::vector<DrawnArea> masked = TakeMasked(drawn, _before);
  for (const bool areMasked : {false, true}) {
    std::vector<DrawnArea>& areas = areMasked ? masked : drawn;
    if (areas.empty()) continue;
    GpuPass::Begin(target, areMasked);
    DrawWithin(areas, others);
  }
  // Read after the last pass, so that our own drawing isn't taken for somebody else's.
  _versionOfTarget = target.GetVersion();
  return true;
}

void KeptPicture::DrawWithin(std::span<DrawnArea> areas, std::span<Shot> shots) {
  for (size_t number = 0; number < shots.size(); ++number) {
    Shot& shot = shots[number];
    // Runs on through the later shots, so what they cover or mask counts for this one as well.
    const DrawnMarks marks = DrawnMarks(_before).subspan(_firstMarks[number]);
    for (DrawnArea& area : areas) {
      area.WorldToTarget = shot.WorldToTarget;
      // The numbers in Shown refer to items of the first shot only.
      if (number > 0) area.Shown = nullptr;
      // Wiping would destroy what the backdrop has copied in, and is wasted where later drawings
      // cover the whole area.
      const bool wipesColor = shot.Clear == ClearMode::Color && !area.Shown && !IsHidden(area.Place, marks);
      area.UsesMasks = AreMasked(area.Place, marks);
      const bool wipesStencil = shot.Clear != ClearMode::Nothing && area.UsesMasks;
      if (wipesColor || wipesStencil) GpuPass::LimitTo(area.Place);
      if (wipesColor) GpuPass::ClearColor(shot.Background);
      if (wipesStencil) GpuPass::ClearStencil();
    }
    Painter::DrawWithin(shot.List, marks, areas);
  }
}

void KeptPicture::MarkShots(std::span<Shot> shots, Vector2Int size) {
  _now.clear();
  _firstMarks.clear();
  for (Shot& shot : shots) {
    ContentHash wiping;
    wiping.Add(uint64_t(shot.Clear));
    if (shot.Clear == ClearMode::Color) wiping.Add(std::span<const Color>(&shot.Background, 1));
    // Covers the whole target, so another way of wiping or another background redraws everything.
    // It hides nothing itself.
    _now.push_back({wiping.Get(), {{0, 0}, size}, {}});
    _firstMarks.push_back(_now.size());
    const std::vector<DrawnMark> marks = MarkItems(shot.List.GetItems(), shot.WorldToTarget, size);
    _now.insert(_now.end(), marks.begin(), marks.end());
  }
}

}  // namespace Engine
