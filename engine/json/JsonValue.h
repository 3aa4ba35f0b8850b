#pragma once

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/json/JsonError.h"
#include "engine/json/JsonKind.h"

namespace Engine {

class JsonReader;
class JsonWriter;

/// A JSON document as a tree, for content whose form is not one record's. A copy is a tree of its own.
/// Asking a value for another kind than it has throws a JsonError.
class JsonValue {
 public:
  struct Entry;

  JsonValue();
  JsonValue(bool value);
  JsonValue(int64_t value);
  template <std::integral Integer>
  JsonValue(Integer value) : JsonValue(static_cast<int64_t>(value)) {}
  JsonValue(double value);
  JsonValue(float value);
  JsonValue(std::string text);
  JsonValue(std::string_view text);
  JsonValue(const char* text);

  JsonValue(const JsonValue& other);
  JsonValue(JsonValue&& other) noexcept;
  ~JsonValue();

  /// The other value may be a part of this one.
  JsonValue& operator=(JsonValue other) noexcept;

  static JsonValue MakeArray();
  static JsonValue MakeObject();

  /// Reads authored text: comments and trailing commas are allowed. The last of two equal keys wins.
  static JsonValue Parse(std::string_view text);
  static JsonValue Read(JsonReader& reader);

  std::string ToText() const;
  void Write(JsonWriter& writer) const;

  JsonKind GetKind() const { return _kind; }
  bool IsNull() const { return _kind == JsonKind::Null; }
  bool IsBool() const { return _kind == JsonKind::Bool; }
  bool IsNumber() const { return _kind == JsonKind::Number; }
  bool IsString() const { return _kind == JsonKind::String; }
  bool IsArray() const { return _kind == JsonKind::Array; }
  bool IsObject() const { return _kind == JsonKind::Object; }

  bool AsBool() const;
  double AsDouble() const;
  float AsFloat() const;

  /// Both are exact: a fraction or a number out of range throws.
  int AsInt() const;
  int64_t AsInt64() const;

  const std::string& AsString() const;

  std::vector<JsonValue>& Items();
  const std::vector<JsonValue>& Items() const;

  /// An object's members in the order in which they were written.
  std::vector<Entry>& Entries();
  const std::vector<Entry>& Entries() const;

  /// The member of an object, or null.
  JsonValue* Find(std::string_view key);
  const JsonValue* Find(std::string_view key) const;

  /// The member of an object; throws if there is none.
  JsonValue& At(std::string_view key);
  const JsonValue& At(std::string_view key) const;

  /// Replaces a member in its place or adds it at the end; answers the stored value.
  JsonValue& Set(std::string_view key, JsonValue value);
  bool Remove(std::string_view key);

  /// Numbers are compared by value, objects whatever the order of their members.
  bool operator==(const JsonValue& other) const;

 private:
  static JsonValue ReadNumber(JsonReader& reader);
  void Expect(JsonKind kind) const;

  JsonKind _kind = JsonKind::Null;
  bool _isInteger = false;  // the number is in _integer too, where it keeps all 64 bits
  int64_t _integer = 0;
  double _number = 0;
  std::string _text;
  std::vector<JsonValue> _items;
  std::vector<Entry> _entries;
};

struct JsonValue::Entry {
  std::string Key;
  JsonValue Value;
};

}  // namespace Engine
