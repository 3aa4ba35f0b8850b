#include "tools/bake/Document.h"

#include <algorithm>

#include "engine/device/Files.h"
#include "tools/bake/BakeError.h"

namespace Bake {

using Engine::JsonValue;

JsonValue ReadDocument(const std::filesystem::path& root, const std::string& file) {
  const std::string text = Engine::ReadFile(root / file);
  try {
    JsonValue document = JsonValue::Parse(text);
    if (!document.IsObject()) throw BakeError(file, "a JSON object is needed");
    return document;
  } catch (const Engine::JsonError& error) {
    const auto line = 1 + std::ranges::count(text.substr(0, error.GetOffset()), '\n');
    throw BakeError(file, "line " + std::to_string(line) + ": " + error.what());
  }
}

std::string TextOfMember(const JsonValue& object, std::string_view key) {
  const JsonValue* member = object.IsObject() ? object.Find(key) : nullptr;
  return member && member->IsString() ? member->AsString() : "";
}

JsonValue* FindField(JsonValue& record, std::string_view name) {
  if (JsonValue* field = record.Find(name)) return field;
  return name.starts_with('_') ? record.Find(name.substr(1)) : record.Find("_" + std::string(name));
}

void MergeValue(JsonValue& value, const JsonValue& change) {
  const bool areRecords = value.IsObject() && change.IsObject() && !value.Find("call") && !change.Find("call");
  if (!areRecords || (change.Find("is") && TextOfMember(change, "is") != TextOfMember(value, "is"))) {
    value = change;
    return;
  }

  for (const JsonValue::Entry& entry : change.Entries()) {
    JsonValue* member = FindField(value, entry.Key);
    MergeValue(member ? *member : value.Set(entry.Key, {}), entry.Value);
  }
}

}  // namespace Bake
