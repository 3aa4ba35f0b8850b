#pragma once

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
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

  JsonKind GetKind() const;
  bool IsNull() const { return GetKind() == JsonKind::Null; }
  bool IsBool() const { return GetKind() == JsonKind::Bool; }
  bool IsNumber() const { return GetKind() == JsonKind::Number; }
  bool IsString() const { return GetKind() == JsonKind::String; }
  bool IsArray() const { return GetKind() == JsonKind::Array; }
  bool IsObject() const { return GetKind() == JsonKind::Object; }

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
  template <class Content>
  const Content& Get(JsonKind kind) const;

  using Array = std::vector<JsonValue>;
  using Object = std::vector<Entry>;

  /// Whole numbers below 2^63 are kept as such, whatever they were made from.
  std::variant<std::monostate, bool, int64_t, double, std::string, Array, Object> _content;
};

struct JsonValue::Entry {
  std::string Key;
  JsonValue Value;

  bool operator==(const Entry&) const = default;
};

}  // namespace Engine
