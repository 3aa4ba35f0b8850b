#include "engine/json/JsonWriter.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>
#include <utility>

namespace Engine {

namespace {

// Goes from one writer to the next: fresh memory for a large document costs more than writing it.
thread_local std::string spareJsonBuffer;

}  // namespace

template <class Number>
void JsonWriter::WriteDigits(Number value) {
  constexpr size_t longestNumber = 32;
  Reserve(longestNumber);
  _position = std::to_chars(_position, _end, value).ptr;
  *_position++ = ',';
}

template <class Number>
void JsonWriter::WriteReal(Number value) {
  if (std::isnan(value)) value = 0;
  value = std::clamp(value, std::numeric_limits<Number>::lowest(), std::numeric_limits<Number>::max());

  // The shortest form of 100000 would be 1e+05.
  const bool isWhole = std::abs(value) < 1e15 && static_cast<Number>(static_cast<int64_t>(value)) == value;
  if (isWhole) {
    WriteDigits(static_cast<int64_t>(value));
  } else {
    WriteDigits(value);
  }
}

void JsonWriter::WriteInteger(int64_t value) { WriteDigits(value); }

void JsonWriter::WriteFloat(float value) { WriteReal(value); }

void JsonWriter::WriteDouble(double value) { WriteReal(value); }

void JsonWriter::WriteString(std::string_view text) {
  const auto needsEscape = [](unsigned char character) {
    return character < ' ' || character == '"' || character == '\\';
  };
  constexpr size_t longestEscape = 6;

  Reserve(text.size() + 3);
  Put("\"");
  while (!text.empty()) {
    const size_t plain = std::find_if(text.begin(), text.end(), needsEscape) - text.begin();
    Put(text.substr(0, plain));
    if (plain == text.size()) break;

    Reserve(longestEscape + text.size() - plain + 2);
    PutEscape(text[plain]);
    text.remove_prefix(plain + 1);
  }
  Put("\",");
}

void JsonWriter::PutEscape(char character) {
  constexpr std::string_view meanings = "\"\\\b\f\n\r\t";
  constexpr std::string_view letters = "\"\\bfnrt";
  constexpr std::string_view hexadecimal = "0123456789abcdef";

  Put("\\");
  if (const size_t letter = meanings.find(character); letter != meanings.npos) {
    *_position++ = letters[letter];
    return;
  }
  Put("u00");
  *_position++ = hexadecimal[character / 16];
  *_position++ = hexadecimal[character % 16];
}

void JsonWriter::WriteKey(std::string_view key) {
  WriteString(key);
  _position[-1] = ':';
}

void JsonWriter::Open(char bracket) {
  if (++_depth > MaxJsonDepth) throw JsonError("Values are nested too deeply to be written, or hold one another");
  Reserve(1);
  *_position++ = bracket;
}

void JsonWriter::Close(char bracket) {
  --_depth;
  if (_position[-1] == ',') --_position;
  Reserve(2);
  *_position++ = bracket;
  *_position++ = ',';
}

void JsonWriter::Grow(size_t size) {
  constexpr size_t firstSize = 256;
  const size_t used = _position - _buffer.data();
  if (_buffer.empty()) _buffer.swap(spareJsonBuffer);
  if (_buffer.size() < used + size) _buffer.resize(std::max({used + size, 2 * _buffer.size(), firstSize}));
  _position = _buffer.data() + used;
  _end = _buffer.data() + _buffer.size();
}

std::string JsonWriter::TakeText() {
  std::string text(_buffer.data(), _position);
  if (text.ends_with(',')) text.pop_back();

  if (_buffer.size() > spareJsonBuffer.size()) _buffer.swap(spareJsonBuffer);
  _buffer.clear();
  _position = _end = _buffer.data();
  _depth = 0;
  return text;
}

}  // namespace Engine
