#pragma once

#include <string>
#include <string_view>

#include "game/util/Namespaces.h"

namespace Corvane::World::Prices {

/// Rounded up; 0 or less when nothing is saved.
int GetDiscountPercentage(float fullPrice, float salePrice);

/// Writes a price as the store has written another: with its currency, its decimals and its separators. What that other
/// price is worth tells "1,200" yen from "1,200" dinars.
std::string FormatPriceWithGivenFormattedPricePattern(std::string_view formattedPricePattern, float patternPrice,
                                                      float priceToFormat);

}  // namespace Corvane::World::Prices
