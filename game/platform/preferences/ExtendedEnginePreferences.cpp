/*
 * Keeps typed values in the engine's store, which is handed only integers and texts here. Flags go
 * through the integer methods, while 64-bit integers and dates end up as decimal text by way of
 * IPreferences::Set.
 */
#include "game/platform/preferences/ExtendedEnginePreferences.h"

#include "engine/device/EnginePreferences.h"
#include "game/platform/util/IntegerText.h"

namespace Corvane::Enterprise {

bool ExtendedEnginePreferences::HasKey(const Text& key) const { return EnginePreferences::HasKey(*key); }

void ExtendedEnginePreferences::Remove(const Text& key) { EnginePreferences::Remove(*key); }

void ExtendedEnginePreferences::Clear() { EnginePreferences::Clear(); }

void ExtendedEnginePreferences::Save() { EnginePreferences::Save(); }

bool ExtendedEnginePreferences::GetBool(const Text& key, bool defaultValue) const {
  // The default turns into 1 or 0 on the way in, and a stored number above zero reads as true.
  return GetInt(key, defaultValue) > 0;
}

int ExtendedEnginePreferences::GetInt(const Text& key, int defaultValue) const {
  return EnginePreferences::GetInt(*key, defaultValue);
}

int64_t ExtendedEnginePreferences::GetLong(const Text& key, int64_t defaultValue) const {
  return ParseLong(EnginePreferences::GetString(*key)).value_or(defaultValue);
}

Text ExtendedEnginePreferences::GetString(const Text& key, const Text& defaultValue) const {
  // Asking HasKey first lets a null default come back as null instead of the empty text that the
  // engine is given.
  return HasKey(key) ? Text(EnginePreferences::GetString(*key, defaultValue.OrEmpty())) : defaultValue;
}

void ExtendedEnginePreferences::Set(const Text& key, bool value) { Set(key, value ? 1 : 0); }

void ExtendedEnginePreferences::Set(const Text& key, int value) { EnginePreferences::SetInt(*key, value); }

void ExtendedEnginePreferences::Set(const Text& key, const Text& value) { EnginePreferences::SetString(*key, *value); }

void ExtendedEnginePreferences::Set(const Text& key, DateTime value) {
  // A local time is converted before it is packed, so the number holds the UTC instant.
  Set(key, (value.GetKind() == DateTimeKind::Local ? value.ToUniversalTime() : value).ToBinary());
}

}  // namespace Corvane::Enterprise
