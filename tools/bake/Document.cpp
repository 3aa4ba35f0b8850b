/*
 * Reads authored JSON into values and offers the small operations on them that a bake needs:
 * building lists and objects, looking up members, rounding, and merging one record into another.
 * Text passes through ReadJson, which turns parse errors into a BakeError with file and line. The
 * lookups treat a missing or mistyped member as empty, except TakeText, which refuses a wrong
 * type. FindField accepts a name with or without its leading underscore, and MergeValue relies on
 * that to find the member a change means.
 */
#include "tools/bake/Document.h"

#include <fnmatch.h>

#include <algorithm>
#include <cmath>

#include "engine/device/Files.h"
#include "engine/json/JsonReader.h"
#include "tools/bake/BakeError.h"

namespace Bake {

using Engine::JsonReader;
using Engine::JsonValue;

namespace {

/// Of two members with one name the first would get lost.
void ForbidTwins(JsonReader& reader) {
  // Each branch consumes exactly one value, so after the recursive call the reader stands at the
  // next item or member.
  if (reader.Peek() == Engine::JsonKind::Array) {
    reader.BeginArray();
    while (reader.NextItem()) ForbidTwins(reader);
  } else if (reader.Peek() == Engine::JsonKind::Object) {
    std::set<std::string> known;
    reader.BeginObject();
    while (reader.NextMember()) {
      // Taken before the key is read, so that the error points at the second key and not behind
      // it.
      const size_t offset = reader.GetOffset();
      const std::string key(reader.ReadKey());
      if (!known.insert(key).second) reader.FailExpecting("another name than \"" + key + "\" again", offset);
      ForbidTwins(reader);
    }
  } else {
    reader.Skip();
  }
}

}  // namespace

JsonValue ReadJson(const std::string& text, const std::string& file) {
  try {
    JsonReader reader(text, Engine::JsonSyntax::Authored);
    // This pass only checks and uses up its reader; Parse then starts again from the text.
    ForbidTwins(reader);
    return JsonValue::Parse(text);
  } catch (const Engine::JsonError& error) {
    const auto line = 1 + std::ranges::count(text.substr(0, error.GetOffset()), '\n');
    throw BakeError(file, "line " + std::to_string(line) + ": " + error.what());
  }
}

JsonValue ReadJsonFile(const std::filesystem::path& root, const std::string& file) {
  return ReadJson(Engine::ReadFile(root / file), file);
}

JsonValue ReadDocument(const std::filesystem::path& root, const std::string& file) {
  JsonValue document = ReadJsonFile(root, file);
  if (!document.IsObject()) throw BakeError(file, "a JSON object is needed");
  return document;
}

JsonValue SettingsOfFile(const JsonValue& imports, const std::string& name, std::set<std::string>& usedPatterns) {
  JsonValue settings = JsonValue::MakeObject();
  for (const auto& [pattern, fields] : imports.Entries()) {
    // With no flags, a `*` also matches slashes. An entry that is no object is passed over and
    // doesn't count as used.
    if (!fields.IsObject() || fnmatch(pattern.c_str(), name.c_str(), 0) != 0) continue;
    usedPatterns.insert(pattern);
    // Entries apply in written order: after "*.png" sets a field to 1 and "b*.png" sets it to 2,
    // "b1.png" has 2.
    for (const auto& [key, value] : fields.Entries()) settings.Set(key, value);
  }
  return settings;
}

std::string BelowPlace(const std::string& place, const std::string& name) {
  return place.empty() || name.empty() ? place + name : place + "/" + name;
}

JsonValue ListOf(std::initializer_list<JsonValue> items) {
  JsonValue list = JsonValue::MakeArray();
  list.Items().assign(items);
  return list;
}

JsonValue ObjectOf(std::initializer_list<JsonValue::Entry> members) {
  JsonValue object = JsonValue::MakeObject();
  object.Entries().assign(members);
  return object;
}

// 1.23456 becomes 1235 / 1000 = 1.235. Adding 0.0 turns a negative zero, as from -0.0004, into
// plain zero.
JsonValue RoundedNumber(double number) { return std::round(number * 1000) / 1000 + 0.0; }

JsonValue RoundedPair(Engine::Vector2 pair) { return ListOf({RoundedNumber(pair.x), RoundedNumber(pair.y)}); }

std::span<JsonValue> ItemsOfMember(JsonValue& object, std::string_view key) {
  JsonValue* member = object.IsObject() ? object.Find(key) : nullptr;
  return member && member->IsArray() ? member->Items() : std::span<JsonValue>();
}

std::span<const JsonValue> ItemsOfMember(const JsonValue& object, std::string_view key) {
  // The cast is harmless because the other overload only looks the member up, and the span handed
  // out is const again.
  return ItemsOfMember(const_cast<JsonValue&>(object), key);
}

std::string TextOfMember(const JsonValue& object, std::string_view key) {
  const JsonValue* member = object.IsObject() ? object.Find(key) : nullptr;
  return member && member->IsString() ? member->AsString() : "";
}

std::string TakeText(JsonValue& object, const std::string& key, const std::string& file) {
  const JsonValue* member = object.Find(key);
  if (!member) return "";
  if (!member->IsString()) throw BakeError(file, key + ": a text is needed");

  // Copied first, since `member` points into the object and Remove ends its life.
  const std::string text = member->AsString();
  object.Remove(key);
  return text;
}

bool Says(const JsonValue& object, std::string_view key, const JsonValue& value) {
  const JsonValue* member = object.Find(key);
  return member && *member == value;
}

Engine::Vector3 ReadPlace(const JsonValue& object) {
  Engine::Vector3 place(0);
  const auto written = ItemsOfMember(object, "at");
  // Items past the third are ignored, and one that is no number leaves its axis at zero: [1, "x",
  // 3] gives (1, 0, 3).
  for (size_t axis = 0; axis < std::min<size_t>(written.size(), 3); ++axis) {
    if (written[axis].IsNumber()) place[axis] = written[axis].AsFloat();
  }
  return place;
}

void ForEachText(const JsonValue& value, const std::function<void(const std::string&)>& take) {
  if (value.IsString()) take(value.AsString());
  if (value.IsArray()) {
    for (const JsonValue& item : value.Items()) ForEachText(item, take);
  }
  if (value.IsObject()) {
    for (const auto& [key, member] : value.Entries()) ForEachText(member, take);
  }
}

JsonValue* FindField(JsonValue& record, std::string_view name) {
  // The exact spelling wins where a record has both.
  if (JsonValue* field = record.Find(name)) return field;
  return name.starts_with('_') ? record.Find(name.substr(1)) : record.Find("_" + std::string(name));
}

const JsonValue* FindField(const JsonValue& record, std::string_view name) {
  return FindField(const_cast<JsonValue&>(record), name);
}

void MergeValue(JsonValue& value, const JsonValue& change) {
  const bool areRecords = value.IsObject() && change.IsObject() && !value.Find("call") && !change.Find("call");
  // A change without "is" merges into a record of any class; one with another "is" replaces the
  // record whole, so no fields of the old class stay behind.
  if (!areRecords || (change.Find("is") && TextOfMember(change, "is") != TextOfMember(value, "is"))) {
    value = change;
    return;
  }

  for (const JsonValue::Entry& entry : change.Entries()) {
    // A change to "speed" lands in an existing "_speed" instead of adding a second field. A member
    // that is new is added first and then filled by the recursive call.
    JsonValue* member = FindField(value, entry.Key);
    MergeValue(member ? *member : value.Set(entry.Key, {}), entry.Value);
  }
}

}  // namespace Bake
