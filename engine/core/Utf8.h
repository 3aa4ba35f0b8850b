#pragma once

#include <string>
#include <string_view>

namespace Engine {

/// The character that begins at the offset, which moves on to the next one. A broken sequence reads as U+FFFD.
char32_t ReadUtf8(std::string_view text, size_t& offset);

void AppendUtf8(std::string& text, char32_t character);

std::u32string FromUtf8(std::string_view text);
std::string ToUtf8(std::u32string_view characters);

}  // namespace Engine
