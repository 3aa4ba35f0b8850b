#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

namespace Corvane::Enterprise {

/// Decimal digits with an optional sign and white space around them. None for other text, or when out of range.
std::optional<int> ParseInt(std::string_view text);
std::optional<int64_t> ParseLong(std::string_view text);

/// Whether the text has that form, however large the number is.
bool IsIntegerText(std::string_view text);

}  // namespace Corvane::Enterprise
