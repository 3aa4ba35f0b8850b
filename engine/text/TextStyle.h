#pragma once

#include "engine/math/Alignment.h"

namespace Engine {

/// How a text is set. Sizes are in the units of the area that it is set into.
struct TextStyle {
  float Size = 36;    // of one em
  float MinSize = 0;  // above 0, the text shrinks this far to fit its area
  Alignment AlignedTo = Alignment::TopLeft;
  bool Wraps = true;
  float LineSpacing = 1;  // times the usual distance of lines
  bool HasMarkup = true;
  bool HasKerning = true;
  bool IsRightToLeft = false;  // the first character is the rightmost; see ShapeRightToLeft
};

}  // namespace Engine
