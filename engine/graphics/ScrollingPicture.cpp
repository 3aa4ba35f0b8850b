/*
 * Keeps a camera's view in a texture two screens wide and repaints only what has changed or
 * scrolled into view. Align comes first and snaps the view, so that pixels of the world and of the
 * screen coincide. Draw then brings the strips up to date and remembers the view and its marks,
 * and CopyTo relies on both to carry parts to the target. Drawing and copying share the mapping in
 * ForEachStrip, so they meet at the same place in the texture.
 */
#include "engine/graphics/ScrollingPicture.h"

#include <algorithm>

#include "engine/graphics/GraphicsDevice.h"
#include "engine/graphics/KeptPicture.h"
#include "engine/graphics/Painter.h"
#include "engine/math/Math.h"

namespace Engine {
namespace {

Vector2Int GetSizeOfStrips(Vector2Int screenSize) { return {2 * screenSize.x, screenSize.y}; }

/// Of the screen's pixels for a unit of the target.
Vector2 GetHalfSize(Vector2Int screenSize) { return Vector2(screenSize) / 2.0f; }

}  // namespace

bool ScrollingPicture::Align(Shot& shot, Vector2Int screenSize) {
  Matrix4& view = shot.WorldToTarget;
  const bool isMirrored = view[0].x <= 0 || view[1].y <= 0;
  if (shot.Clear != ClearMode::Color || !IsUpright(view) || isMirrored) return false;
  if (GetSizeOfStrips(screenSize).x > GraphicsDevice::GetMaximumTextureSize()) return false;

  const float half = GetHalfSize(screenSize).x;
  // Rounds the world origin's distance from the left edge. With a width of 800, -0.999 lies 0.4
  // pixels in and becomes -1, which is 0 pixels.
  view[3].x = std::round((view[3].x + 1) * half) / half - 1;
  return true;
}

void ScrollingPicture::Draw(Shot& shot, Vector2Int screenSize, PictureChanges& changes) {
  const Matrix4& view = shot.WorldToTarget;
  const Vector2 half = GetHalfSize(screenSize);
  // The world pixel at the screen's left edge. When the origin stands in the middle of 800 pixels,
  // this is -400.
  const int left = -RoundToInt((view[3].x + 1) * half.x);
  const PixelRect seen{{left, 0}, {left + screenSize.x, screenSize.y}};
  // The sideways offset is left out on purpose: scrolling keeps this matrix equal, while a zoom or
  // a vertical move changes it and makes the strips worthless.
  const Matrix4 worldToPixels = MakeTransform({0, (view[3].y + 1) * half.y, 0}, Quaternion(1, 0, 0, 0),
                                              {view[0].x * half.x, view[1].y * half.y, 1});

  const Vector2Int size = GetSizeOfStrips(screenSize);
  if (!_strips || _strips->GetSize() != size) {
    _strips = std::make_unique<GpuTexture>(size, PixelFormat::Rgba, nullptr);
    Forget();
  }
  // Forget empties only the seen rectangle. That is enough, as nothing is known below then and the
  // whole view is drawn.
  if (worldToPixels != _worldToPixels || shot.Background != _background) Forget();
  _worldToPixels = worldToPixels;
  _background = shot.Background;

  std::vector<DrawnMark> now = MarkItems(shot.List.GetItems(), worldToPixels, seen);
  const PixelRect known = _seen.Intersection(seen);
  PictureChanges own(screenSize);
  if (known.IsEmpty()) {
    own.Add({{0, 0}, screenSize});
  } else {
    own.AddDifferences(_before, now, seen.Min);
    // The columns left and right of what is known. After scrolling from 0 to 10 at a width of 800,
    // the first is empty and the second is 800 to 810, or 790 to 800 on the screen.
    own.Add(PixelRect{seen.Min, {known.Min.x, seen.Max.y}}.Moved(-seen.Min));
    own.Add(PixelRect{{known.Max.x, seen.Min.y}, seen.Max}.Moved(-seen.Min));
  }
  // A shifted view changes the whole screen, although the strips need only the new columns. So the
  // caller's changes and the strips' own are kept apart.
  if (seen != _seen) changes.Add({{0, 0}, screenSize});
  _seen = seen;
  _before = std::move(now);

  std::vector<DrawnArea> areas;
  for (const PixelRect& area : own.GetAreas()) {
    changes.Add(area);
    ForEachStrip(area.Moved(seen.Min), [&](const PixelRect& place, Vector2Int shift) {
      const Vector2 scale = 2.0f / Vector2(size);
      // From world pixels into the strip's half of the texture, then to the target's range from -1
      // to 1.
      const Vector2 corner = (Vector2(shift) + Vector2(worldToPixels[3])) * scale - 1.0f;
      areas.push_back({place, shift,
                       MakeTransform({corner, 0}, Quaternion(1, 0, 0, 0),
                                     {worldToPixels[0].x * scale.x, worldToPixels[1].y * scale.y, 1})});
    });
  }
  if (areas.empty()) return;

  // The remembered marks are already those of this frame here.
  const auto isMasked = [&](const DrawnArea& area) { return AreMasked(area.Place, _before); };
  GpuPass::Begin(*_strips, /*withStencil=*/std::ranges::any_of(areas, isMasked));
  for (DrawnArea& area : areas) {
    const bool isHidden = IsHidden(area.Place, _before);
    area.UsesMasks = AreMasked(area.Place, _before);
    // Neither the background nor the stencil is needed here, so the area isn't cleared at all.
    if (isHidden && !area.UsesMasks) continue;
    GpuPass::LimitTo(area.Place.Moved(area.Shift));
    if (!isHidden) GpuPass::ClearColor(shot.Background);
    if (area.UsesMasks) GpuPass::ClearStencil();
  }
  Painter::DrawWithin(shot.List, _before, areas);
}

// The part is in pixels of the screen. Needs an earlier Draw, which creates the strips and sets
// the view that is added here.
void ScrollingPicture::CopyTo(const PixelRect& part) const {
  ForEachStrip(part.Moved(_seen.Min), [&](const PixelRect& place, Vector2Int shift) {
    GpuPass::Copy(*_strips, place.Moved(shift), place.Min - _seen.Min);
  });
}

// Even strips go to the left half, odd ones to the right. A view is one strip wide and touches at
// most two neighbours, so they never share a half.
template <class Take>
void ScrollingPicture::ForEachStrip(const PixelRect& worldPart, Take take) const {
  const int width = _strips->GetSize().x / 2;
  const int start = -width / 2;  // a camera at the world's middle sees one strip
  for (int left = worldPart.Min.x; left < worldPart.Max.x;) {
    // Rounds down, also below zero. At a width of 800 the strips start at -400, so pixel -500 is
    // in strip -1. Its shift is 800 + 400 + 800 = 2000, which puts it at 1500, in the right half.
    const int strip = FloorToInt(static_cast<float>(left - start) / width);
    const int right = std::min(start + (strip + 1) * width, worldPart.Max.x);
    const int shift = (strip & 1) * width - start - strip * width;
    take(PixelRect{{left, worldPart.Min.y}, {right, worldPart.Max.y}}, Vector2Int(shift, 0));
    left = right;
  }
}

}  // namespace Engine
