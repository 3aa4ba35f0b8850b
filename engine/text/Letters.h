#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Color.h"
#include "engine/text/TextStyle.h"
#include "engine/text/Typeface.h"

namespace Engine {

/// One character with its glyph and what markup has made of it. Lengths are in em of the style's size.
struct Letter {
  char32_t Character = 0;
  Glyph* Shape = nullptr;  // none for what leaves no ink
  float Scale = 1;
  float Advance = 0;
  float Kerning = 0;  // added to the gap from the letter before, unless a line begins here
  float Ascent = 0;
  float Descent = 0;
  std::optional<Color> Tint;
  int Link = -1;  // its place among the links

  bool IsBreak() const { return Character == '\n'; }
  /// A line may end after it, and it takes no room there.
  bool IsSpace() const { return Character == ' ' || Character == '\t' || Character == 0x200B; }
  /// An accent or a vowel sign, which sits on the letter before it.
  bool IsMark() const { return Shape && Advance == 0; }
};

/// A text without its markup.
struct Letters {
  /// Each character is taken from the first typeface that has it, and is a box when none has.
  static Letters Read(std::string_view text, const Typefaces& typefaces, const TextStyle& style);

  std::vector<Letter> All;  // and last a line break, which gives an empty line its height and the caret its end
  std::vector<std::string> LinkIds;
};

}  // namespace Engine
