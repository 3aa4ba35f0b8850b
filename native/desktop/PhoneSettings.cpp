#include "native/desktop/PhoneSettings.h"

#include "engine/core/Format.h"
#include "engine/json/Json.h"
#include "engine/json/JsonValue.h"

namespace Native {
namespace {

/// Reading a record would skip a misspelt key without a word.
void RequireKnownKeys(const JsonValue& given, const JsonValue& known) {
  for (const auto& [key, value] : given.Entries()) {
    if (!known.Find(key)) throw ArgumentError(Format("The phone has no setting \"{0}\".", key));
  }
}

/// Read after every key, so that a fault is told by its key and not by a place in a text that nobody wrote.
PhoneSettings ReadPhoneSettings(const JsonValue& all, const std::string& changedKey) {
  try {
    auto settings = FromJson<PhoneSettings>(all.ToText());
    Format(settings.PriceFormat, settings.Price);
    if (settings.Permissions) return settings;
  } catch (const Error&) {
  }
  throw ArgumentError(Format("The phone's setting \"{0}\" can't be {1}.", changedKey, all.At(changedKey).ToText()));
}

}  // namespace

void PhoneSettings::Change(std::string_view json, const std::filesystem::path& folder) {
  JsonValue all = JsonValue::Parse(ToJson(*this));
  JsonValue changes = JsonValue::Parse(json);
  RequireKnownKeys(changes, all);

  PhoneSettings changed = *this;
  for (auto& [key, value] : changes.Entries()) {
    if (key == "packs") {
      for (const auto& pack : value.Entries()) RequireKnownKeys(pack.Value, JsonValue::Parse(ToJson(PackSettings())));
    }
    if (key.ends_with("Configuration") && value.IsString() && std::filesystem::exists(folder / value.AsString())) {
      value = (folder / value.AsString()).string();
    }
    all.Set(key, value);
    changed = ReadPhoneSettings(all, key);
  }
  *this = changed;
}

}  // namespace Native
