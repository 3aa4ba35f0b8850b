#pragma once

#include <vector>

#include "engine/math/Vector.h"
#include "engine/text/Letters.h"

namespace Engine {

/// Letters that stand side by side. Lengths are in em of the style's size.
struct TextLine {
  int Begin = 0;
  int End = 0;      // after the spaces or the break that end it
  float Width = 0;  // without them
  float Ascent = 0;
  float Descent = 0;
  float Baseline = 0;  // below the top of the text
};

/// A text broken into lines; there is always one.
struct Lines {
  /// Lines end at spaces and after hyphens. A word that is wider than a line is cut where the line is full.
  static Lines Break(const std::vector<Letter>& letters, float width, float lineSpacing);

  std::vector<TextLine> All;
  Vector2 Size{0};
  bool CutsWords = false;
};

}  // namespace Engine
