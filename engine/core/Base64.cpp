/*
 * Turns bytes into Base64 text and back. Encoding indexes the alphabet directly; decoding looks
 * letters up in a reverse table that is built from it at compile time.
 */
#include "engine/core/Base64.h"

#include <array>

namespace Engine {

namespace {

constexpr std::string_view Base64Letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

// The six bits of each letter, -1 for what is none.
constexpr std::array<int8_t, 256> Base64Values = [] {
  std::array<int8_t, 256> values{};
  values.fill(-1);
  for (int8_t i = 0; i < 64; ++i) values[Base64Letters[i]] = i;
  return values;
}();

}  // namespace

std::string EncodeBase64(std::span<const uint8_t> bytes) {
  // Starts as all '=', so the padding is whatever the loop leaves unwritten: one byte gives two
  // letters and "==".
  std::string text((bytes.size() + 2) / 3 * 4, '=');
  char* next = text.data();

  for (size_t i = 0; i < bytes.size(); i += 3) {
    const size_t left = bytes.size() - i;
    const uint32_t group = bytes[i] << 16 | (left > 1 ? bytes[i + 1] << 8 : 0) | (left > 2 ? bytes[i + 2] : 0);

    *next++ = Base64Letters[group >> 18];
    *next++ = Base64Letters[group >> 12 & 63];
    if (left > 1) *next++ = Base64Letters[group >> 6 & 63];
    if (left > 2) *next++ = Base64Letters[group & 63];
  }
  return text;
}

std::optional<std::vector<uint8_t>> DecodeBase64(std::string_view text) {
  if (text.size() % 4 != 0) return std::nullopt;
  // Takes off at most two '='. One that is left has the value -1 and fails in the loop.
  text.remove_suffix(text.ends_with("==") ? 2 : text.ends_with('='));

  std::vector<uint8_t> bytes(text.size() * 3 / 4);
  uint8_t* next = bytes.data();
  uint32_t bits = 0;
  int bitCount = 0;

  for (const unsigned char letter : text) {
    if (Base64Values[letter] < 0) return std::nullopt;
    bits = bits << 6 | Base64Values[letter];
    bitCount += 6;
    if (bitCount < 8) continue;

    bitCount -= 8;
    *next++ = static_cast<uint8_t>(bits >> bitCount);
  }
  // Up to four bits may be left over and are dropped: "QQ==" holds 12 bits, of which 8 make the
  // byte.
  return bytes;
}

}  // namespace Engine
