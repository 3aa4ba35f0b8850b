#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace Engine {

/// Packs bytes as a gzip stream. The same bytes always give the same stream.
std::string Gzip(std::string_view bytes);

constexpr size_t LargestUnpackedSize = 64 << 20;  // bytes

/// Unpacks a gzip stream; none when it is damaged, cut short or too large.
std::optional<std::string> Gunzip(std::string_view packed);

}  // namespace Engine
