/*
 * Serves typed reads from a map in memory that the constructor fills from the phone's JSON, and
 * writes changes to both that map and the phone. The typed setters end in the text overload of
 * Set, and the typed getters parse what GetString returns. A null key throws before either side is
 * touched.
 */
#include "game/platform/preferences/Preferences.h"

#include <algorithm>

#include "engine/json/Json.h"
#include "game/platform/util/IntegerText.h"
#include "native/Phone.h"

namespace Corvane::Enterprise {
namespace {

const std::string& RequirePreferenceKey(const Text& key) {
  if (!key) ThrowArgumentNull("key");
  return *key;
}

/// Empty for whatever is not an object of texts.
OrderedMap<std::string, Text> ParseCollection(const Text& json) {
  const auto values = TryFromJson<OrderedMap<std::string, Text>>(json.OrEmpty());
  return values ? values : OrderedMap<std::string, Text>();
}

/// Drops the commas between thousands and a fraction of zeros.
std::string WithoutNumberDecoration(std::string_view text) {
  // "1,000.00" loses its fraction, then its comma, and becomes "1000". "5.5" is returned as it is,
  // since cutting it would change the number.
  std::string number(Trim(text));
  if (size_t point = number.find('.'); point != number.npos) {
    if (number.find_first_not_of('0', point + 1) != number.npos) return number;
    number.erase(point);
  }
  // Without a digit this is the end of the text, so the removal below has nothing to do. A comma
  // before the first digit stays: ",5" isn't turned into "5".
  const size_t firstDigit = std::min(number.find_first_of("0123456789"), number.size());
  number.erase(std::remove(number.begin() + firstDigit, number.end(), ','), number.end());
  return number;
}

}  // namespace

Preferences::Preferences(std::string name)
    : _name(std::move(name)), _phoneStore(Native::Phone::Get().GetClass(Native::Phone::PreferencesClass)) {
  _phoneStore->Call("init", Native::Phone::Get().GetActivity());
  _storedValues = ParseCollection(_phoneStore->Call<Text>("loadPreferences", _name));
}

bool Preferences::HasKey(const Text& key) const { return _storedValues.ContainsKey(RequirePreferenceKey(key)); }

void Preferences::Remove(const Text& key) {
  _storedValues.Remove(RequirePreferenceKey(key));
  GetPhoneStore().Call("remove", _name, key);
}

void Preferences::Clear() {
  _storedValues.Clear();
  GetPhoneStore().Call("clear", _name);
}

bool Preferences::GetBool(const Text& key, bool defaultValue) const {
  const std::string word = ToLowerAscii(Trim(GetString(key, nullptr).ToString()));
  // Only the two words decide, in any letter case: " TRUE " is true, while "1" or a missing key
  // gives the default.
  return word == "true" || (word != "false" && defaultValue);
}

int Preferences::GetInt(const Text& key, int defaultValue) const {
  return ParseInt(GetString(key, nullptr).ToString()).value_or(defaultValue);
}

int64_t Preferences::GetLong(const Text& key, int64_t defaultValue) const {
  return ParseLong(WithoutNumberDecoration(GetString(key, nullptr).ToString())).value_or(defaultValue);
}

Text Preferences::GetString(const Text& key, const Text& defaultValue) const {
  return _storedValues.GetOrDefault(RequirePreferenceKey(key), defaultValue);
}

Text Preferences::GetStringFromCopy(const Text& key) const {
  return GetPhoneStore().Call<Text>("getFromCopy", _name, RequirePreferenceKey(key));
}

void Preferences::Set(const Text& key, bool value) { Set(key, value ? "True" : "False"); }

void Preferences::Set(const Text& key, int value) { Set(key, int64_t{value}); }

void Preferences::Set(const Text& key, const Text& value) {
  if (!value) ThrowArgumentNull("value");
  _storedValues.Set(RequirePreferenceKey(key), value);
  GetPhoneStore().Call("set", _name, key, value);
}

// The time is packed as it comes, with no change to UTC first.
void Preferences::Set(const Text& key, DateTime value) { Set(key, value.ToBinary()); }

// Reads other than GetStringFromCopy don't come through here, so they still work after Dispose.
Native::Service& Preferences::GetPhoneStore() const {
  if (!_phoneStore) throw ObjectDisposedError();
  return *_phoneStore;
}

}  // namespace Corvane::Enterprise
