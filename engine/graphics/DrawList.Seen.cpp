#include "engine/graphics/DrawList.h"

#include <algorithm>

#include "engine/graphics/SeenSquares.h"
#include "engine/graphics/Shader.h"
#include "engine/graphics/gl/GpuProgram.h"

namespace Engine {
namespace {

bool IsUpright(const Matrix4& view) { return view[0].y == 0 && view[1].x == 0; }

}  // namespace

/// Leaves out what others hide. Wherever much of a picture is hidden, only the rest of it is drawn. Among several
/// areas, pictures are also cut at their edges, so that one call can draw in all.
void DrawList::FindParts(std::span<const DrawnArea> areas, DrawnMarks marks) {
  constexpr int WorthCutting = 2000;  // pixels
  static SeenSquares squares;
  _parts.assign(areas.size() * _items.size(), {});
  for (size_t place = 0; place < areas.size(); ++place) {
    const DrawnArea& area = areas[place];
    bool isAnyHidden = false;
    squares.Reset(area.Place);
    for (size_t number = _items.size(); number-- > 0;) {
      const DrawnMark& mark = marks[number];
      if (!area.Shows(number, mark)) continue;

      const Item& item = _items[number];
      Part& part = _parts[place * _items.size() + number] = {item.FirstIndex, item.IndexCount};
      if (mark.IsMask) continue;
      const PixelRect whole = mark.Place.Intersection(area.Place);
      std::span<const PixelRect> seen(&whole, 1);
      if (isAnyHidden) {
        const std::vector<PixelRect>& rest = squares.FindSeen(whole);
        int hidden = whole.CountPixels();
        for (const PixelRect& rect : rest) hidden -= rect.CountPixels();
        if (rest.empty() || hidden > WorthCutting) seen = rest;
      }
      part.FitsIn = areas.size() > 1 && FitsIn(item, area);
      const bool isCut = seen.data() != &whole || (areas.size() > 1 && !part.FitsIn);
      if (seen.empty()) {
        part = {};
      } else if (isCut && IsUpright(area.WorldToTarget) && CanBeCut(item)) {
        part = CutToSeen(item, seen, area);
      }
      if (mark.Hides.IsEmpty()) continue;
      squares.Hide(mark.Hides);
      isAnyHidden = true;
    }
  }
}

/// Whether no pixel outside could be drawn.
bool DrawList::FitsIn(const Item& item, const DrawnArea& area) {
  const Vector2 half = Vector2(GpuPass::GetTargetSize()) / 2.0f;
  const auto toPixels = [&](float x, float y) {
    return (Vector2(area.WorldToTarget * Vector4(x, y, 0, 1)) + 1.0f) * half - Vector2(area.Shift);
  };
  const Vector2 corner = toPixels(item.Covered.x, item.Covered.y), other = toPixels(item.Covered.z, item.Covered.w);
  return IsUpright(area.WorldToTarget) &&
         glm::all(glm::greaterThanEqual(glm::min(corner, other), Vector2(area.Place.Min))) &&
         glm::all(glm::lessThanEqual(glm::max(corner, other), Vector2(area.Place.Max)));
}

DrawList::Part DrawList::CutToSeen(const Item& item, std::span<const PixelRect> seen, const DrawnArea& area) {
  static std::vector<GpuVertex> quads;
  const auto first = _vertices.begin() + item.FirstVertex;
  quads.assign(first, first + item.VertexCount);

  const Matrix4& view = area.WorldToTarget;
  const Vector2 scale(view[0].x, view[1].y), origin(view[3]);
  const auto toWorld = [&](Vector2Int pixel) {
    return (Vector2(pixel + area.Shift) * 2.0f / Vector2(GpuPass::GetTargetSize()) - 1.0f - origin) / scale;
  };
  const size_t firstIndex = _indices.size();
  for (const PixelRect& rect : seen) {
    const Vector2 corner = toWorld(rect.Min), other = toWorld(rect.Max);
    AddPartOfQuads(quads, {glm::min(corner, other), glm::max(corner, other)});
  }
  return {firstIndex, _indices.size() - firstIndex, /*FitsIn=*/true};
}

/// Whether a part of it looks the same as that part of the whole.
bool DrawList::CanBeCut(const Item& item) const {
  // The pixels of a cut picture lie a trace aside. That is nothing to see, unless something makes a sharp edge of it.
  constexpr unsigned SharpEdges = WithDistances | WithClip | WithCutout;
  const DrawState& state = _states[item.State];
  const bool isSoft = state.Source == Shader::GetPlain().Get() && !(state.GetFeatures() & SharpEdges);
  return isSoft && ConsistsOfUprightQuads(item);
}

bool DrawList::ConsistsOfUprightQuads(const Item& item) const {
  const auto isBetween = [](const GpuVertex& corner, const GpuVertex& beside, const GpuVertex& above) {
    return corner.World == Vector2(beside.World.x, above.World.y) && corner.Uv == Vector2(beside.Uv.x, above.Uv.y) &&
           corner.Tint == above.Tint;
  };
  if (item.VertexCount % 4 != 0 || item.IndexCount != item.VertexCount / 4 * 6) return false;

  for (size_t quad = 0; quad < item.VertexCount / 4; ++quad) {
    const GpuVertex* corners = &_vertices[item.FirstVertex + 4 * quad];
    const GpuVertex &a = corners[0], &b = corners[1], &c = corners[2], &d = corners[3];
    const bool isUpright = (isBetween(b, c, a) && isBetween(d, a, c)) || (isBetween(b, a, c) && isBetween(d, c, a));
    const uint32_t *indices = &_indices[item.FirstIndex + 6 * quad], start = item.FirstVertex + 4 * quad;
    const auto isHalf = [&](const uint32_t* half, uint32_t x, uint32_t y, uint32_t z) {
      return half[0] == start + x && half[1] == start + y && half[2] == start + z;
    };
    const bool isWhole = isHalf(indices, 0, 1, 2) && (isHalf(indices + 3, 0, 2, 3) || isHalf(indices + 3, 2, 3, 0));
    if (!isUpright || !isWhole || a.Tint != c.Tint) return false;
  }
  return true;
}

}  // namespace Engine
