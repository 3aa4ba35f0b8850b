#pragma once

#include <string>
#include <string_view>

#include "engine/graphics/Pixels.h"

namespace Engine {

/// The bytes of a PNG file. Throws ArgumentError for a picture without pixels.
std::string EncodePng(const Pixels& pixels);

/// Reads any kind of PNG as RGBA. Throws ArgumentError when it is damaged or larger than a texture can be.
Pixels DecodePng(std::string_view bytes);

}  // namespace Engine
