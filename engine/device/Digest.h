#pragma once

#include <string>
#include <string_view>

namespace Engine {

/// Digests as raw bytes; ToHex makes them readable.
std::string Sha1(std::string_view bytes);
std::string Sha256(std::string_view bytes);

/// Two small hexadecimal digits a byte.
std::string ToHex(std::string_view bytes);

}  // namespace Engine
