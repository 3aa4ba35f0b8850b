#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace Engine {

/// One of `<br>`, `<size=150%>`, `<color=#E5533D>`, `<link="terms">` and the closing tags of the last three.
struct MarkupTag {
  enum class Kind { Break, Size, Color, Link };

  Kind What = Kind::Break;
  bool IsClosing = false;
  std::string_view Name;
  std::string_view Value;  // without its quotes
  std::string_view Whole;
};

/// The tag with which the text begins. Anything else between angle brackets is no tag, but text to be shown.
std::optional<MarkupTag> ReadMarkupTag(std::string_view text);

/// What a reader sees of a text: no tags, and a line break for each `<br>`.
std::string WithoutMarkup(std::string_view text);

}  // namespace Engine
