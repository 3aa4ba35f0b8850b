#pragma once

#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Vector.h"

namespace Engine {

/// Thrown by a command that can't be carried out or doesn't hold. The script adds file and line.
class ScriptError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

/// The words of a script's line that are still unread. Quotes make one word of several; `\"` and `\n` stand inside.
/// Taking what isn't there throws a ScriptError that says `what` was wanted.
class ScriptWords {
 public:
  explicit ScriptWords(std::string_view line);

  bool IsAtEnd() const { return _unread.empty(); }
  /// Takes the next word if it is this one.
  bool TakeIf(std::string_view word);
  std::string Take(std::string_view what);
  /// Finite and not negative.
  float TakeNumber(std::string_view what);
  /// May be negative.
  float TakeCoordinate(std::string_view what);
  int TakeWholeNumber(std::string_view what);
  /// Takes the next word if it is a point, `x,y`.
  bool TakeIfPoint(Vector2& point);
  std::vector<std::string> TakeRest();

  /// Splits the last word off.
  ScriptWords TakeLast();
  void ExpectEnd() const;

 private:
  std::vector<std::string> _unread;
};

/// A static one adds a command to the scripts. It takes its words, acts, and lets time pass by `Script::Wait`.
///   const ScriptCommand shakeCommand("shake", [](ScriptWords& words) { ... });
struct ScriptCommand {
  using Action = void (*)(ScriptWords& words);

  ScriptCommand(const char* name, Action action);
  /// Throws a ScriptError when there is none.
  static Action Find(std::string_view name);
};

/// Whether a condition holds now, and what there is to tell when the script wanted it otherwise.
struct ScriptFinding {
  bool Holds = false;
  std::string Found;  // goes on from "found ": "the texts \"Hello\", \"Bye\""
};

/// A static one adds `expect NAME ...`, `until NAME ... SECONDS` and both with `no` before the name. `until` asks
/// once a frame. A condition named "ready" is also asked by `tap` and `drag`.
///   const ScriptCondition textCondition("text", [](ScriptWords& words) { return ScriptFinding{...}; });
struct ScriptCondition {
  using Question = ScriptFinding (*)(ScriptWords& words);

  ScriptCondition(const char* name, Question question);
  static Question Find(std::string_view name);
};

}  // namespace Engine
