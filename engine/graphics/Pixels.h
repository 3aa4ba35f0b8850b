#pragma once

#include <cstdint>
#include <vector>

#include "engine/math/Color.h"

namespace Engine {

enum class PixelFormat {
  Rgba,      // four bytes, the colour multiplied by the opacity
  Distance,  // one byte: one half on the outline of a white shape, more inside; drawn sharp at every size
};

/// A picture in memory: rows without gaps, the bottom one first.
struct Pixels {
  /// So many pixels away from the outline, distances reach 0 and 255.
  static constexpr int DistanceReach = 6;

  int Width = 0;
  int Height = 0;
  PixelFormat Format = PixelFormat::Rgba;
  std::vector<uint8_t> Bytes;

  Pixels() = default;
  /// All transparent.
  Pixels(int width, int height, PixelFormat format = PixelFormat::Rgba);
  static Pixels Filled(int width, int height, Color color);

  int GetBytesPerPixel() const { return Format == PixelFormat::Rgba ? 4 : 1; }

  /// The colours are plain ones, not multiplied. A place outside the picture throws OutOfRangeError.
  Color Get(int x, int y) const;
  void Set(int x, int y, Color color);

 private:
  size_t GetOffset(int x, int y) const;
};

/// Whether two colours differ by no more than drawing and rounding can explain.
bool AreAlike(Color a, Color b);

}  // namespace Engine
