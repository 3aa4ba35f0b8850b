#pragma once

#include "engine/graphics/Triangles.h"

namespace Engine {

class Texture;

/// Leaves only what shows the part of a packed texture that lies on its page, and takes the picture from there.
Triangles CutToPackedPart(const Triangles& whole, const Texture& texture);

}  // namespace Engine
