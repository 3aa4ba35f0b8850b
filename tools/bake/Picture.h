#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace Bake {

/// An SVG file, measured. Lengths are picture points, which become pixels one to one; y runs downwards.
struct Picture {
  /// `anchor` serves when the file has no data-anchor: "bottom", "top" or "centre". Throws BakeError.
  Picture(std::string file, std::string svg, const std::string& anchor);

  /// Premultiplied, red in the lowest byte and alpha in the highest, the top row first. Throws BakeError.
  std::vector<uint32_t> Rasterise() const;

  /// Makes the picture no larger than what is drawn in it. Throws BakeError.
  void Trim();

  std::string File;
  std::string Svg;
  int Width = 0;
  int Height = 0;
  float AnchorX = 0;
  float AnchorY = 0;
  // The file's own size, and where in it a trimmed picture begins.
  int WholeWidth = 0;
  int WholeHeight = 0;
  int Left = 0;
  int Top = 0;
  bool IsTrimmed = false;
};

}  // namespace Bake
