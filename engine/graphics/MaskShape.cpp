#include "engine/graphics/MaskShape.h"

#include <algorithm>

#include "engine/graphics/CutTriangle.h"
#include "engine/graphics/DrawItem.h"
#include "engine/math/Math.h"

namespace Engine {
namespace {

/// A mask that has been raised and not yet lowered.
struct RaisedMask {
  DrawItem* Item;
  WorldRect Cuts{Vector2(Infinity), Vector2(-Infinity)};  // a rectangle round all who ask the buffer for its edge

  const MaskShape& GetShape() const { return *Item->Mask; }
};

/// As the stencil test asks.
bool Holds(int reference, StencilComparison comparison, int value) {
  switch (comparison) {
    case StencilComparison::Never:
      return false;
    case StencilComparison::Less:
      return reference < value;
    case StencilComparison::Equal:
      return reference == value;
    case StencilComparison::LessOrEqual:
      return reference <= value;
    case StencilComparison::Greater:
      return reference > value;
    case StencilComparison::NotEqual:
      return reference != value;
    case StencilComparison::GreaterOrEqual:
      return reference >= value;
    case StencilComparison::Always:
      return true;
  }
  return true;
}

/// Cut into parts, most of which a slanting edge doesn't meet. So these are still drawn as fast as upright pictures.
Triangles CutIntoParts(const Triangles& quads, const WorldRect& place) {
  Triangles parts;
  // Drivers round an edge otherwise in upright pictures than in triangles, so a pixel right on it could be in neither.
  constexpr float Overlap = 0.0005f;
  constexpr float Most = 16;
  const Vector2 size = place.GetSize();
  const Vector2 counts = glm::floor(glm::min(glm::max(Vector2(1), size), Most));  // a part is a unit wide, or wider
  for (float row = 0; row < counts.y; ++row) {
    for (float column = 0; column < counts.x; ++column) {
      const Vector2 number(column, row);
      const Vector2 end = place.Min + size * (number + 1.0f) / counts;
      parts.AddPartOfQuads(quads, {place.Min + size * number / counts, end + Overlap});
    }
  }
  return parts;
}

/// What lies inside or outside of a mask's rectangle, of two triangles.
Triangles CutPair(const std::array<GpuVertex, 6>& corners, const MaskShape& mask, bool keepsInside) {
  Triangles rest;
  CutTriangle pair[] = {{{corners[0], corners[1], corners[2]}}, {{corners[3], corners[4], corners[5]}}};
  WorldRect place{corners[0].World, corners[0].World};
  for (const GpuVertex& corner : corners) place = place.Around({corner.World, corner.World});
  if (const std::optional<int> change = mask.FindChange(place)) {
    if ((*change == 1) != keepsInside) return rest;
    for (const CutTriangle& triangle : pair) rest.AddShape(triangle.GetCorners());
    return rest;
  }

  for (CutTriangle& inside : pair) {
    for (int side = 0; side < 4; ++side) {
      const int axis = side / 2;
      const float edge = side % 2 ? mask.Whole.GetMax()[axis] : mask.Whole.GetMin()[axis];
      const auto depth = [&](const GpuVertex& vertex) {
        const float place = TransformPoint(mask.FromWorld, Vector3(vertex.World, 0))[axis];
        return side % 2 ? edge - place : place - edge;
      };
      if (!keepsInside) {
        CutTriangle outside = inside;
        outside.Keep([&](const GpuVertex& vertex) { return -depth(vertex); });
        rest.AddShape(outside.GetCorners());
      }
      inside.Keep(depth);
    }
    if (keepsInside) rest.AddShape(inside.GetCorners());
  }
  rest.PairUp();
  return rest;
}

/// What lies inside or outside of a mask that is a rectangle.
Triangles Cut(const DrawItem& item, const DrawItem& mask, bool keepsInside) {
  const bool areQuads = item.Shape->AreUprightQuads();
  Triangles rest;
  if (areQuads && IsUpright(mask.Mask->FromWorld)) {
    keepsInside ? rest.AddPartOfQuads(*item.Shape, mask.Place) : rest.AddRimOfQuads(*item.Shape, mask.Place);
    return rest;
  }

  const Triangles whole = areQuads ? CutIntoParts(*item.Shape, item.Place) : *item.Shape;
  for (size_t index = 0; index < whole.Indices.size(); index += 6) {
    std::array<GpuVertex, 6> corners;
    for (size_t corner = 0; corner < 6; ++corner) corners[corner] = whole.Vertices[whole.Indices[index + corner]];
    rest.Add(CutPair(corners, *mask.Mask, keepsInside));
  }
  return rest;
}

void DrawWithoutStencil(DrawItem& item) {
  DrawState state = *item.State;
  state.Stencil = {};
  state.Key = state.MakeKey();
  item.State = std::make_shared<DrawState>(std::move(state));
}

void CompareWithMasks(DrawItem& item, std::span<RaisedMask> raised) {
  int value = 0;
  std::vector<const RaisedMask*> cutting;
  for (const RaisedMask& mask : raised) {
    const std::optional<int> change = mask.GetShape().FindChange(item.Place);
    value += change.value_or(0);
    if (!change) cutting.push_back(&mask);
  }

  // Which is seen: what lies in none of these masks, and what lies in so many of them.
  const StencilUse use = item.State->Stencil;
  const bool isSeenOutside = Holds(use.Reference, use.Comparison, value);
  size_t seenInside = 0;
  for (size_t count = 1; count <= cutting.size(); ++count) {
    seenInside += Holds(use.Reference, use.Comparison, value + static_cast<int>(count));
  }
  if (!isSeenOutside && seenInside == 0) return void(item.Shape = nullptr);
  if (isSeenOutside && seenInside == cutting.size()) return DrawWithoutStencil(item);

  const auto isRectangle = [](const RaisedMask* mask) { return mask->GetShape().IsRectangle(); };
  if (std::ranges::all_of(cutting, isRectangle) && (seenInside == 0 || cutting.size() == 1)) {
    // Upright ones first, which leave upright pictures upright.
    std::ranges::partition(cutting, [](const RaisedMask* mask) { return IsUpright(mask->GetShape().FromWorld); });
    for (const RaisedMask* mask : cutting) {
      if (!item.IsEmpty()) item.SetShape(Cut(item, *mask->Item, /*keepsInside=*/seenInside > 0));
    }
    return DrawWithoutStencil(item);
  }
  for (RaisedMask& mask : raised) {
    if (mask.GetShape().FindChange(item.Place) != 0) mask.Cuts = mask.Cuts.Around(item.Place);
  }
}

}  // namespace

std::optional<int> MaskShape::FindChange(const WorldRect& part) const {
  const bool isFlat = FromWorld[0].x * FromWorld[1].y == FromWorld[0].y * FromWorld[1].x;
  if (isFlat) return 0;  // and so has no inside

  constexpr float Doubt = 0.01f;  // so near to an edge, a pixel may be on either side
  Vector2 min(Infinity), max(-Infinity);
  for (const Vector2& corner : {part.Min, {part.Max.x, part.Min.y}, {part.Min.x, part.Max.y}, part.Max}) {
    const Vector2 place = TransformPoint(FromWorld, Vector3(corner, 0));
    min = glm::min(min, place - Doubt);
    max = glm::max(max, place + Doubt);
  }
  const auto isBelow = [](Vector2 one, Vector2 other) { return one.x <= other.x && one.y <= other.y; };
  if (isBelow(Solid.GetMin(), min) && isBelow(max, Solid.GetMax())) return 1;
  return Rect::FromMinMax(min, max).Overlaps(Whole) ? std::nullopt : std::optional(0);
}

void SettleMasks(std::span<DrawItem> items) {
  std::vector<RaisedMask> raised;
  for (DrawItem& item : items) {
    const StencilUse use = item.State->Stencil;
    if (!item.Mask) {
      if (!use.IsIdle()) CompareWithMasks(item, raised);
      continue;
    }
    if (use.Change == StencilChange::Raise) {
      raised.push_back({&item});
      continue;
    }

    const auto taken = std::ranges::find_if(raised, [&](const RaisedMask& other) {
      return item.Mask->FromWorld == other.GetShape().FromWorld && item.Mask->Whole == other.GetShape().Whole;
    });
    if (taken == raised.end()) return;  // from here on, only the buffer knows
    if (item.State->Blend == BlendMode::Invisible) {
      taken->Item->Place = item.Place = item.Place.Intersection(taken->Cuts);
      if (item.Place.IsEmpty()) taken->Item->Shape = item.Shape = nullptr;
    }
    raised.erase(taken);
  }
}

}  // namespace Engine
