#include "engine/json/JsonValue.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>

#include "engine/json/JsonReader.h"
#include "engine/json/JsonWriter.h"

namespace Engine {

JsonValue::JsonValue() = default;
JsonValue::JsonValue(const JsonValue& other) = default;
JsonValue::JsonValue(JsonValue&& other) noexcept = default;
JsonValue::~JsonValue() = default;

JsonValue::JsonValue(bool value) : _kind(JsonKind::Bool), _integer(value) {}

JsonValue::JsonValue(int64_t value)
    : _kind(JsonKind::Number), _isInteger(true), _integer(value), _number(static_cast<double>(value)) {}

JsonValue::JsonValue(double value) : _kind(JsonKind::Number), _number(value) {
  _isInteger = std::abs(value) < 0x1p63 && std::trunc(value) == value;
  if (_isInteger) _integer = static_cast<int64_t>(value);
}

// By way of its digits, so that 0.1f is written as 0.1 and equals the 0.1 of a text.
JsonValue::JsonValue(float value) {
  char digits[32];
  double widened = value;
  std::from_chars(digits, std::to_chars(digits, std::end(digits), value).ptr, widened);
  *this = JsonValue(widened);
}

JsonValue::JsonValue(std::string text) : _kind(JsonKind::String), _text(std::move(text)) {}

JsonValue::JsonValue(std::string_view text) : JsonValue(std::string(text)) {}

JsonValue::JsonValue(const char* text) : JsonValue(std::string(text)) {}

JsonValue& JsonValue::operator=(JsonValue other) noexcept {
  _kind = other._kind;
  _isInteger = other._isInteger;
  _integer = other._integer;
  _number = other._number;
  _text = std::move(other._text);
  _items = std::move(other._items);
  _entries = std::move(other._entries);
  return *this;
}

JsonValue JsonValue::MakeArray() {
  JsonValue array;
  array._kind = JsonKind::Array;
  return array;
}

JsonValue JsonValue::MakeObject() {
  JsonValue object;
  object._kind = JsonKind::Object;
  return object;
}

JsonValue JsonValue::Parse(std::string_view text) {
  JsonReader reader(text, JsonSyntax::Authored);
  JsonValue value = Read(reader);
  reader.ExpectEnd();
  return value;
}

JsonValue JsonValue::Read(JsonReader& reader) {
  JsonValue value;
  switch (reader.Peek()) {
    case JsonKind::Null:
      reader.Skip();
      break;
    case JsonKind::Bool:
      return reader.ReadBool();
    case JsonKind::Number:
      return ReadNumber(reader);
    case JsonKind::String:
      return reader.ReadString();
    case JsonKind::Array:
      value._kind = JsonKind::Array;
      reader.BeginArray();
      while (reader.NextItem()) value._items.push_back(Read(reader));
      break;
    case JsonKind::Object:
      value._kind = JsonKind::Object;
      reader.BeginObject();
      while (reader.NextMember()) {
        const std::string key(reader.ReadKey());
        value.Set(key, Read(reader));
      }
      break;
  }
  return value;
}

JsonValue JsonValue::ReadNumber(JsonReader& reader) {
  const size_t offset = reader.GetOffset();
  const std::string_view text = reader.ReadNumberText();

  int64_t integer = 0;
  const auto [after, error] = std::from_chars(text.begin(), text.end(), integer);
  if (error == std::errc() && after == text.end()) return integer;

  double number = 0;
  if (std::from_chars(text.begin(), text.end(), number).ec != std::errc()) {
    reader.FailExpecting("a number in range", offset);
  }
  return number;
}

std::string JsonValue::ToText() const {
  JsonWriter writer;
  Write(writer);
  return writer.TakeText();
}

void JsonValue::Write(JsonWriter& writer) const {
  switch (_kind) {
    case JsonKind::Null:
      return writer.WriteNull();
    case JsonKind::Bool:
      return writer.WriteBool(AsBool());
    case JsonKind::Number:
      return _isInteger ? writer.WriteInteger(_integer) : writer.WriteDouble(_number);
    case JsonKind::String:
      return writer.WriteString(_text);
    case JsonKind::Array:
      writer.BeginArray();
      for (const JsonValue& item : _items) item.Write(writer);
      return writer.EndArray();
    case JsonKind::Object:
      writer.BeginObject();
      for (const Entry& entry : _entries) {
        writer.WriteKey(entry.Key);
        entry.Value.Write(writer);
      }
      return writer.EndObject();
  }
}

void JsonValue::Expect(JsonKind kind) const {
  if (_kind == kind) return;

  constexpr const char* names[] = {"null", "true or false", "a number", "a string", "an array", "an object"};
  const std::string expected = names[static_cast<int>(kind)];
  throw JsonError("Expected " + expected + ", found " + names[static_cast<int>(_kind)]);
}

bool JsonValue::AsBool() const {
  Expect(JsonKind::Bool);
  return _integer != 0;
}

double JsonValue::AsDouble() const {
  Expect(JsonKind::Number);
  return _number;
}

float JsonValue::AsFloat() const {
  constexpr double largest = std::numeric_limits<float>::max();
  return static_cast<float>(std::clamp(AsDouble(), -largest, largest));
}

int JsonValue::AsInt() const {
  if (!std::in_range<int>(AsInt64())) throw JsonError("Expected a whole number of 32 bits, found " + ToText());
  return static_cast<int>(_integer);
}

int64_t JsonValue::AsInt64() const {
  Expect(JsonKind::Number);
  if (!_isInteger) throw JsonError("Expected a whole number, found " + ToText());
  return _integer;
}

const std::string& JsonValue::AsString() const {
  Expect(JsonKind::String);
  return _text;
}

std::vector<JsonValue>& JsonValue::Items() {
  Expect(JsonKind::Array);
  return _items;
}

const std::vector<JsonValue>& JsonValue::Items() const {
  Expect(JsonKind::Array);
  return _items;
}

std::vector<JsonValue::Entry>& JsonValue::Entries() {
  Expect(JsonKind::Object);
  return _entries;
}

const std::vector<JsonValue::Entry>& JsonValue::Entries() const {
  Expect(JsonKind::Object);
  return _entries;
}

JsonValue* JsonValue::Find(std::string_view key) { return const_cast<JsonValue*>(std::as_const(*this).Find(key)); }

const JsonValue* JsonValue::Find(std::string_view key) const {
  for (const Entry& entry : Entries()) {
    if (entry.Key == key) return &entry.Value;
  }
  return nullptr;
}

JsonValue& JsonValue::At(std::string_view key) { return const_cast<JsonValue&>(std::as_const(*this).At(key)); }

const JsonValue& JsonValue::At(std::string_view key) const {
  const JsonValue* value = Find(key);
  if (!value) throw JsonError("Expected the key \"" + std::string(key) + "\"");
  return *value;
}

JsonValue& JsonValue::Set(std::string_view key, JsonValue value) {
  if (JsonValue* present = Find(key)) return *present = std::move(value);

  _entries.push_back({std::string(key), std::move(value)});
  return _entries.back().Value;
}

bool JsonValue::Remove(std::string_view key) {
  const auto entry = std::find_if(Entries().begin(), _entries.end(), [&](const Entry& one) { return one.Key == key; });
  if (entry == _entries.end()) return false;

  _entries.erase(entry);
  return true;
}

bool JsonValue::operator==(const JsonValue& other) const {
  if (_kind != other._kind || _integer != other._integer || _number != other._number) return false;
  if (_text != other._text || _items != other._items || _entries.size() != other._entries.size()) return false;

  return std::all_of(_entries.begin(), _entries.end(), [&](const Entry& entry) {
    const JsonValue* counterpart = other.Find(entry.Key);
    return counterpart && *counterpart == entry.Value;
  });
}

}  // namespace Engine
