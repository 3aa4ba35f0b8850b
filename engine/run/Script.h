#pragma once

#include <filesystem>
#include <mutex>
#include <string>
#include <vector>

#include "engine/core/Log.h"
#include "engine/run/ScriptCommand.h"

namespace Engine {

/// Plays the program without hands, a command a line; README.md lists them. It hears the log for as long as it lives,
/// and one script lives at a time.
class Script {
 public:
  /// `name` is what its errors call it.
  Script(std::string name, std::string_view text);
  ~Script();
  static Script Load(const std::filesystem::path& file);
  /// What the file's `options` lines say.
  static std::vector<std::string> ReadOptions(const std::filesystem::path& file);

  /// Runs frames and commands up to the end, `quit` or `restart`. Throws a ScriptError that names the line that failed.
  void Play(int firstLine = 1);
  /// Throws a ScriptError for an error in the log that no line allows.
  void ExpectNoErrors();
  /// After `restart`: the options with which the next process goes on. Else empty.
  const std::vector<std::string>& GetRestartOptions() const { return _restartOptions; }

  // For commands.
  static void Step();
  /// Runs frames for so many seconds, whatever the time scale, and tells each beforehand how much of the time will
  /// have passed, up to 1. Without seconds that is one frame.
  static void Wait(float seconds, const std::function<void(float progress)>& beforeFrame = nullptr);
  static void Quit();
  /// Adds the options that make the next process go on after this line.
  static void Restart(std::vector<std::string> options);
  /// The command comes between the frames of the lines below.
  static void Interrupt(float afterSeconds, ScriptWords command);

 private:
  struct Interruption {
    double Time;  // of the game, unscaled
    ScriptWords Command;
  };

  void PlayInterruptions();
  void PlayLine(ScriptWords words, bool isSkipped);
  void ThrowFirstUnallowedError();
  ScriptError AtThisLine(const std::exception& error) const;

  std::string _name;
  std::vector<std::string> _lines;
  int _lineNumber = 0;
  bool _hasStarted = false;
  bool _isOver = false;
  std::vector<std::string> _restartOptions;
  std::vector<Interruption> _interruptions;

  std::vector<std::string> _allowedErrors;
  std::mutex _errorsMutex;
  std::vector<std::string> _errors;
  LogListener _listener;
};

}  // namespace Engine
