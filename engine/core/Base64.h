#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

/// The standard alphabet, filled up with '=', on one line.
std::string EncodeBase64(std::span<const uint8_t> bytes);

/// None for text in any other form.
std::optional<std::vector<uint8_t>> DecodeBase64(std::string_view text);

}  // namespace Engine
