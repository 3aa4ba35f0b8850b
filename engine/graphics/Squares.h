#pragma once

#include <vector>

#include "engine/graphics/CornerRect.h"

namespace Engine {

/// The squares of 16 pixels that a place consists of. Each is marked or not.
class Squares {
 public:
  static constexpr int Side = 16;

  explicit Squares(const PixelRect& place, bool areMarked = false);

  const PixelRect& GetPlace() const { return _place; }
  /// Those that a part of the place touches: their columns and rows.
  PixelRect Find(const PixelRect& part) const;

  /// All that the part touches.
  void Mark(const PixelRect& part);
  /// Those that are marked in another one of the same place.
  void Mark(const Squares& others);
  /// Only those that lie wholly in the part.
  void Unmark(const PixelRect& part);

  int CountMarked() const;
  bool IsAnyMarked(const PixelRect& part) const;
  /// What is marked of a part, in rectangles that don't overlap.
  std::vector<PixelRect> FindMarked(const PixelRect& part) const;

 private:
  PixelRect _place;
  int _columns;
  std::vector<char> _isMarked;  // row by row
};

}  // namespace Engine
