/*
 * Finds which triangles of each item are worth drawing in each area. Find keeps one table with a
 * row of items for each area, and FindIn fills a row from the last item to the first while it
 * unmarks the squares that pictures further in front have covered. Where cutting pays and is
 * allowed, a part gets a trimmed shape, otherwise the item's own. The parts only point to these
 * shapes, so they hold until the next Find and no longer than the items' shapes live.
 */
#include "engine/graphics/SeenParts.h"

#include "engine/graphics/Squares.h"
#include "engine/graphics/gl/GpuProgram.h"

namespace Engine {
namespace {

/// Whether a part of it looks the same as that part of the whole.
bool CanBeCut(const DrawItem& item) {
  // The pixels of a cut picture lie a trace aside. That is nothing to see, unless something makes a sharp edge of it.
  constexpr unsigned SharpEdges = WithDistances | WithClip | WithCutout;
  return item.State->IsPlain() && !(item.State->GetFeatures() & SharpEdges) && item.Shape->AreUprightQuads();
}

// Compares in the pixels of the area's place, so the shift into the target is taken away again.
// Two corners are enough only because the view has to be upright.
bool FitsIn(const DrawItem& item, const DrawnArea& area) {
  const Vector2 half = Vector2(GpuPass::GetTargetSize()) / 2.0f;
  const auto toPixels = [&](Vector2 place) {
    return (Vector2(area.WorldToTarget * Vector4(place, 0, 1)) + 1.0f) * half - Vector2(area.Shift);
  };
  const WorldRect place{area.Place.Min, area.Place.Max};
  return IsUpright(area.WorldToTarget) &&
         place.Contains(WorldRect::Between(toPixels(item.Place.Min), toPixels(item.Place.Max)));
}

// Goes from pixels back to the world. It reads only the scale and offset of the matrix, which is
// why FindIn asks for an upright view first.
Triangles CutToSeen(const DrawItem& item, std::span<const PixelRect> seen, const DrawnArea& area) {
  const Matrix4& view = area.WorldToTarget;
  const Vector2 scale(view[0].x, view[1].y), origin(view[3]);
  const auto toWorld = [&](Vector2Int pixel) {
    return (Vector2(pixel + area.Shift) * 2.0f / Vector2(GpuPass::GetTargetSize()) - 1.0f - origin) / scale;
  };
  Triangles rest;
  for (const PixelRect& rect : seen) {
    rest.AddPartOfQuads(*item.Shape, WorldRect::Between(toWorld(rect.Min), toWorld(rect.Max)));
  }
  return rest;
}

}  // namespace

void SeenParts::Find(std::span<const DrawItem> items, DrawnMarks marks, std::span<const DrawnArea> areas) {
  _itemCount = items.size();
  _areSeveral = areas.size() > 1;
  _parts.assign(areas.size() * items.size(), {});
  _cut.clear();
  std::span<Part> parts(_parts);
  for (const DrawnArea& area : areas) {
    FindIn(area, items, marks, parts.first(_itemCount));
    parts = parts.subspan(_itemCount);
  }
}

bool SeenParts::IsSeenAnywhere(size_t item) const {
  // Steps by a whole row to meet the same item in the next area. With 3 items and 2 areas, item 1
  // has the entries 1 and 4.
  for (; item < _parts.size(); item += _itemCount) {
    if (_parts[item].Shape) return true;
  }
  return false;
}

/// From front to back.
void SeenParts::FindIn(const DrawnArea& area, std::span<const DrawItem> items, DrawnMarks marks,
                       std::span<Part> parts) {
  constexpr int WorthCutting = 2000;  // pixels
  Squares uncovered(area.Place, /*areMarked=*/true);
  bool isAnyCovered = false;
  for (size_t number = items.size(); number-- > 0;) {
    const DrawItem& item = items[number];
    const DrawnMark& mark = marks[number];
    if (!area.Shows(number, mark)) continue;

    Part& part = parts[number] = {item.Shape.get()};
    // A mask keeps its whole shape and covers nothing behind it.
    if (mark.IsMask) continue;

    const PixelRect whole = mark.Place.Intersection(area.Place);
    std::span<const PixelRect> seen(&whole, 1);
    std::vector<PixelRect> rest;
    if (isAnyCovered) {
      rest = uncovered.FindMarked(whole);
      int hidden = whole.GetArea();
      for (const PixelRect& rect : rest) hidden -= rect.GetArea();
      // Small savings aren't worth more triangles. Of 10000 pixels with 7500 left, 2500 are hidden
      // and the picture is cut; with 9000 left it stays whole.
      if (rest.empty() || hidden > WorthCutting) seen = rest;
    }
    part.FitsIn = _areSeveral && FitsIn(item, area);
    // The span still points at the whole rectangle unless the rest has replaced it, so the address
    // tells whether something is to be cut away.
    const bool isCut = seen.data() != &whole || (_areSeveral && !part.FitsIn);
    if (isCut && IsUpright(area.WorldToTarget) && CanBeCut(item)) {
      // The deque matters: adding at its end leaves earlier elements where they are, so the
      // pointers in other parts stay valid. A vector would move them.
      part = {&_cut.emplace_back(CutToSeen(item, seen, area)), /*FitsIn=*/true};
    }
    if (seen.empty() || part.Shape->IsEmpty()) part = {};
    // Comes after the search, so that an item never hides itself. Even one that was dropped above
    // goes on to cover what lies behind it.
    if (mark.Hides.IsEmpty()) continue;
    uncovered.Unmark(mark.Hides);
    isAnyCovered = true;
  }
}

}  // namespace Engine
