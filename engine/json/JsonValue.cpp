/*
 * Holds a JSON tree in one variant and carries it between text and memory. Parse and Read build it
 * by recursion from a JsonReader, and Write walks it the same way into a JsonWriter. Typed access
 * goes through Get, which throws when the variant holds another kind. Objects are vectors of
 * entries, so Find searches them one by one, and At, Set and operator== rest on it. The
 * constructor from double turns whole numbers into int64_t, which AsInt64 and operator== rely on.
 */
#include "engine/json/JsonValue.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>

#include "engine/json/JsonReader.h"
#include "engine/json/JsonWriter.h"

namespace Engine {

// These are defaulted here, where Entry is a complete type, as the vector of entries needs when it
// is copied or destroyed.
JsonValue::JsonValue() = default;
JsonValue::JsonValue(const JsonValue& other) = default;
JsonValue::JsonValue(JsonValue&& other) noexcept = default;
JsonValue::~JsonValue() = default;

JsonValue::JsonValue(bool value) : _content(value) {}

JsonValue::JsonValue(int64_t value) : _content(value) {}

JsonValue::JsonValue(double value) : _content(value) {
  // 3.0 is stored as the integer 3 and so equals a 3 read from text. The range check comes before
  // the cast, which is undefined for what int64_t can't hold; NaN and the infinities fail it and
  // stay doubles.
  if (std::abs(value) < 0x1p63 && std::trunc(value) == value) _content = static_cast<int64_t>(value);
}

// By way of its digits, so that 0.1f is written as 0.1 and equals the 0.1 of a text.
JsonValue::JsonValue(float value) {
  char digits[32];
  double widened = value;
  // The shortest digits of 0.1f are "0.1", which read as a double give 0.1, while plain widening
  // gives about 0.100000001.
  std::from_chars(digits, std::to_chars(digits, std::end(digits), value).ptr, widened);
  *this = JsonValue(widened);
}

JsonValue::JsonValue(std::string text) : _content(std::move(text)) {}

JsonValue::JsonValue(std::string_view text) : JsonValue(std::string(text)) {}

// Without this overload a string literal would become a bool, since that pointer conversion is
// preferred to one through a class. The text must not be null.
JsonValue::JsonValue(const char* text) : JsonValue(std::string(text)) {}

// Taking the parameter by value finishes the copy or move before the old content is destroyed, so
// assigning a child to its own parent works.
JsonValue& JsonValue::operator=(JsonValue other) noexcept {
  _content = std::move(other._content);
  return *this;
}

JsonValue JsonValue::MakeArray() {
  JsonValue array;
  array._content.emplace<Array>();
  return array;
}

JsonValue JsonValue::MakeObject() {
  JsonValue object;
  object._content.emplace<Object>();
  return object;
}

JsonValue JsonValue::Parse(std::string_view text) {
  JsonReader reader(text, JsonSyntax::Authored);
  JsonValue value = Read(reader);
  // Read stops after one value, so a text like "1 2" fails only here.
  reader.ExpectEnd();
  return value;
}

// Recurses once per level of nesting. The loops don't go through ReadToEnd, so a fault inside an
// item leaves as a JsonError and no partial tree is returned.
JsonValue JsonValue::Read(JsonReader& reader) {
  JsonValue value;
  switch (reader.Peek()) {
    case JsonKind::Null:
      reader.Skip();
      return value;
    case JsonKind::Bool:
      return reader.ReadBool();
    case JsonKind::Number:
      return ReadNumber(reader);
    case JsonKind::String:
      return reader.ReadString();
    case JsonKind::Array:
      value = MakeArray();
      reader.BeginArray();
      while (reader.NextItem()) value.Items().push_back(Read(reader));
      return value;
    case JsonKind::Object:
      value = MakeObject();
      reader.BeginObject();
      while (reader.NextMember()) {
        // The view from ReadKey lasts only until the next call, and the value is read before the
        // key is stored, so the key is copied first.
        const std::string key(reader.ReadKey());
        value.Set(key, Read(reader));
      }
      return value;
  }
  return value;
}

JsonValue JsonValue::ReadNumber(JsonReader& reader) {
  // Taken before the number is consumed, so that a failure points at its first byte.
  const size_t offset = reader.GetOffset();
  const std::string_view text = reader.ReadNumberText();

  int64_t integer = 0;
  const auto [after, error] = std::from_chars(text.begin(), text.end(), integer);
  // "12" is used up entirely and stays an integer. "1.5" stops at the point and
  // "9223372036854775808" overflows, so both are read again as doubles; "1e3" takes that way too,
  // but the constructor makes it the integer 1000.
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
  switch (GetKind()) {
    case JsonKind::Null:
      return writer.WriteNull();
    case JsonKind::Bool:
      return writer.WriteBool(AsBool());
    case JsonKind::Number:
      // Integers skip the detour through double, which would turn 9007199254740993 into
      // 9007199254740992.
      if (const int64_t* integer = std::get_if<int64_t>(&_content)) return writer.WriteInteger(*integer);
      return writer.WriteDouble(AsDouble());
    case JsonKind::String:
      return writer.WriteString(AsString());
    case JsonKind::Array:
      writer.BeginArray();
      for (const JsonValue& item : Items()) item.Write(writer);
      return writer.EndArray();
    case JsonKind::Object:
      writer.BeginObject();
      for (const Entry& entry : Entries()) {
        writer.WriteKey(entry.Key);
        entry.Value.Write(writer);
      }
      return writer.EndObject();
  }
}

JsonKind JsonValue::GetKind() const {
  // Indexed by the variant's alternative, so the order must follow that of _content; int64_t and
  // double are both numbers.
  constexpr JsonKind kinds[] = {JsonKind::Null,   JsonKind::Bool,  JsonKind::Number, JsonKind::Number,
                                JsonKind::String, JsonKind::Array, JsonKind::Object};
  return kinds[_content.index()];
}

template <class Content>
const Content& JsonValue::Get(JsonKind kind) const {
  if (const Content* content = std::get_if<Content>(&_content)) return *content;

  // Indexed by the value of JsonKind, so the order must match that enum. AsBool on 5 says
  // "Expected true or false, found a number".
  constexpr const char* names[] = {"null", "true or false", "a number", "a string", "an array", "an object"};
  const std::string expected = names[static_cast<int>(kind)];
  throw JsonError("Expected " + expected + ", found " + names[static_cast<int>(GetKind())]);
}

bool JsonValue::AsBool() const { return Get<bool>(JsonKind::Bool); }

double JsonValue::AsDouble() const {
  if (const int64_t* integer = std::get_if<int64_t>(&_content)) return static_cast<double>(*integer);
  return Get<double>(JsonKind::Number);
}

float JsonValue::AsFloat() const {
  constexpr double largest = std::numeric_limits<float>::max();
  // Casting a double beyond float's range is undefined, so 1e300 becomes the largest float
  // instead.
  return static_cast<float>(std::clamp(AsDouble(), -largest, largest));
}

int JsonValue::AsInt() const {
  const int64_t integer = AsInt64();
  // 3000000000 fits int64_t but not int, and throws here rather than wrapping round.
  if (!std::in_range<int>(integer)) throw JsonError("Expected a whole number of 32 bits, found " + ToText());
  return static_cast<int>(integer);
}

int64_t JsonValue::AsInt64() const {
  // Whole doubles in range became integers on construction, so 2.5 or 1e300 is refused here. Left
  // to Get, the message would be "Expected a number, found a number".
  if (std::holds_alternative<double>(_content)) throw JsonError("Expected a whole number, found " + ToText());
  return Get<int64_t>(JsonKind::Number);
}

const std::string& JsonValue::AsString() const { return Get<std::string>(JsonKind::String); }

// The cast is allowed because this object isn't const; the const overload does the check of the
// kind.
std::vector<JsonValue>& JsonValue::Items() { return const_cast<Array&>(std::as_const(*this).Items()); }

const std::vector<JsonValue>& JsonValue::Items() const { return Get<Array>(JsonKind::Array); }

std::vector<JsonValue::Entry>& JsonValue::Entries() { return const_cast<Object&>(std::as_const(*this).Entries()); }

const std::vector<JsonValue::Entry>& JsonValue::Entries() const { return Get<Object>(JsonKind::Object); }

JsonValue* JsonValue::Find(std::string_view key) { return const_cast<JsonValue*>(std::as_const(*this).Find(key)); }

// Throws if this is no object, and answers null only for an absent key. The pointer holds until
// entries are added or removed.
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
  // A repeated key keeps its first place: setting a, b and a again leaves a before b, with the
  // newer value.
  if (JsonValue* present = Find(key)) return *present = std::move(value);

  return Entries().emplace_back(std::string(key), std::move(value)).Value;
}

bool JsonValue::Remove(std::string_view key) {
  std::vector<Entry>& entries = Entries();
  const auto entry = std::ranges::find(entries, key, &Entry::Key);
  if (entry == entries.end()) return false;

  // Later entries move up one place, so the order stays but pointers to them no longer fit.
  entries.erase(entry);
  return true;
}

bool JsonValue::operator==(const JsonValue& other) const {
  // An object and a non-object hold different alternatives and come out unequal. Arrays compare
  // item by item through this operator, so objects inside them are matched regardless of order
  // too.
  if (!IsObject() || !other.IsObject()) return _content == other._content;
  // The search below asks only for this object's keys; without this line {"a":1} would equal
  // {"a":1,"b":2}.
  if (Entries().size() != other.Entries().size()) return false;

  return std::ranges::all_of(Entries(), [&](const Entry& entry) {
    const JsonValue* counterpart = other.Find(entry.Key);
    return counterpart && *counterpart == entry.Value;
  });
}

}  // namespace Engine
