#pragma once

#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>

#include "engine/json/JsonError.h"
#include "engine/json/JsonKind.h"

namespace Engine {

/// Writes JSON without white space and places the commas itself. What it writes, a JsonReader can read.
class JsonWriter {
 public:
  JsonWriter() = default;
  JsonWriter(const JsonWriter&) = delete;
  JsonWriter& operator=(const JsonWriter&) = delete;

  void WriteNull() { WriteRaw("null"); }
  void WriteBool(bool value) { value ? WriteRaw("true") : WriteRaw("false"); }
  void WriteInteger(int64_t value);

  /// The shortest form that reads back the same, whole numbers without a fraction. JSON has no words for the rest:
  /// an infinity becomes the largest number, and what is not a number becomes 0.
  void WriteFloat(float value);
  void WriteDouble(double value);

  void WriteString(std::string_view text);

  /// A value that is JSON already.
  void WriteRaw(std::string_view json) {
    Reserve(json.size() + 1);
    Put(json);
    *_position++ = ',';
  }

  void BeginArray() { Open('['); }
  void EndArray() { Close(']'); }
  void BeginObject() { Open('{'); }
  void EndObject() { Close('}'); }

  void WriteKey(std::string_view key);

  /// A key that is known to need no escapes.
  void WriteRawKey(std::string_view key) {
    Reserve(key.size() + 3);
    Put("\"");
    Put(key);
    Put("\":");
  }

  /// Hands over what was written and starts anew.
  std::string TakeText();

 private:
  void Reserve(size_t size) {
    if (static_cast<size_t>(_end - _position) < size) Grow(size);
  }

  void Put(std::string_view bytes) {
    std::memcpy(_position, bytes.data(), bytes.size());
    _position += bytes.size();
  }

  void Grow(size_t size);
  void Open(char bracket);
  void Close(char bracket);
  void PutEscape(char character);

  template <class Number>
  void WriteDigits(Number value);

  // Every value is followed by a comma; a closing bracket takes the last one back.
  std::string _buffer;
  char* _position = _buffer.data();
  char* _end = _position;
  int _depth = 0;
};

}  // namespace Engine
