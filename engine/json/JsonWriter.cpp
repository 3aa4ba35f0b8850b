/*
 * Builds JSON text in a buffer whose whole length is room to write: _position marks the end of the
 * text and _end that of the room. Reserve, with Grow behind it, makes space before bytes are
 * stored unchecked. WriteKey and Close then look back at the byte before _position to replace or
 * drop a comma. TakeText copies the result out and leaves the larger buffer for the thread's next
 * writer.
 */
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

// NaN is tested first because clamp would let it through.
template <class Number>
Number MakeFinite(Number value) {
  if (std::isnan(value)) return 0;
  return std::clamp(value, std::numeric_limits<Number>::lowest(), std::numeric_limits<Number>::max());
}

bool IsSmallWholeNumber(double value) {
  // The limit is checked before the cast, which keeps the cast in range, and below 1e15 a double
  // holds whole numbers exactly. Negative zero passes and is written as 0.
  return std::abs(value) < 1e15 && static_cast<double>(static_cast<int64_t>(value)) == value;
}

/// The shortest digits, laid out as ECMAScript does: with an exponent only below 1e-6 and from 1e21 on.
std::string ToScriptNumber(double value) {
  if (value < 0) return "-" + ToScriptNumber(-value);

  char buffer[32];
  const std::string scientific(buffer,
                               std::to_chars(buffer, std::end(buffer), value, std::chars_format::scientific).ptr);
  const size_t mark = scientific.find('e');
  const int exponent = std::stoi(scientific.substr(mark + 1));
  // Keeps the "e" and its sign but drops leading zeros of the exponent: "1.5e-07" becomes
  // "1.5e-7".
  if (exponent < -6 || exponent >= 21) return scientific.substr(0, mark + 2) + std::to_string(std::abs(exponent));

  std::string digits = scientific.substr(0, mark);
  std::erase(digits, '.');
  // 0.00015 has the digits "15" and the exponent -4, so three zeros go between the point and the
  // digits.
  if (exponent < 0) return "0." + std::string(-exponent - 1, '0') + digits;

  const size_t wholeDigits = exponent + 1;
  // 1234.5 has the digits "12345" and the exponent 3, so the point goes after four of them. Too
  // few digits are filled up with zeros below: 1e20 is a 1 and twenty zeros.
  if (digits.size() > wholeDigits) return digits.insert(wholeDigits, ".");
  return digits.append(wholeDigits - digits.size(), '0');
}

}  // namespace

template <class Number>
void JsonWriter::WriteDigits(Number value) {
  constexpr size_t longestNumber = 32;
  Reserve(longestNumber);
  _position = std::to_chars(_position, _end, value).ptr;
  *_position++ = ',';
}

void JsonWriter::WriteInteger(int64_t value) { WriteDigits(value); }

void JsonWriter::WriteFloat(float value) {
  value = MakeFinite(value);
  // The shortest form of 100000 would be 1e+05.
  IsSmallWholeNumber(value) ? WriteInteger(static_cast<int64_t>(value)) : WriteDigits(value);
}

void JsonWriter::WriteDouble(double value) {
  // Must come first: an infinity has no exponent mark for ToScriptNumber to find.
  value = MakeFinite(value);
  IsSmallWholeNumber(value) ? WriteInteger(static_cast<int64_t>(value)) : WriteRaw(ToScriptNumber(value));
}

void JsonWriter::WriteString(std::string_view text) {
  const auto needsEscape = [](unsigned char character) {
    return character < ' ' || character == '"' || character == '\\';
  };
  constexpr size_t longestEscape = 6;

  // Room for both quotes and the comma, enough if nothing needs an escape.
  Reserve(text.size() + 3);
  Put("\"");
  while (!text.empty()) {
    const size_t plain = std::find_if(text.begin(), text.end(), needsEscape) - text.begin();
    Put(text.substr(0, plain));
    if (plain == text.size()) break;

    // Makes room for the longest escape, the rest of the text, the quote and the comma, so neither
    // PutEscape nor the next round has to check.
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
  // WriteString has just ended with a comma, which becomes the colon.
  _position[-1] = ':';
}

void JsonWriter::Open(char bracket) {
  if (++_depth > MaxJsonDepth) throw JsonError("Values are nested too deeply to be written, or hold one another");
  Reserve(1);
  *_position++ = bracket;
}

void JsonWriter::Close(char bracket) {
  --_depth;
  // An empty array or object has its opening bracket here, which must stay.
  if (_position[-1] == ',') --_position;
  Reserve(2);
  *_position++ = bracket;
  *_position++ = ',';
}

void JsonWriter::Grow(size_t size) {
  constexpr size_t firstSize = 256;
  // Kept as a count, since both the swap and the resize can move the memory. The buffer is empty
  // only before the first write, so the swap loses no text.
  const size_t used = _position - _buffer.data();
  if (_buffer.empty()) _buffer.swap(spareJsonBuffer);
  // Doubling keeps repeated copying rare: with 250 of 256 bytes used, a request for 20 gives 512.
  if (_buffer.size() < used + size) _buffer.resize(std::max({used + size, 2 * _buffer.size(), firstSize}));
  _position = _buffer.data() + used;
  _end = _buffer.data() + _buffer.size();
}

std::string JsonWriter::TakeText() {
  std::string text(_buffer.data(), _position);
  if (text.ends_with(',')) text.pop_back();

  if (_buffer.size() > spareJsonBuffer.size()) _buffer.swap(spareJsonBuffer);
  // With no room left, the next write has to call Grow, which finds the buffer empty and takes up
  // the spare one.
  _buffer.clear();
  _position = _end = _buffer.data();
  _depth = 0;
  return text;
}

}  // namespace Engine
