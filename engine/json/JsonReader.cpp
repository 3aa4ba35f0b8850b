/*
 * Reads JSON through one pointer that moves forward over the caller's text, which is not copied
 * and must outlive the reader and the views it returns. Reads skip leading space, take one value
 * and throw `JsonError` when it doesn't fit. An array or object is entered by Open and walked by
 * Next until that answers false; `_depth` and `_isFirst` carry the state between the two. When a
 * list of faults is set, PassOver and PassSeparator note a fault there and let reading go on.
 */
#include "engine/json/JsonReader.h"

#include <algorithm>
#include <charconv>

#include "engine/core/Utf8.h"

namespace Engine {

namespace {

bool IsJsonDigit(char character) { return character >= '0' && character <= '9'; }

}  // namespace

JsonReader::JsonReader(std::string_view text, JsonSyntax syntax)
    : _begin(text.data()), _position(_begin), _end(_begin + text.size()), _syntax(syntax), _faultyPlace(_begin) {
  // `_begin` stays in front of the mark, so offsets count its three bytes.
  TryTake("\xEF\xBB\xBF");  // the byte order mark that some editors write
}

// Judges by the first character and takes nothing but space, so "nil" counts as Null until
// somebody reads it.
JsonKind JsonReader::Peek() {
  SkipSpace();
  switch (Current()) {
    case 'n':
      return JsonKind::Null;
    case 't':
    case 'f':
      return JsonKind::Bool;
    case '"':
      return JsonKind::String;
    case '[':
      return JsonKind::Array;
    case '{':
      return JsonKind::Object;
    default:
      if (Current() != '-' && !IsJsonDigit(Current())) FailExpecting("a value");
      return JsonKind::Number;
  }
}

bool JsonReader::ReadBool() {
  SkipSpace();
  if (TryTake("false")) return false;
  if (TryTake("true")) return true;
  FailExpecting("true or false");
}

// from_chars would read 1.5 as 1 and stop at the point, so the character behind the digits is
// checked too. That also refuses 1e3, although it is whole. The fault is placed at `start` because
// `_position` has already moved on.
template <class Number>
Number JsonReader::ReadInteger(const char* what) {
  SkipSpace();
  const char* start = _position;

  Number value = 0;
  const auto [after, error] = std::from_chars(start, _end, value);
  _position = after;

  const char next = Current();
  if (error != std::errc() || next == '.' || next == 'e' || next == 'E') FailExpecting(what, start - _begin);
  return value;
}

int32_t JsonReader::ReadInt32() { return ReadInteger<int32_t>("a whole number of 32 bits"); }

int64_t JsonReader::ReadInt64() { return ReadInteger<int64_t>("a whole number of 64 bits"); }

template <class Number>
Number JsonReader::ReadReal() {
  const std::string_view text = ReadNumberText();
  // A single character can only be a digit, since ReadNumberText refuses a lone minus.
  if (text.size() == 1) return static_cast<Number>(text[0] - '0');

  Number value = 0;
  if (std::from_chars(text.begin(), text.end(), value).ec == std::errc()) return value;

  // Too small a number is zero; only too large a one is wrong.
  long double wide = 0;
  // from_chars reports both ends of the range alike, so a wider type tells them apart: for a
  // float, 1e-50 lies between -1 and 1 and becomes 0, while 1e50 fails.
  if (std::from_chars(text.begin(), text.end(), wide).ec == std::errc() && wide > -1 && wide < 1) return 0;
  FailExpecting("a number in range", text.data() - _begin);
}

float JsonReader::ReadFloat() { return ReadReal<float>(); }

double JsonReader::ReadDouble() { return ReadReal<double>(); }

// Finds where the number ends and checks its form. SkipDigits wants at least one digit, so "-",
// ".5", "1." and "1e" all fail.
std::string_view JsonReader::ReadNumberText() {
  SkipSpace();
  const char* start = _position;

  TryTake("-");
  SkipDigits();
  if (TryTake(".")) SkipDigits();
  if (TryTake("e") || TryTake("E")) {
    if (!TryTake("-")) TryTake("+");
    SkipDigits();
  }
  return {start, _position};
}

void JsonReader::SkipDigits() {
  const char* after = std::find_if_not(_position, _end, [](char character) { return IsJsonDigit(character); });
  if (after == _position) FailExpecting("a number");
  _position = after;
}

// The view points into the text, or into `_unescaped` when there were escapes. The next string
// with escapes overwrites that buffer, so copy the result before reading on.
std::string_view JsonReader::ReadString() {
  bool hasEscapes = false;
  const std::string_view raw = ReadRawString(hasEscapes);
  return hasEscapes ? Unescape(raw) : raw;
}

// Returns what stands between the quotes, escapes as written. `hasEscapes` is only ever set to
// true, so the caller must start it at false.
std::string_view JsonReader::ReadRawString(bool& hasEscapes) {
  SkipSpace();
  if (!TryTake("\"")) FailExpecting("a string");

  // Searching whole blocks is faster than the loop, which is left for the few strings with escapes.
  const char* start = _position;
  const std::string_view rest(start, _end);
  const std::string_view beforeQuote = rest.substr(0, rest.find('"'));
  // Starts at the first backslash or quote, whichever comes sooner. In ab\"c" the quote is at 3
  // and the backslash at 2, so the loop starts at 2, steps over the escaped quote and ends at 5.
  // Without a backslash, find gives npos and min picks the quote.
  for (const char* next = start + std::min(beforeQuote.size(), beforeQuote.find('\\')); next < _end; ++next) {
    if (*next == '"') {
      _position = next + 1;
      return {start, next};
    }
    if (*next == '\\') {
      hasEscapes = true;
      // Stepping over the escaped character also means that a raw string never ends in a lone
      // backslash; Unescape relies on this when it looks one character ahead.
      if (++next == _end) break;
    }
  }
  FailExpecting("the end of the string", _end - _begin);
}

// `raw` must be a view into the text, because offsets of faults are computed from its address.
// `letters` and `meanings` run in the same order: n is at 5 in one, the line feed at 5 in the
// other.
std::string_view JsonReader::Unescape(std::string_view raw) {
  constexpr std::string_view letters = "\"\\/bfnrt";
  constexpr std::string_view meanings = "\"\\/\b\f\n\r\t";

  _unescaped.clear();
  for (size_t i = 0; i < raw.size(); ++i) {
    if (raw[i] != '\\') {
      _unescaped += raw[i];
      continue;
    }

    if (raw[++i] != 'u') {
      const size_t letter = letters.find(raw[i]);
      if (letter == letters.npos) FailExpecting("a known escape", raw.data() + i - _begin);
      _unescaped += meanings[letter];
      continue;
    }

    char32_t code = ReadCodeUnit(raw, i + 1);
    // Leaves `i` on the last digit; the loop's own step then goes past it.
    i += 4;
    if ((code & 0xFC00) == 0xD800 && raw.substr(i + 1).starts_with("\\u")) {
      const char32_t low = ReadCodeUnit(raw, i + 3);
      if ((low & 0xFC00) == 0xDC00) {
        code = 0x10000 + ((code & 0x3FF) << 10) + (low & 0x3FF);
        i += 6;
      }
    }
    // Half a pair has no UTF-8 form, so a lone one becomes the replacement character.
    const bool isHalfOfPair = code >= 0xD800 && code <= 0xDFFF;
    AppendUtf8(_unescaped, isHalfOfPair ? U'\uFFFD' : code);
  }
  return _unescaped;
}

char32_t JsonReader::ReadCodeUnit(std::string_view raw, size_t start) const {
  const std::string_view digits = raw.substr(start, 4);
  uint16_t unit = 0;
  // Four hexadecimal digits fit 16 bits, so the place where from_chars stopped is enough to judge
  // by.
  if (digits.size() < 4 || std::from_chars(digits.begin(), digits.end(), unit, 16).ptr != digits.end()) {
    FailExpecting("four hexadecimal digits", digits.data() - _begin);
  }
  return unit;
}

std::string_view JsonReader::ReadKey() {
  const std::string_view key = ReadString();
  TakeColon();
  return key;
}

// Leaves escapes as they are and doesn't touch `_unescaped`, so the key stays valid while later
// strings are read; `JsonMemberReader` holds on to it.
std::string_view JsonReader::ReadRawKey() {
  bool hasEscapes = false;
  const std::string_view key = ReadRawString(hasEscapes);
  TakeColon();
  return key;
}

void JsonReader::TakeColon() {
  SkipSpace();
  if (!TryTake(":")) FailExpecting("':'");
}

void JsonReader::Open(char bracket, const char* what) {
  SkipSpace();
  if (Current() != bracket) FailExpecting(what);
  // Checked before anything changes; `_depth` therefore never exceeds the limit.
  if (_depth == MaxJsonDepth) FailExpecting("less deeply nested values");
  ++_depth;
  ++_position;
  _isFirst = true;
}

bool JsonReader::Next(char closingBracket) {
  if (PassSeparator(closingBracket)) return true;
  --_depth;
  return false;
}

// Takes the comma before a further value and answers true, or takes the closing bracket.
bool JsonReader::PassSeparator(char closingBracket) {
  // Cleared on every call, so once an inner array has closed, the outer one expects a comma.
  const bool wasFirst = _isFirst;
  _isFirst = false;

  SkipSpace();
  if (Current() != closingBracket) {
    if (wasFirst) return true;
    if (!TryTake(",")) {
      const char* expected = closingBracket == ']' ? "',' or ']'" : "',' or '}'";
      // A forgiving reader ends the list at a wrong bracket without taking it: in {"a":[1,2} the
      // brace ends the array here and then closes the object.
      if (!_faults || !IsAtAnyEnd()) FailExpecting(expected);
      Note(Expecting(expected, _position - _begin));
      return false;
    }
    // After a comma, strict syntax owes a value, so [1,] fails at the next read. Otherwise a
    // closing bracket may follow.
    if (_syntax == JsonSyntax::Strict) return true;

    SkipSpace();
    if (Current() != closingBracket) return true;
  }
  ++_position;
  return false;
}

bool JsonReader::IsAtAnyEnd() const { return _position == _end || *_position == ']' || *_position == '}'; }

// Call it only from a catch handler, since `throw;` passes on the exception being handled. `depth`
// is that of the array or object whose item failed; brackets opened below it are still to be
// closed, so a fault at depth 5 under 3 has two to pass.
void JsonReader::PassOver(const JsonError& fault, int depth) {
  if (!_faults) throw;
  Note(fault);

  int opened = _depth - depth;
  _depth = depth;
  _isFirst = false;
  while (_position < _end) {
    // The comma or bracket is left for PassSeparator.
    if (opened == 0 && (*_position == ',' || IsAtAnyEnd())) return;
    switch (*_position++) {
      case '[':
      case '{':
        ++opened;
        break;
      case ']':
      case '}':
        --opened;
        break;
      // Strings are passed whole, so that commas and brackets inside them don't count.
      case '"':
        while (_position < _end && *_position != '"') _position += *_position == '\\' ? 2 : 1;
        _position = std::min(_position + 1, _end);
        break;
    }
  }
}

// The end of the text ends all that is open, and is one fault.
void JsonReader::Note(const JsonError& fault) {
  if (_faults->empty() || _faults->back().GetOffset() != fault.GetOffset()) _faults->push_back(fault);
}

// Keeps the open brackets in a string instead of recursing, and leaves `_depth` alone. In
// {"a":[1]} it grows to "}]" and is emptied after the 1, which ends the loop.
void JsonReader::Skip() {
  std::string closingBrackets;
  do {
    bool hasEscapes = false;
    switch (const JsonKind kind = Peek()) {
      case JsonKind::Null:
        if (!TryReadNull()) FailExpecting("a value");
        break;
      case JsonKind::Bool:
        ReadBool();
        break;
      case JsonKind::Number:
        ReadNumberText();
        break;
      case JsonKind::String:
        ReadRawString(hasEscapes);
        break;
      case JsonKind::Array:
      case JsonKind::Object:
        closingBrackets += kind == JsonKind::Array ? ']' : '}';
        ++_position;
        _isFirst = true;
        break;
    }

    while (!closingBrackets.empty() && !PassSeparator(closingBrackets.back())) closingBrackets.pop_back();
    // Inside an object, the key has to go before Peek can see the next value.
    if (closingBrackets.ends_with('}')) ReadRawKey();
  } while (!closingBrackets.empty());
}

void JsonReader::SkipSpaceAndComments() {
  while (true) {
    while (Current() == ' ' || Current() == '\n' || Current() == '\r' || Current() == '\t') ++_position;
    if (_syntax == JsonSyntax::Strict) return;

    if (TryTake("//")) {
      // Stops at the line feed, which the next round skips as space, or at the end of the text.
      _position = std::find(_position, _end, '\n');
    } else if (TryTake("/*")) {
      const size_t length = std::string_view(_position, _end).find("*/");
      if (length == std::string_view::npos) FailExpecting("the end of the comment");
      _position += length + 2;
    } else {
      return;
    }
  }
}

void JsonReader::ExpectEnd() {
  SkipSpace();
  if (_position != _end) FailExpecting("the end of the text");
}

// Skips space first, so the offset is that of the coming value's first byte.
size_t JsonReader::GetOffset() {
  SkipSpace();
  return _position - _begin;
}

void JsonReader::FailExpecting(std::string_view what) const { FailExpecting(what, _position - _begin); }

void JsonReader::FailExpecting(std::string_view what, size_t offset) const { throw Expecting(what, offset); }

// Only builds the error, so that PassSeparator can note it without throwing.
JsonError JsonReader::Expecting(std::string_view what, size_t offset) const {
  std::string message = "Expected " + std::string(what);
  message += " at byte " + std::to_string(offset) + " (line " + std::to_string(FindLine(_begin + offset)) + ")";
  if (_begin + offset == _end) message += ", but the text ends there";
  return JsonError(message, offset);
}

int64_t JsonReader::FindLine(const char* place) const {
  const auto [first, last] = std::minmax(place, _faultyPlace);
  const auto lines = std::count(first, last, '\n');
  _faultyLine += place < _faultyPlace ? -lines : lines;
  _faultyPlace = place;
  return _faultyLine;
}

}  // namespace Engine
