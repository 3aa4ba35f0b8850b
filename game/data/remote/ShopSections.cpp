/*
 * Turns an offer's written start date into a point in time.
 */
#include "game/data/remote/ShopSections.h"

namespace Corvane::World {

bool IapOfferConfiguration::GetOfferStartDateTimeUtc(DateTime& start) const {
  constexpr std::string_view form = "yyyy-MM-ddTHH:mm:ss.fffZ";
  constexpr int fractionDigits = 3;

  const std::string_view text = _offerStartDate.OrEmpty();
  // The form has 24 characters, so "2026-03-01T09:30:00Z", which has 20, is turned down before any
  // parsing.
  const bool canBeInForm = _isTimerEnabled && text.size() == form.size() && text.ends_with('Z');
  const std::optional<DateTime> parsed = canBeInForm ? DateTime::Parse(text, fractionDigits) : std::nullopt;
  start = parsed.value_or(DateTime());
  return parsed.has_value();
}

}  // namespace Corvane::World
