/*
 * Keeps typed preferences in memory and stores them as one JSON file. The first access opens and
 * reads the file; setters go through Change, which marks the values as changed. They reach the
 * disk on Save, when the program is suspended, or on Reset, which also closes the file, so that
 * the next access reads it anew.
 */
#include "engine/device/EnginePreferences.h"

#include <cmath>
#include <map>
#include <memory>
#include <variant>

#include "engine/core/Format.h"
#include "engine/core/Frame.h"
#include "engine/core/Log.h"
#include "engine/device/Application.h"
#include "engine/device/Files.h"
#include "engine/device/Paths.h"
#include "engine/json/JsonValue.h"

namespace Engine {
namespace {

/// The values and their file: {"volume":{"float":0.5},"runs":{"int":3},"name":{"text":"Mia"}}.
class EnginePreferenceFile {
 public:
  using Value = std::variant<int, float, std::string>;

  EnginePreferenceFile() {
    if (!std::filesystem::exists(_path)) return;
    try {
      const JsonValue stored = JsonValue::Parse(ReadFile(_path));
      for (const JsonValue::Entry& entry : stored.Entries()) _values[entry.Key] = ReadValue(entry.Value);
    } catch (const std::exception& error) {
      // The unreadable file is moved aside so that a later Save doesn't write over it. Entries
      // read before the error stay in use.
      Log::Error(
          Format("The preferences can't be read and are kept as '{0}': {1}", MoveAside(_path).string(), error.what()));
    }
  }

  bool Has(std::string_view key) const { return _values.contains(key); }

  template <class T>
  T Get(std::string_view key, T defaultValue) const {
    const auto entry = _values.find(key);
    // A value of another type counts as missing: after SetInt, GetFloat on the same key returns
    // the default.
    const T* value = entry == _values.end() ? nullptr : std::get_if<T>(&entry->second);
    return value ? *value : defaultValue;
  }

  // For writing only, as the call itself marks the values as changed, whatever the caller then
  // does.
  std::map<std::string, Value, std::less<>>& Change() {
    _isChanged = true;
    return _values;
  }

  void Save() {
    if (!_isChanged) return;

    JsonValue stored = JsonValue::MakeObject();
    for (const auto& [key, value] : _values) stored.Set(key, WriteValue(value));
    WriteFile(_path, stored.ToText());
    // Cleared only after the write, so if that throws, the next Save tries again.
    _isChanged = false;
  }

 private:
  static Value ReadValue(const JsonValue& stored) {
    if (const JsonValue* number = stored.Find("int")) return number->AsInt();
    if (const JsonValue* number = stored.Find("float")) return number->AsFloat();
    return stored.At("text").AsString();
  }

  static JsonValue WriteValue(const Value& value) {
    // In the order of the alternatives in Value, whose index picks the name; ReadValue looks for
    // the same names. Storing the kind keeps a float of 2 from coming back as an int.
    constexpr const char* kinds[] = {"int", "float", "text"};
    JsonValue stored = JsonValue::MakeObject();
    std::visit([&](const auto& held) { stored.Set(kinds[value.index()], held); }, value);
    return stored;
  }

  std::filesystem::path _path = Paths::GetPersistent() / "engine-preferences.json";
  std::map<std::string, Value, std::less<>> _values;
  bool _isChanged = false;
  // Captures this, so the object must stay at its address, as it does behind the unique_ptr.
  // Declared last, it is destroyed before the fields that Save uses.
  Connection _suspending = Application::OnSuspending.Add([this] { Save(); });
};

std::unique_ptr<EnginePreferenceFile> openPreferenceFile;

EnginePreferenceFile& PreferenceFile() {
  if (!openPreferenceFile) openPreferenceFile = std::make_unique<EnginePreferenceFile>();
  return *openPreferenceFile;
}

}  // namespace

int EnginePreferences::GetInt(std::string_view key, int defaultValue) {
  return PreferenceFile().Get(key, defaultValue);
}

float EnginePreferences::GetFloat(std::string_view key, float defaultValue) {
  return PreferenceFile().Get(key, defaultValue);
}

std::string EnginePreferences::GetString(std::string_view key, std::string_view defaultValue) {
  // Converted because Get looks for exactly the type of its default, and Value holds std::string.
  return PreferenceFile().Get(key, std::string(defaultValue));
}

void EnginePreferences::SetInt(std::string_view key, int value) { PreferenceFile().Change()[std::string(key)] = value; }

void EnginePreferences::SetFloat(std::string_view key, float value) {
  // JSON has no way to write infinity or NaN. Throwing before Change leaves the values unmarked.
  if (!std::isfinite(value)) throw ArgumentError(Format("The preference '{0}' must be a finite number.", key));
  PreferenceFile().Change()[std::string(key)] = value;
}

void EnginePreferences::SetString(std::string_view key, std::string_view value) {
  PreferenceFile().Change()[std::string(key)] = std::string(value);
}

bool EnginePreferences::HasKey(std::string_view key) { return PreferenceFile().Has(key); }

void EnginePreferences::Remove(std::string_view key) { PreferenceFile().Change().erase(std::string(key)); }

void EnginePreferences::Clear() { PreferenceFile().Change().clear(); }

void EnginePreferences::Save() { PreferenceFile().Save(); }

void EnginePreferences::Reset() {
  // The move empties the global before Save runs, so the file counts as closed even if saving
  // throws.
  if (const std::unique_ptr<EnginePreferenceFile> file = std::move(openPreferenceFile)) file->Save();
}

ON_RESET(Engine, &EnginePreferences::Reset)

}  // namespace Engine
