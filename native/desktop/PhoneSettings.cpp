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

}  // namespace

void PhoneSettings::Change(std::string_view json, const std::filesystem::path& folder) {
  JsonValue all = JsonValue::Parse(ToJson(*this));
  JsonValue changes = JsonValue::Parse(json);
  RequireKnownKeys(changes, all);

  for (auto& [key, value] : changes.Entries()) {
    if (key == "packs") {
      for (const auto& pack : value.Entries()) RequireKnownKeys(pack.Value, JsonValue::Parse(ToJson(PackSettings())));
    }
    if (key.ends_with("Configuration") && value.IsString() && std::filesystem::exists(folder / value.AsString())) {
      value = (folder / value.AsString()).string();
    }
    all.Set(key, value);
  }
  *this = FromJson<PhoneSettings>(all.ToText());
}

}  // namespace Native
