#pragma once

#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>
#include <vector>

#include "engine/json/JsonError.h"
#include "engine/json/JsonKind.h"

namespace Engine {

enum class JsonSyntax {
  Strict,
  Authored,  // also comments of both kinds, and a comma before a closing bracket
};

/// Reads JSON value by value from text that outlives it. Whatever doesn't fit throws a JsonError with its place.
class JsonReader {
 public:
  explicit JsonReader(std::string_view text, JsonSyntax syntax = JsonSyntax::Strict);

  /// From now on records, lists and maps leave out what can't be read, and note it here.
  void Forgive(std::vector<JsonError>& faults) { _faults = &faults; }

  /// The kind of the next value, which stays unread.
  JsonKind Peek();

  /// Takes the next value only if it is null.
  bool TryReadNull() {
    SkipSpace();
    return TryTake("null");
  }

  bool ReadBool();
  int32_t ReadInt32();
  int64_t ReadInt64();
  float ReadFloat();
  double ReadDouble();

  /// The next number as it is written.
  std::string_view ReadNumberText();

  /// The next string with its escapes resolved; valid until the next call.
  std::string_view ReadString();

  /// Opens an array; then `while (NextItem())` read one value.
  void BeginArray() { Open('[', "an array"); }
  bool NextItem() { return Next(']'); }

  /// Opens an object; then `while (NextMember())` read a key and one value.
  void BeginObject() { Open('{', "an object"); }
  bool NextMember() { return Next('}'); }

  /// The key with its escapes resolved; valid until the next call.
  std::string_view ReadKey();

  /// The key's bytes as they stand in the text.
  std::string_view ReadRawKey();

  /// In place of NextMember and ReadRawKey: takes both if exactly this key follows, without any white space.
  bool TryNextKey(std::string_view key) {
    const char* start = _position;
    if (static_cast<size_t>(_end - start) < key.size() + 4) return false;
    if (!_isFirst && *start++ != ',') return false;

    const char* after = start + 1 + key.size();
    if (*start != '"' || after[0] != '"' || after[1] != ':') return false;
    if (std::memcmp(start + 1, key.data(), key.size()) != 0) return false;

    _position = after + 2;
    _isFirst = false;
    return true;
  }

  /// Runs the loop that reads an opened array or object to its end. Where faults are forgiven, it runs again for what
  /// follows the damaged item.
  template <class Loop>
  void ReadToEnd(Loop loop) {
    const int depth = _depth;
    while (true) {
      try {
        return loop();
      } catch (const JsonError& fault) {
        PassOver(fault, depth);
      }
    }
  }

  /// Passes over the next value, however deep it goes.
  void Skip();
  /// Like Skip, for a value whose key nobody knows. Where faults are forgiven, that is noted as one.
  void SkipUnknown() {
    if (_faults) Note(Expecting("a known key", _position - _begin));
    Skip();
  }

  /// Fails unless only white space is left.
  void ExpectEnd();

  /// The byte at which the next value begins.
  size_t GetOffset();

  /// Throws "Expected <what> at byte ..." for the present place, or for an earlier one.
  [[noreturn]] void FailExpecting(std::string_view what) const;
  [[noreturn]] void FailExpecting(std::string_view what, size_t offset) const;

 private:
  JsonError Expecting(std::string_view what, size_t offset) const;
  int64_t FindLine(const char* place) const;
  void Note(const JsonError& fault);
  /// In a handler: throws the fault on, or notes it and stops where the array or object of that depth goes on or ends.
  void PassOver(const JsonError& fault, int depth);
  bool IsAtAnyEnd() const;

  /// The next byte, or 0 at the end.
  char Current() const { return _position < _end ? *_position : '\0'; }

  bool TryTake(std::string_view word) {
    if (static_cast<size_t>(_end - _position) < word.size()) return false;
    if (std::memcmp(_position, word.data(), word.size()) != 0) return false;
    _position += word.size();
    return true;
  }

  void SkipSpace() {
    const char next = Current();
    if (next <= ' ' || next == '/') SkipSpaceAndComments();
  }

  void SkipSpaceAndComments();
  void SkipDigits();
  void TakeColon();
  void Open(char bracket, const char* what);
  bool Next(char closingBracket);
  bool PassSeparator(char closingBracket);
  std::string_view ReadRawString(bool& hasEscapes);
  std::string_view Unescape(std::string_view raw);
  char32_t ReadCodeUnit(std::string_view raw, size_t start) const;

  template <class Number>
  Number ReadInteger(const char* what);
  template <class Number>
  Number ReadReal();

  const char* _begin;
  const char* _position;
  const char* _end;
  JsonSyntax _syntax;
  std::vector<JsonError>* _faults = nullptr;  // null: a fault ends the reading
  int _depth = 0;
  bool _isFirst = true;  // nothing of the innermost array or object is read yet, so no comma is due
  std::string _unescaped;

  // Where the last fault was: the next one's line is counted from there.
  mutable const char* _faultyPlace;
  mutable int64_t _faultyLine = 1;
};

}  // namespace Engine
