/*
 * Turns hex text into a colour by way of one packed 32-bit number, and writes a colour back as
 * text.
 */
#include "engine/math/Color.h"

#include <fmt/core.h>

#include <charconv>
#include <cstdint>

namespace Engine {

std::optional<Color> Color::Parse(std::string_view text) {
  const bool hasAlpha = text.size() == 9;
  if (!text.starts_with('#') || (text.size() != 7 && !hasAlpha)) return std::nullopt;

  uint32_t bytes = 0;
  const char* end = text.data() + text.size();
  // Parsing stops at the first character that is no hex digit, so `ptr` reaches the end only if
  // all are.
  if (std::from_chars(text.data() + 1, end, bytes, 16).ptr != end) return std::nullopt;

  // Makes room for full opacity: 0x102030 becomes 0x102030FF.
  if (!hasAlpha) bytes = bytes << 8 | 0xFF;
  return FromBytes(bytes >> 24, bytes >> 16 & 0xFF, bytes >> 8 & 0xFF, bytes & 0xFF);
}

std::string Color::ToString() const {
  return fmt::format("#{:02X}{:02X}{:02X}{:02X}", ChannelToByte(R), ChannelToByte(G), ChannelToByte(B),
                     ChannelToByte(A));
}

}  // namespace Engine
