#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/math/Rect.h"

namespace Bake {

/// An SVG file, measured. Lengths are picture points, which become pixels one to one; y runs downwards.
struct Picture {
  static constexpr float PointsPerUnit = 100;
  static constexpr int SilhouetteReduction = 4;

  /// `anchor` serves when the file has no data-anchor: "bottom", "top" or "centre". Throws BakeError.
  Picture(std::string file, std::string svg, const std::string& anchor);

  /// Premultiplied, red in the lowest byte and alpha in the highest, the top row first. Throws BakeError.
  std::vector<uint32_t> Rasterise() const;

  /// Makes the picture no larger than what is drawn in it. Throws BakeError.
  void Trim() { TrimTo(MeasureDrawn()); }
  /// Draws it so many times as large, and trims that.
  void EnlargeDrawn(int times);
  /// The box around what is drawn, from the top left. Throws BakeError.
  Engine::Rect MeasureDrawn() const;
  /// MeasureDrawn by the pixels. Slower, and also right for lines, whose boxes reach to the corner otherwise.
  Engine::Rect MeasurePixels() const;

  /// The shape of all of it as distances from its outline, in white, as `Coverage` of a shader reads them. A quarter as
  /// large, which is sharp enough, and with the air that they need.
  Picture MakeSilhouette() const;
  /// MakeSilhouette in the middle of a square, as menus show it. It fills so much of that.
  Picture MakeSquareSilhouette() const;
  static constexpr float ShareOfSquare = 0.82f;
  /// Rectangles in pixels from the bottom left.
  struct Parts {
    Engine::Rect Opaque;
    Engine::Rect Empty;
  };
  /// The largest part where nothing shines through, and the largest one within what is drawn where nothing is. They
  /// keep a pixel away from the rest. Of a picture that repeats, the opaque one reaches from side to side, and so goes
  /// on.
  Parts FindParts(bool repeats) const;
  /// Which of its squares hide what is behind them, as Engine::Sprite reads it.
  std::string FindOpaqueSquares() const;
  /// Round its largest shape, in units from the anchor. Throws BakeError.
  std::vector<Engine::Vector2> TraceOutline() const;

  /// Of the outermost element; empty when it has none.
  std::string GetAttribute(const std::string& name) const;
  /// "x,y" out of an attribute. Throws BakeError.
  Engine::Vector2 ReadPoint(const std::string& attribute, std::string_view text) const;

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
  float SilhouetteScale = 0;         // of one that is a silhouette
  Engine::Vector2 SilhouetteCorner;  // where the bottom left of the whole picture lies in it

 private:
  void TrimTo(const Engine::Rect& ink);
  std::vector<uint32_t> RasteriseSilhouette() const;
};

}  // namespace Bake
