/*
 * Converts between UTF-8 and single code points. Reading moves the offset by at least one byte
 * even over broken input, so a loop over the text ends.
 */
#include "engine/core/Utf8.h"

#include <bit>

namespace Engine {

char32_t ReadUtf8(std::string_view text, size_t& offset) {
  constexpr char32_t broken = 0xFFFD;

  // The offset must lie inside the text.
  const unsigned char first = text[offset++];
  const int length = std::countl_one(first);
  if (length == 0) return first;
  if (length == 1 || length > 4) return broken;

  // For C3 A9 the length is 2: C3 leaves 3, and A9 adds 29, which gives E9.
  char32_t character = first & (0x7F >> length);
  for (int i = 1; i < length; ++i) {
    // The byte that breaks the sequence isn't consumed; it is read next as a beginning.
    if (offset == text.size() || (text[offset] & 0xC0) != 0x80) return broken;
    character = character << 6 | (text[offset++] & 0x3F);
  }
  return character <= 0x10FFFF ? character : broken;
}

void AppendUtf8(std::string& text, char32_t character) {
  if (character < 0x80) {
    text += static_cast<char>(character);
    return;
  }

  const int length = character < 0x800 ? 2 : character < 0x10000 ? 3 : 4;
  // The low byte of the shifted FF00 holds the length marker: C0 for 2 bytes, E0 for 3.
  text += static_cast<char>(0xFF00 >> length | character >> 6 * (length - 1));
  for (int i = length - 2; i >= 0; --i) text += static_cast<char>(0x80 | (character >> 6 * i & 0x3F));
}

std::u32string FromUtf8(std::string_view text) {
  std::u32string characters;
  for (size_t offset = 0; offset < text.size();) characters += ReadUtf8(text, offset);
  return characters;
}

std::string ToUtf8(std::u32string_view characters) {
  std::string text;
  for (const char32_t character : characters) AppendUtf8(text, character);
  return text;
}

}  // namespace Engine
