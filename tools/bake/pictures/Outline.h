#pragma once

#include <cstdint>
#include <vector>

#include "engine/math/Vector.h"

namespace Bake {

/// A closed line round a shape, which lies to its left.
using Outline = std::vector<Engine::Vector2>;

/// The outlines of all that is at least half opaque, those of holes too. The pixels are as `Picture` rasterises them.
/// The points are counted in pixels from the bottom left, and no line is farther than half a pixel from the edge.
std::vector<Outline> TraceOutlines(const std::vector<uint32_t>& pixels, int width, int height);

/// The one that encloses most.
Outline TakeLargest(std::vector<Outline> outlines);

}  // namespace Bake
