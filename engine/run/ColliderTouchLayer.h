#pragma once

#include <optional>

#include "engine/math/Bounds.h"
#include "engine/math/Rect.h"

// The last touch layer: a finger goes to the collider, no trigger, whose object is drawn in front of the others.
namespace Engine {

/// Where a box of the world is on the screen; none when no camera shows its layer.
std::optional<Rect> FindScreenArea(const Bounds& bounds, int layer);

}  // namespace Engine
