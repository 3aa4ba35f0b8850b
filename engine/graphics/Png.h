#pragma once

#include <span>
#include <string>
#include <string_view>

#include "engine/core/List.h"
#include "engine/graphics/Pixels.h"

namespace Engine {

/// The bytes of a PNG file. Throws ArgumentError for a picture without pixels.
std::string EncodePng(Pixels pixels);

/// Reads any kind of PNG as RGBA. Throws ArgumentError when it is damaged or larger than a texture can be.
Pixels DecodePng(std::string_view bytes);

/// For pixels whose colours are not multiplied by their opacity, as those of the file aren't: they come back to the
/// bit.
std::string EncodePlainPng(const Pixels& pixels);
/// Also throws, before it takes any memory, when the picture has another size.
Pixels DecodePlainPng(std::string_view bytes, int width, int height);
/// Makes plain pixels fit for a texture.
void MultiplyByAlpha(std::span<uint8_t> rgba);

/// A file as records hold it, and back.
List<uint8_t> ToBytes(std::string_view file);
std::string ToFile(const List<uint8_t>& bytes);

}  // namespace Engine
