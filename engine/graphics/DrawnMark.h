#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/graphics/CornerRect.h"

namespace Engine {

struct DrawItem;

/// What one item of a list does to a target. Equal marks in an equal order leave equal pixels.
struct DrawnMark {
  uint64_t Content;
  PixelRect Place;
  PixelRect Hides;        // where nothing is left to see of what was there
  bool IsMask = false;    // and else nothing
  bool IsMasked = false;  // by what the masks before it have left
};

using DrawnMarks = std::span<const DrawnMark>;

/// A mark for each item, in a picture of which only a part is seen.
std::vector<DrawnMark> MarkItems(std::span<const DrawItem> items, const Matrix4& worldToPixels, const PixelRect& seen);
/// A mark for each item, in a target, which shows what lies between -1 and 1.
std::vector<DrawnMark> MarkItems(std::span<const DrawItem> items, const Matrix4& worldToTarget, Vector2Int targetSize);

/// Whether nothing of an area is left to see when all has been drawn.
bool IsHidden(const PixelRect& area, DrawnMarks marks);

/// Whether masks count somewhere in an area.
bool AreMasked(const PixelRect& area, DrawnMarks marks);

}  // namespace Engine
