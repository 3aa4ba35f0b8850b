/*
 * Fills the numbered holes of a pattern and writes numbers in the style that a hole asks for.
 * FormatList cuts out each hole and hands its style to FormatArgument::Write, which returns the
 * text made at construction or chooses a NumberLayout for WriteNumber. Hexadecimal goes straight
 * to fmt.
 */
#include "engine/core/Format.h"

#include <fmt/core.h>

#include <algorithm>
#include <charconv>
#include <cmath>

namespace Engine {
namespace {

template <class Real>
std::string ShortestText(Real value) {
  if (std::isnan(value)) return "NaN";
  if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
  // Gives the fewest digits that read back as the same Real. A float must therefore not be widened
  // first: 0.1f would show the digits of its error as a double.
  return fmt::format("{}", value);
}

struct NumberLayout {
  int LeastDigits = 1;
  int LeastDecimals = 0;
  int MostDecimals = 0;
  bool HasThousands = false;
};

/// Halves are rounded away from zero.
std::string WriteNumber(long double number, NumberLayout layout) {
  long double scale = std::pow(10.0L, layout.MostDecimals);
  long double rounded = std::round(std::abs(number) * scale);
  // The number is written as one integer and split afterwards. 0.05 with two decimals is 5, padded
  // to "005", then cut into "0" and "05".
  std::string digits = fmt::format("{:0{}.0f}", rounded, layout.LeastDigits + layout.MostDecimals);

  std::string whole = digits.substr(0, digits.size() - layout.MostDecimals);
  std::string decimals = digits.substr(whole.size());
  while (std::ssize(decimals) > layout.LeastDecimals && decimals.back() == '0') decimals.pop_back();
  if (layout.HasThousands) {
    // Goes from right to left, so the places still to come don't shift: 1234567 becomes
    // "1234,567", then "1,234,567".
    for (auto place = std::ssize(whole) - 3; place > 0; place -= 3) whole.insert(place, 1, ',');
  }
  // What rounds to zero loses its minus: -0.001 with two decimals is "0.00".
  return fmt::format("{}{}{}{}", number < 0 && rounded > 0 ? "-" : "", whole, decimals.empty() ? "" : ".", decimals);
}

// Each 0 is a digit that must appear, and # after the point one that may. "0.0#" has one least and
// two most decimals, so 2.5 stays "2.5" and 2.25 stays "2.25".
NumberLayout LayoutOfPicture(std::string_view picture) {
  const size_t point = std::min(picture.find('.'), picture.size());
  const std::string_view whole = picture.substr(0, point);
  const std::string_view decimals = picture.substr(std::min(point + 1, picture.size()));
  return {std::max(1, static_cast<int>(std::count(whole.begin(), whole.end(), '0'))),
          static_cast<int>(std::count(decimals.begin(), decimals.end(), '0')), static_cast<int>(decimals.size()),
          whole.find(',') != std::string_view::npos};
}

}  // namespace

FormatArgument::FormatArgument(float value) : _text(ShortestText(value)), _number(value) {}

FormatArgument::FormatArgument(double value) : _text(ShortestText(value)), _number(value) {}

std::string FormatArgument::Write(std::string_view style) const {
  // Text, NaN and the infinities ignore any style, even an unknown one.
  if (style.empty() || !_number || !std::isfinite(*_number)) return _text;

  const char kind = style[0];
  int count = std::string_view("FfNn").find(kind) != std::string_view::npos ? 2 : 1;
  // Leaves the default count in place when no digits follow the letter: "F" means "F2".
  std::from_chars(style.data() + 1, style.data() + style.size(), count);
  count = std::clamp(count, 0, 99);

  switch (kind) {
    case 'F':
    case 'f':
      return WriteNumber(*_number, {1, count, count});
    case 'N':
    case 'n':
      return WriteNumber(*_number, {1, count, count, true});
    case 'D':
    case 'd':
      return WriteNumber(*_number, {count});
    case 'X':
    case 'x': {
      // A negative number goes through int64_t, since converting it straight to an unsigned type
      // is undefined. It shows as two's complement of 64 bits.
      auto bits =
          *_number < 0 ? static_cast<uint64_t>(static_cast<int64_t>(*_number)) : static_cast<uint64_t>(*_number);
      return kind == 'X' ? fmt::format("{:0{}X}", bits, count) : fmt::format("{:0{}x}", bits, count);
    }
    case '0':
    case '#':
      return WriteNumber(*_number, LayoutOfPicture(style));
    default:
      throw ArgumentError(fmt::format("\"{}\" is no style of numbers.", style));
  }
}

std::string FormatList(std::string_view pattern, const FormatArgument* arguments, size_t count) {
  std::string text;
  for (size_t i = 0; i < pattern.size(); ++i) {
    const char letter = pattern[i];
    const bool isDoubledBrace = (letter == '{' || letter == '}') && pattern.substr(i + 1).starts_with(letter);
    if (letter != '{' || isDoubledBrace) {
      text += letter;
      if (isDoubledBrace) ++i;
      continue;
    }

    const size_t close = pattern.find('}', i);
    // Without a closing brace the length wraps to a huge one, which substr cuts to the rest of the
    // pattern. The check below then throws.
    std::string_view hole = pattern.substr(i + 1, close - i - 1);
    // Starts out of range, so a hole without a readable number fails the check below.
    size_t index = count;
    const char* end = std::from_chars(hole.data(), hole.data() + hole.size(), index).ptr;
    const std::string_view style = hole.substr(end - hole.data());
    if (close == std::string_view::npos || index >= count || (!style.empty() && style[0] != ':')) {
      throw ArgumentError(fmt::format("\"{}\" can't be filled with {} values.", pattern, count));
    }
    text += arguments[index].Write(style.substr(style.empty() ? 0 : 1));
    i = close;
  }
  return text;
}

}  // namespace Engine
