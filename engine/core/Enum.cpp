/*
 * Builds a table of names and numbers from the source text of an enumeration, then uses it to
 * write values as text and to read them back. The constructor reads each number with the same
 * parser that serves Parse, so an item may refer to those before it. Entries hold views, so the
 * characters that they show must outlive the table.
 */
#include "engine/core/Enum.h"

#include <charconv>

#include "engine/core/Format.h"
#include "engine/core/Names.h"

namespace Engine {

EnumNames::EnumNames(std::string_view typeName, std::string_view declaration, bool isFlags)
    : _typeName(typeName), _isFlags(isFlags) {
  for (std::string_view item : SplitArguments(declaration)) {
    const size_t equals = item.find('=');
    std::optional<int> value;
    if (equals != std::string_view::npos) {
      value = ParseJoined(item.substr(equals + 1), '|');
    } else {
      // As in C++, an item without a number follows the one before it: None, Hold = 2, Loop gives
      // 0, 2, 3.
      value = _entries.empty() ? 0 : _entries.back().Value + 1;
    }
    if (!value) throw NotSupportedError(Format("The value of {0} in {1} can't be read.", item, typeName));
    _entries.push_back({Trim(item.substr(0, equals)), *value});
  }
}

std::string EnumNames::ToString(int value) const {
  for (const Entry& entry : _entries) {
    if (entry.Value == value) return std::string(entry.Name);
  }

  std::string names;
  int unnamed = value;
  for (const Entry& entry : _entries) {
    // An entry of zero would match every value. With A = 1 and B = 2, 3 becomes "A, B", but 7
    // leaves bit 4 unnamed and is written "7".
    if (!_isFlags || entry.Value == 0 || (unnamed & entry.Value) != entry.Value) continue;
    if (!names.empty()) names += ", ";
    names += entry.Name;
    unnamed &= ~entry.Value;
  }
  return unnamed == 0 && !names.empty() ? names : std::to_string(value);
}

std::optional<int> EnumNames::Parse(std::string_view text) const {
  return _isFlags ? ParseJoined(text, ',') : ParseOne(text);
}

std::optional<int> EnumNames::ParseOne(std::string_view text) const {
  text = Trim(text);
  for (const Entry& entry : _entries) {
    if (entry.Name == text) return entry.Value;
  }

  const bool isBit = text.starts_with("1 << ");
  const bool isHexadecimal = text.starts_with("0x");
  // std::from_chars takes no "0x" itself.
  text.remove_prefix(isBit ? 5 : isHexadecimal ? 2 : 0);
  int number = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number, isHexadecimal ? 16 : 10);
  if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  // The mask keeps the shift within the width of an int.
  return isBit ? 1 << (number & 31) : number;
}

std::optional<int> EnumNames::ParseJoined(std::string_view text, char separator) const {
  int bits = 0;
  while (true) {
    const size_t end = text.find(separator);
    const std::optional<int> value = ParseOne(text.substr(0, end));
    // One unreadable or empty part fails the whole text.
    if (!value) return std::nullopt;
    bits |= *value;
    if (end == std::string_view::npos) return bits;
    text.remove_prefix(end + 1);
  }
}

}  // namespace Engine
