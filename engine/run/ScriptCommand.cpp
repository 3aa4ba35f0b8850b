/*
 * Splits a line into words that commands take from the front, and keeps the tables in which
 * commands and conditions are found by name. Static ScriptCommand and ScriptCondition objects fill
 * the tables as they are constructed; `Find` looks names up later. Words that are missing,
 * malformed or left over end in a ScriptError that tells what was wanted.
 */
#include "engine/run/ScriptCommand.h"

#include <fmt/core.h>

#include <charconv>
#include <cmath>
#include <map>
#include <utility>

namespace Engine {
namespace {

// One table for each function type, which keeps commands and conditions apart. It is made at its
// first use, so static objects in other files can register in whatever order they are constructed.
// The keys are views: a name must live as long as the program, as a literal does.
template <class Function>
std::map<std::string_view, Function>& ScriptVocabulary() {
  static std::map<std::string_view, Function> byName;
  return byName;
}

template <class Function>
Function FindInScriptVocabulary(std::string_view name) {
  const auto found = ScriptVocabulary<Function>().find(name);
  return found == ScriptVocabulary<Function>().end() ? nullptr : found->second;
}

template <class Number>
bool ReadScriptNumber(std::string_view word, Number& number) {
  // The whole word must be the number: `12px` stops at the `p` and is refused, as is `1.5` for an
  // int. `inf` and `nan` can be parsed, so they need the check of their own.
  const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
  return error == std::errc() && end == word.data() + word.size() && std::isfinite(number);
}

template <class Number>
Number ExpectScriptNumber(const std::string& word, std::string_view what, Number least = 0) {
  Number number = 0;
  if (ReadScriptNumber(word, number) && number >= least) return number;
  throw ScriptError(fmt::format("wanted {}, found \"{}\"", what, word));
}

/// Reads up to the closing quote; the opening one is gone.
std::string TakeQuotedWord(std::string_view& line) {
  std::string word;
  for (size_t index = 0; index < line.size(); ++index) {
    if (line[index] == '"') {
      line.remove_prefix(index + 1);
      return word;
    }
    // A backslash stands for the character after it, so `\"` doesn't close the quote and `\\`
    // gives one backslash; only `\n` becomes something else.
    const bool isEscaped = line[index] == '\\' && index + 1 < line.size();
    if (isEscaped) ++index;
    word += isEscaped && line[index] == 'n' ? '\n' : line[index];
  }
  throw ScriptError("a quote is not closed");
}

}  // namespace

ScriptWords::ScriptWords(std::string_view line) {
  constexpr std::string_view spaces = " \t\r";
  while (true) {
    // On a blank rest the search gives `npos`, and `remove_prefix` must not go past the end.
    line.remove_prefix(std::min(line.find_first_not_of(spaces), line.size()));
    // A `#` starts a comment only where a word would start: `a#b` is one word, and a word that
    // begins with `#` needs quotes.
    if (line.empty() || line.front() == '#') return;

    if (line.front() == '"') {
      line.remove_prefix(1);
      _unread.push_back(TakeQuotedWord(line));
    } else {
      _unread.emplace_back(line.substr(0, line.find_first_of(spaces)));
      line.remove_prefix(_unread.back().size());
    }
  }
}

bool ScriptWords::TakeIf(std::string_view word) {
  if (IsAtEnd() || _unread.front() != word) return false;
  Take(word);
  return true;
}

std::string ScriptWords::Take(std::string_view what) {
  if (IsAtEnd()) throw ScriptError(fmt::format("wanted {}, found the end of the line", what));
  std::string word = std::move(_unread.front());
  _unread.erase(_unread.begin());
  return word;
}

float ScriptWords::TakeNumber(std::string_view what) { return ExpectScriptNumber<float>(Take(what), what); }

float ScriptWords::TakeCoordinate(std::string_view what) {
  return ExpectScriptNumber<float>(Take(what), what, std::numeric_limits<float>::lowest());
}

int ScriptWords::TakeWholeNumber(std::string_view what) { return ExpectScriptNumber<int>(Take(what), what); }

bool ScriptWords::TakeIfPoint(Vector2& point) {
  if (IsAtEnd()) return false;

  const std::string_view word = _unread.front();
  const size_t comma = word.find(',');
  // `3,door` writes x before y is refused, so the point counts only when this returns true. The
  // word then stays unread and can still be taken as a name.
  const bool isPoint = comma != word.npos && ReadScriptNumber(word.substr(0, comma), point.x) &&
                       ReadScriptNumber(word.substr(comma + 1), point.y);
  if (isPoint) Take("a point");
  return isPoint;
}

std::vector<std::string> ScriptWords::TakeRest() { return std::exchange(_unread, {}); }

// Lets a command read what stands at the end, such as the seconds of `until`, before the words in
// the middle.
ScriptWords ScriptWords::TakeLast() {
  ScriptWords last("");
  if (IsAtEnd()) return last;

  last._unread.push_back(std::move(_unread.back()));
  _unread.pop_back();
  return last;
}

void ScriptWords::ExpectEnd() const {
  if (!IsAtEnd()) throw ScriptError(fmt::format("wanted the end of the line, found \"{}\"", _unread.front()));
}

// A second command of the same name replaces the first.
ScriptCommand::ScriptCommand(const char* name, Action action) { ScriptVocabulary<Action>()[name] = action; }

ScriptCommand::Action ScriptCommand::Find(std::string_view name) {
  if (const Action action = FindInScriptVocabulary<Action>(name)) return action;
  throw ScriptError(fmt::format("there is no command \"{}\"", name));
}

ScriptCondition::ScriptCondition(const char* name, Question question) { ScriptVocabulary<Question>()[name] = question; }

// Unlike a command, a missing condition is null and no error: the caller must check.
// `ScriptPlace::Aim` goes on without "ready" when nobody has registered it.
ScriptCondition::Question ScriptCondition::Find(std::string_view name) {
  return FindInScriptVocabulary<Question>(name);
}

}  // namespace Engine
