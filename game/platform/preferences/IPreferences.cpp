/*
 * Builds dates, spans and 64-bit integers on GetLong and the text form of Set, which the
 * implementations supply.
 */
#include "game/platform/preferences/IPreferences.h"

namespace Corvane::Enterprise {

DateTime IPreferences::GetDateTime(const Text& key, DateTime defaultValue) const {
  const int64_t packedDefault = defaultValue.ToBinary();
  const int64_t packed = GetLong(key, packedDefault);
  // A stored number that FromBinary rejects gives the default, as a missing key does.
  return packed == packedDefault ? defaultValue : DateTime::FromBinary(packed).value_or(defaultValue);
}

TimeSpan IPreferences::GetTimespan(const Text& key, TimeSpan defaultValue) const {
  return TimeSpan(GetLong(key, defaultValue.GetTicks()));
}

void IPreferences::Set(const Text& key, int64_t value) { Set(key, Text(std::to_string(value))); }

}  // namespace Corvane::Enterprise
