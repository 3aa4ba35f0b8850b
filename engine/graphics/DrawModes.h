#pragma once

#include "engine/core/Enum.h"

namespace Engine {

/// How what is drawn meets what is there. Erase takes opacity away; Replace also copies transparency; Invisible
/// is for masks, which only change the stencil buffer.
ENUM(BlendMode, Over, Add, Multiply, Erase, Replace, Invisible);

/// A pixel is drawn when "reference, comparison, value in the stencil buffer" is true.
ENUM(StencilComparison, Never = 1, Less, Equal, LessOrEqual, Greater, NotEqual, GreaterOrEqual, Always);

/// What drawing a pixel that is at least half opaque does to its value in the stencil buffer.
ENUM(StencilChange, Keep, Raise, Lower);

/// Materials with a queue below `FirstBlended` are drawn in a pass of their own, before all others.
struct RenderQueue {
  static constexpr int Opaque = 2000;
  static constexpr int FirstBlended = 2501;
  static constexpr int Blended = 3000;
};

}  // namespace Engine
