/*
 * Gives single values their JSON form, in pairs of overloads that read or write one value at the
 * place where the reader or writer stands. Values that travel as strings or numbers are first read
 * as such and then parsed. The offset is asked for before that read, so a failed parse is reported
 * at the value's start. Vectors and colours go through small records, which borrow the object
 * handling of `JsonRecord`.
 */
#include "engine/json/JsonForms.h"

#include <charconv>

#include "engine/core/Base64.h"
#include "engine/json/Json.h"
#include "engine/json/JsonNameError.h"

namespace Engine {

namespace {

// Lends a `Vector3` the `Members` that `JsonRecord` needs. A key that is absent leaves its
// component at 0, so {"y":2} reads as (0, 2, 0).
struct JsonVectorForm {
  Vector3 Value{0};

  template <class Json>
  void Members(Json& json) {
    json("x", Value.x)("y", Value.y)("z", Value.z);
  }
};

// Absent keys keep the components of `Color::Clear`.
struct JsonColorForm {
  Color Value = Color::Clear;

  template <class Json>
  void Members(Json& json) {
    json("r", Value.R)("g", Value.G)("b", Value.B)("a", Value.A);
  }
};

}  // namespace

void ReadJson(JsonReader& reader, std::string& text) { text = reader.ReadString(); }

void WriteJson(JsonWriter& writer, const std::string& text) { writer.WriteString(text); }

void ReadJson(JsonReader& reader, Text& text) { text = reader.TryReadNull() ? Text() : Text(reader.ReadString()); }

void WriteJson(JsonWriter& writer, const Text& text) { text ? writer.WriteString(*text) : writer.WriteNull(); }

void WriteJson(JsonWriter& writer, const char* text) { text ? writer.WriteString(text) : writer.WriteNull(); }

// Being no template, this overload wins over the one for `List<T>`, so bytes travel as one string
// instead of an array of numbers.
void ReadJson(JsonReader& reader, List<uint8_t>& bytes) {
  if (reader.TryReadNull()) {
    bytes = nullptr;
    return;
  }
  const size_t offset = reader.GetOffset();
  std::optional<std::vector<uint8_t>> decoded = DecodeBase64(reader.ReadString());
  // FailExpecting throws, so `decoded` holds a value below, and `bytes` is still untouched on
  // failure.
  if (!decoded) reader.FailExpecting("Base64", offset);
  bytes = List<uint8_t>(std::move(*decoded));
}

void WriteJson(JsonWriter& writer, const List<uint8_t>& bytes) {
  bytes ? writer.WriteString(EncodeBase64(bytes.Items())) : writer.WriteNull();
}

void ReadJson(JsonReader& reader, TimeSpan& span) { span = TimeSpan(reader.ReadInt64()); }

void WriteJson(JsonWriter& writer, TimeSpan span) { writer.WriteInteger(span.GetTicks()); }

void ReadJson(JsonReader& reader, DateTime& time) {
  const size_t offset = reader.GetOffset();
  const std::optional<DateTime> parsed = DateTime::Parse(reader.ReadString());
  if (!parsed) reader.FailExpecting("a date and time", offset);
  time = *parsed;
}

void WriteJson(JsonWriter& writer, DateTime time) { writer.WriteString(time.ToString()); }

// Has a name of its own because ReadJson for a `DateTime` already means text; `JsonMemberReader`
// picks this one after `BinaryDates`.
DateTime ReadJsonBinaryDate(JsonReader& reader) {
  const size_t offset = reader.GetOffset();
  const std::optional<DateTime> time = DateTime::FromBinary(reader.ReadInt64());
  if (!time) reader.FailExpecting("the number of a date and time", offset);
  return *time;
}

void ReadJson(JsonReader& reader, Vector3& vector) {
  JsonVectorForm form;
  JsonRecord<JsonVectorForm>::Read(reader, form);
  vector = form.Value;
}

void WriteJson(JsonWriter& writer, const Vector3& vector) { WriteJson(writer, JsonVectorForm{vector}); }

void ReadJson(JsonReader& reader, Color& color) {
  JsonColorForm form;
  JsonRecord<JsonColorForm>::Read(reader, form);
  color = form.Value;
}

void WriteJson(JsonWriter& writer, const Color& color) { WriteJson(writer, JsonColorForm{color}); }

int ReadJsonEnum(JsonReader& reader, const EnumNames& names) {
  // The number is not checked against the names: 99 comes back as 99.
  if (reader.Peek() == JsonKind::Number) return reader.ReadInt32();

  const size_t offset = reader.GetOffset();
  const std::optional<int> value = names.Parse(reader.ReadString());
  if (value) return *value;
  // FailExpecting words the message, and the catch throws it again as the narrower type, so
  // callers can tell an unknown name from other faults.
  try {
    reader.FailExpecting("a member of " + std::string(names.GetTypeName()), offset);
  } catch (const JsonError& error) {
    throw JsonNameError(error.what(), offset);
  }
}

void WriteJsonEnum(JsonWriter& writer, const EnumNames& names, int value) { writer.WriteString(names.ToString(value)); }

void ReadJsonKey(JsonReader& reader, std::string& key) { key = reader.ReadKey(); }

void ReadJsonKey(JsonReader& reader, Text& key) { key = reader.ReadKey(); }

void ReadJsonKey(JsonReader& reader, int64_t& key) {
  const size_t offset = reader.GetOffset();
  const std::string_view digits = reader.ReadKey();
  const auto [after, error] = std::from_chars(digits.begin(), digits.end(), key);
  // Both checks are needed: "12a" parses without an error but stops at the a, and a number beyond
  // 64 bits is consumed whole but reports one.
  if (error != std::errc() || after != digits.end()) reader.FailExpecting("a whole number as key", offset);
}

void WriteJsonKey(JsonWriter& writer, int64_t key) { writer.WriteRawKey(std::to_string(key)); }

}  // namespace Engine
