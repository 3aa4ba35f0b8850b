/*
 * Checks the form of the text before converting it, and gets the narrower number from the wider
 * one.
 */
#include "game/platform/util/IntegerText.h"

#include <charconv>
#include <utility>

#include "engine/core/Names.h"

namespace Corvane::Enterprise {

bool IsIntegerText(std::string_view text) {
  text = Engine::Trim(text);
  if (text.starts_with('+') || text.starts_with('-')) text.remove_prefix(1);
  return !text.empty() && text.find_first_not_of("0123456789") == text.npos;
}

std::optional<int64_t> ParseLong(std::string_view text) {
  // Needed because from_chars stops at the first other character and would read "12ab" as 12.
  if (!IsIntegerText(text)) return std::nullopt;
  text = Engine::Trim(text);
  // from_chars accepts a minus sign but no plus.
  if (text.starts_with('+')) text.remove_prefix(1);

  int64_t number = 0;
  if (std::from_chars(text.data(), text.data() + text.size(), number).ec != std::errc()) return std::nullopt;
  return number;
}

std::optional<int> ParseInt(std::string_view text) {
  const std::optional<int64_t> number = ParseLong(text);
  // 3000000000 fits into 64 bits but not into a 32-bit int.
  if (!number || !std::in_range<int>(*number)) return std::nullopt;
  return static_cast<int>(*number);
}

}  // namespace Corvane::Enterprise
