/*
 * Works out ahead of drawing what the stencil test would decide, so that fewer items need the
 * buffer. SettleMasks walks the items in painting order and keeps the masks that are raised at
 * that point. CompareWithMasks then drops an item, frees it from the test, cuts its triangles, or
 * leaves it to the buffer. In the last case the masks note the item's box in Cuts, and once a mask
 * is lowered, its painting shrinks to that.
 */
#include "engine/graphics/DrawList.h"

#include <algorithm>

#include "engine/graphics/ContentHash.h"
#include "engine/graphics/CutTriangle.h"
#include "engine/graphics/Shader.h"
#include "engine/math/Math.h"

namespace Engine {
namespace {

/// As the stencil test asks.
bool Holds(int reference, StencilComparison comparison, int value) {
  // The reference stands on the left, the buffer's value on the right: Less with a reference of 0
  // passes where the value is 1.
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

// Boxes of the world, as items have them.
Vector4 Around(const Vector4& one, const Vector4& other) {
  return {std::min(one.x, other.x), std::min(one.y, other.y), std::max(one.z, other.z), std::max(one.w, other.w)};
}
Vector4 Intersection(const Vector4& one, const Vector4& other) {
  // Boxes that lie apart give one with its corners swapped, which IsNowhere recognises.
  return {std::max(one.x, other.x), std::max(one.y, other.y), std::min(one.z, other.z), std::min(one.w, other.w)};
}
bool IsNowhere(const Vector4& box) { return box.x >= box.z || box.y >= box.w; }

}  // namespace

// How much the mask adds to the buffer all over the box: 1 if the box lies within the solid part,
// 0 if it lies outside the shape, nothing if that can't be told. The box is taken into the mask's
// own space and bounded there, so for a slanting mask the answer errs towards nothing.
std::optional<int> DrawList::Mask::FindRise(const Vector4& box) const {
  // The determinant is 0, so the mask is squeezed to a line or a point.
  const bool isFlat = FromWorld[0].x * FromWorld[1].y == FromWorld[0].y * FromWorld[1].x;
  if (isFlat) return 0;  // and so has no inside

  // With a solid part from 0 on, a box that starts at 0.005 is taken to start at -0.005, and so
  // isn't surely inside.
  constexpr float Doubt = 0.01f;  // so near to an edge, a pixel may be on either side
  Vector2 min(Infinity), max(-Infinity);
  for (const Vector3& corner : {Vector3(box.x, box.y, 0), {box.z, box.y, 0}, {box.x, box.w, 0}, {box.z, box.w, 0}}) {
    const Vector2 place = TransformPoint(FromWorld, corner);
    min = glm::min(min, place - Doubt);
    max = glm::max(max, place + Doubt);
  }
  const auto isBelow = [](Vector2 one, Vector2 other) { return one.x <= other.x && one.y <= other.y; };
  if (isBelow(Solid.GetMin(), min) && isBelow(max, Solid.GetMax())) return 1;
  return Rect::FromMinMax(min, max).Overlaps(Shape) ? std::nullopt : std::optional(0);
}

void DrawList::SettleMasks() {
  static std::vector<Mask*> raised;  // and not yet lowered
  raised.clear();
  auto next = _masks.begin();
  for (Item& item : _items) {
    const StencilUse use = _states[item.State].Stencil;
    if (use.Change == StencilChange::Keep) {
      if (!use.IsIdle()) CompareWithMasks(item, raised);
      continue;
    }

    // Relies on `_masks` holding one entry for each item that changes the stencil, in the same
    // order as the items.
    Mask& mask = *next++;
    if (use.Change == StencilChange::Raise) {
      raised.push_back(&mask);
      continue;
    }
    // A lowering belongs to the first raised mask with the same transform and shape.
    const auto taken = std::ranges::find_if(
        raised, [&](const Mask* other) { return mask.FromWorld == other->FromWorld && mask.Shape == other->Shape; });
    if (taken == raised.end()) return;  // from here on, only the buffer knows
    if (_states[item.State].Blend == BlendMode::Invisible) {
      Item& raising = _items[(*taken)->Item];
      // Both get the same box, so that what one raises the other lowers again. This waits until
      // the lowering because CutBy uses the raising item's full box as its window for the items in
      // between.
      raising.Covered = item.Covered = Intersection(item.Covered, (*taken)->Cuts);
      if (IsNowhere(item.Covered)) raising.IndexCount = item.IndexCount = 0;
    }
    raised.erase(taken);
  }
}

void DrawList::CompareWithMasks(Item& item, std::span<Mask* const> raised) {
  // The masks that surely surround the item give the base value. Those in `cutting` may each add
  // one more in some part of it.
  int value = 0;
  std::vector<const Mask*> cutting;
  for (const Mask* mask : raised) {
    const std::optional<int> rise = mask->FindRise(item.Covered);
    value += rise.value_or(0);
    if (!rise) cutting.push_back(mask);
  }

  // Which is seen: what lies in none of these masks, and what lies in so many of them.
  const StencilUse use = _states[item.State].Stencil;
  // For Equal with a reference of 1, one mask all around and one cutting, the outside compares 1
  // with 1 and is seen, the inside compares 1 with 2 and isn't. So the part inside the cutting
  // mask is cut away.
  const bool isSeenOutside = Holds(use.Reference, use.Comparison, value);
  size_t seenInside = 0;
  for (size_t count = 1; count <= cutting.size(); ++count) {
    seenInside += Holds(use.Reference, use.Comparison, value + static_cast<int>(count));
  }
  if (!isSeenOutside && seenInside == 0) return void(item.IndexCount = 0);
  if (isSeenOutside && seenInside == cutting.size()) return DrawWithoutStencil(item);
  // What is seen only outside of all masks can be cut by one after the other, even if they
  // overlap. What is seen inside can be cut only if there is a single mask.
  if (std::ranges::all_of(cutting, &Mask::IsRectangle) && (seenInside == 0 || cutting.size() == 1)) {
    std::ranges::partition(cutting, &Mask::IsUpright);  // which leave upright pictures upright
    for (const Mask* mask : cutting) CutBy(item, *mask, /*keepsInside=*/seenInside > 0);
    return DrawWithoutStencil(item);
  }
  for (Mask* mask : raised) {
    // An empty optional also differs from 0, so this takes in the masks that may cut the item as
    // well as those that surround it.
    if (mask->FindRise(item.Covered) != 0) mask->Cuts = Around(mask->Cuts, item.Covered);
  }
}

void DrawList::DrawWithoutStencil(Item& item) {
  // Changes a copy, as other items may refer to the same state by its number.
  _state = _states[item.State];
  _state.Stencil = {};
  item.State = KeepState();
}

/// Leaves what lies inside or outside of a rectangle.
void DrawList::CutBy(Item& item, const Mask& mask, bool keepsInside) {
  // The number comes from the old content, the mask and the side kept, which together determine
  // the result. The cut triangles needn't be hashed.
  ContentHash content(item.Content);
  content.Add(std::span<const Matrix4>(&mask.FromWorld, 1));
  content.Add(std::span<const Rect>(&mask.Shape, 1));
  content.Add(uint64_t(keepsInside));

  Item rest = item;
  rest.FirstVertex = _vertices.size();
  rest.FirstIndex = _indices.size();
  static std::vector<GpuVertex> corners;  // of triangles, two and two
  corners.clear();
  if (!ConsistsOfUprightQuads(item)) {
    for (size_t index = 0; index < item.IndexCount; ++index) {
      corners.push_back(_vertices[_indices[item.FirstIndex + index]]);
    }
  } else {
    const auto first = _vertices.begin() + item.FirstVertex;
    // A copy, because adding to `_vertices` may move its storage while the quads are still being
    // read.
    const std::vector<GpuVertex> quads(first, first + item.VertexCount);
    if (mask.IsUpright()) {
      const Vector4& window = _items[mask.Item].Covered;
      keepsInside ? AddPartOfQuads(quads, window) : AddRimOfQuads(quads, window);
    } else {
      AddQuadsInParts(quads, item.Covered);
      for (size_t index = rest.FirstIndex; index < _indices.size(); ++index) {
        corners.push_back(_vertices[_indices[index]]);
      }
      // The grid's quads were only needed to fill `corners`. They go, so that the new item's range
      // starts with the cut pieces.
      _vertices.resize(rest.FirstVertex);
      _indices.resize(rest.FirstIndex);
    }
  }
  // Takes six corners at a time, so their number must be a multiple of six. After an upright cut
  // there are none.
  for (std::span left(corners); !left.empty(); left = left.subspan(6)) AddPartOfPair(left.first(6), mask, keepsInside);
  rest.Content = content.Get();
  FitItem(rest);
  item = rest;
}

/// Cut into parts, most of which a slanting edge doesn't meet. So these are still drawn as fast as upright pictures.
void DrawList::AddQuadsInParts(std::span<const GpuVertex> quads, const Vector4& covered) {
  const Vector2 corner(covered), size = Vector2(covered.z, covered.w) - corner;
  constexpr float Most = 16;
  // A box of 5.5 by 0.4 gives 5 columns and 1 row, with parts 1.1 wide. One 40 wide gives 16
  // columns of 2.5.
  const Vector2 counts = glm::floor(glm::min(glm::max(Vector2(1), size), Most));  // a part is a unit wide, or wider
  for (float row = 0; row < counts.y; ++row) {
    for (float column = 0; column < counts.x; ++column) {
      const Vector2 place(column, row);
      AddPartOfQuads(quads, {corner + size * place / counts, corner + size * (place + 1.0f) / counts});
    }
  }
}

/// Adds what lies inside or outside of a rectangle.
void DrawList::AddPartOfPair(std::span<const GpuVertex> corners, const Mask& mask, bool isInside) {
  CutTriangle triangles[] = {{{corners[0], corners[1], corners[2]}}, {{corners[3], corners[4], corners[5]}}};
  Vector2 min(Infinity), max(-Infinity);
  for (const GpuVertex& corner : corners) {
    min = glm::min(min, corner.World);
    max = glm::max(max, corner.World);
  }
  // The pair doesn't meet an edge, so it is kept or left out whole.
  if (const std::optional<int> rise = mask.FindRise({min, max})) {
    if ((*rise == 1) != isInside) return;
    for (const CutTriangle& triangle : triangles) triangle.AddTo(_vertices, _indices);
    return;
  }

  const size_t firstIndex = _indices.size();
  for (CutTriangle& inside : triangles) {
    // Sides 0 and 1 are the lower and upper x, 2 and 3 the same for y. Each side splits off what
    // lies beyond it before `inside` shrinks, so the outer pieces don't overlap. A cut adds at
    // most one corner, so 3 grow to 7 at most, within the 12 there is room for.
    for (int side = 0; side < 4; ++side) {
      const int axis = side / 2;
      const float edge = side % 2 ? mask.Shape.GetMax()[axis] : mask.Shape.GetMin()[axis];
      const auto depth = [&](const GpuVertex& vertex) {
        const float place = TransformPoint(mask.FromWorld, Vector3(vertex.World, 0))[axis];
        return side % 2 ? edge - place : place - edge;
      };
      if (!isInside) {
        CutTriangle outside = inside;
        outside.Keep([&](const GpuVertex& vertex) { return -depth(vertex); });
        outside.AddTo(_vertices, _indices);
      }
      inside.Keep(depth);
    }
    if (isInside) inside.AddTo(_vertices, _indices);
  }
  // Cutting can leave an odd number of triangles, while CutBy reads them two by two if another
  // mask cuts the item again.
  PairTriangles(firstIndex);
}

}  // namespace Engine
