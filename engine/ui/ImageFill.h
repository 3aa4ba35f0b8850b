#pragma once

#include "engine/core/Enum.h"
#include "engine/graphics/Geometry.h"

namespace Engine {

/// Where a fill begins. The round ones start at twelve o'clock.
ENUM(FillMethod, FromLeft, FromRight, FromBottom, FromTop, Clockwise, CounterClockwise);

/// Cuts away all of the geometry but the share `amount`, 0 to 1, of the rectangle. What stays looks as it did.
void KeepFilledPart(Geometry& geometry, const Rect& rect, FillMethod method, float amount);

}  // namespace Engine
