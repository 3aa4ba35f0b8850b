/*
 * Computes a discount's percentage and writes an amount in the style of another price text. The
 * style is read from what lies between that text's first and last digit; what surrounds them, such
 * as a currency sign, is copied as it is.
 */
#include "game/managers/purchases/Prices.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/core/Format.h"
#include "engine/core/Names.h"

namespace Corvane::World::Prices {
namespace {

constexpr std::string_view Digits = "0123456789";

/// How the amount in a price is written.
struct NumberStyle {
  int Decimals = 0;
  std::string_view DecimalSeparator;
  std::string_view GroupSeparator;
};

/// Of a number that begins and ends with a digit.
NumberStyle ReadStyle(std::string_view number, float value) {
  std::vector<std::string_view> separators;
  for (size_t at = number.find_first_not_of(Digits); at != number.npos; at = number.find_first_not_of(Digits, at)) {
    separators.push_back(number.substr(at, number.find_first_of(Digits, at) - at));
    at += separators.back().size();
  }
  if (separators.empty()) return {};

  const int lastDigits = static_cast<int>(number.size() - number.find_last_not_of(Digits) - 1);
  // Three last digits may be a group or decimals, and the value decides. "1,200" worth 1200 is
  // whole with groups; worth 1.2 it has three decimals. "1.234,50" has two kinds of separator, so
  // the last one is the decimal one.
  const bool isWhole = lastDigits == 3 && separators.front() == separators.back() && value >= 1000;
  if (isWhole) return {.GroupSeparator = separators.front()};
  return {lastDigits, separators.back(), separators.size() > 1 ? separators.front() : ""};
}

// Replaces both separators in one pass, so a comma just written isn't taken for a group's:
// 1,234.50 becomes 1.234,50.
std::string Write(float value, const NumberStyle& style) {
  std::string text;
  for (char letter : Format("{0:N" + std::to_string(style.Decimals) + "}", value)) {
    if (letter == '.') {
      text += style.DecimalSeparator;
    } else if (letter == ',') {
      text += style.GroupSeparator;
    } else {
      text += letter;
    }
  }
  return text;
}

}  // namespace

int GetDiscountPercentage(float fullPrice, float salePrice) {
  // From 9.99 to 4.99 is 50.05 percent, so 51. A full price of 0 gives no finite number, which
  // must not be cast to int, and returns 0.
  const float percentage = std::ceil((fullPrice - salePrice) / fullPrice * 100);
  return std::isfinite(percentage) ? static_cast<int>(std::clamp(percentage, -100.0f, 100.0f)) : 0;
}

std::string FormatPriceWithGivenFormattedPricePattern(std::string_view formattedPricePattern, float patternPrice,
                                                      float priceToFormat) {
  const std::string_view pattern = Trim(formattedPricePattern);
  const size_t begin = pattern.find_first_of(Digits);
  if (begin == pattern.npos) return Format("{0:F2}", priceToFormat);

  const size_t end = pattern.find_last_of(Digits) + 1;
  const NumberStyle style = ReadStyle(pattern.substr(begin, end - begin), patternPrice);
  return Format("{0}{1}{2}", pattern.substr(0, begin), Write(priceToFormat, style), pattern.substr(end));
}

}  // namespace Corvane::World::Prices
