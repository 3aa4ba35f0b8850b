#pragma once

#include <span>
#include <vector>

#include "engine/graphics/PixelRect.h"

namespace Engine {

/// What one drawing does to a target. Equal marks in an equal order leave equal pixels.
struct DrawnMark {
  uint64_t Content;
  PixelRect Place;
  PixelRect Hides;        // where nothing is left to see of what was there
  bool IsMask = false;    // and else nothing
  bool IsMasked = false;  // by what the masks before it have left
};

using DrawnMarks = std::span<const DrawnMark>;

/// Whether nothing of an area is left to see when all has been drawn.
bool IsHidden(const PixelRect& area, DrawnMarks marks);

/// Whether masks count somewhere in an area.
bool AreMasked(const PixelRect& area, DrawnMarks marks);

/// Where a picture has changed, in squares.
class PictureChanges {
 public:
  static constexpr int Side = 16;  // of a square

  explicit PictureChanges(Vector2Int size);

  Vector2Int GetSize() const { return _size; }
  void Add(const PixelRect& place);
  /// Of an equally large picture.
  void Add(const PictureChanges& others);
  /// All places where only one of the two has a drawing, or has it in another order: elsewhere the same lies in the
  /// same order, so the picture can't have changed. The marks' places begin at `origin`.
  void AddDifferences(DrawnMarks before, DrawnMarks now, Vector2Int origin = Vector2Int(0));

  bool Touch(const PixelRect& place) const;
  int CountPixels() const;
  /// In few rectangles that don't overlap.
  std::vector<PixelRect> GetAreas() const { return GetAreasWithin({{0, 0}, _size}); }
  /// Forgets those within a place that consists of whole squares, and answers them in the same way. No later area
  /// overlaps what has been answered.
  std::vector<PixelRect> TakeAreas(const PixelRect& place);
  /// The squares that a place touches, as a rectangle of whole squares.
  static PixelRect FindSquares(const PixelRect& place);

 private:
  std::vector<PixelRect> GetAreasWithin(const PixelRect& place) const;

  Vector2Int _size;
  Vector2Int _count;
  std::vector<char> _isChanged;
  std::vector<PixelRect> _taken;
};

}  // namespace Engine
