#pragma once

#include "engine/graphics/DrawnMark.h"
#include "engine/graphics/Squares.h"

namespace Engine {

/// Where a picture has changed, in squares.
class PictureChanges {
 public:
  explicit PictureChanges(Vector2Int size) : _squares({{0, 0}, size}) {}

  const Squares& GetSquares() const { return _squares; }
  void Add(const PixelRect& place) { _squares.Mark(place); }
  void Add(const Squares& squares) { _squares.Mark(squares); }
  /// All places where only one of the two has a drawing, or has it in another order: elsewhere the same lies in the
  /// same order, so the picture can't have changed. The marks' places begin at `origin`.
  void AddDifferences(DrawnMarks before, DrawnMarks now, Vector2Int origin = Vector2Int(0));

  /// In few rectangles that don't overlap.
  std::vector<PixelRect> GetAreas() const { return GetAreasWithin(_squares.GetPlace()); }
  /// Forgets those within a place that consists of whole squares, and answers them in the same way. No later area
  /// overlaps what has been answered.
  std::vector<PixelRect> TakeAreas(const PixelRect& place);

 private:
  std::vector<PixelRect> GetAreasWithin(const PixelRect& place) const;

  Squares _squares;
  std::vector<PixelRect> _taken;
};

}  // namespace Engine
