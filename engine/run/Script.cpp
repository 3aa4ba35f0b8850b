/*
 * Plays a script line by line against the running program and turns what goes wrong into a
 * ScriptError with name and line. The listener gathers errors from the log; after each command and
 * each frame they are checked against the texts that `allow error` lines gave. Commands run frames
 * through the static `Step` and `Wait`, and interruptions that have come due are played after a
 * frame. Quitting and restarting end in a flag, which `Play` sees before it takes the next line.
 */
#include "engine/run/Script.h"

#include <algorithm>
#include <sstream>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/device/Application.h"
#include "engine/device/Files.h"
#include "engine/run/MainLoop.h"

namespace Engine {
namespace {

// The static functions reach the script through this. It is set from constructor to destructor, so
// they need a living script.
Script* livingScript = nullptr;

std::vector<std::string> SplitScriptLines(std::string_view text) {
  std::vector<std::string> lines;
  std::istringstream stream{std::string(text)};
  for (std::string line; std::getline(stream, line);) lines.push_back(line);
  return lines;
}

}  // namespace

Script::Script(std::string name, std::string_view text)
    : _name(std::move(name)),
      _lines(SplitScriptLines(text)),
      _listener([this](std::string_view logged, std::string_view, LogType type) {
        const std::lock_guard lock(_errorsMutex);
        if (type != LogType::Log && type != LogType::Warning) _errors.emplace_back(logged);
      }) {
  livingScript = this;
}

Script::~Script() { livingScript = nullptr; }

Script Script::Load(const std::filesystem::path& file) {
  // It is read for its options first, and again after a restart: a pipe would be empty, and seem to hold.
  if (std::filesystem::is_fifo(file)) throw ArgumentError("A script must be a file, not a pipe.");
  // Built in the caller's own object, never moved: the listener and `livingScript` hold its
  // address.
  return Script(file.string(), ReadFile(file));
}

std::vector<std::string> Script::ReadOptions(const std::filesystem::path& file) {
  std::vector<std::string> options;
  for (const std::string& line : SplitScriptLines(ReadFile(file))) {
    // Keeps other lines from being split, as an unclosed quote there would throw without a line
    // number. `TakeIf` then compares the whole word, so `optionsX` adds nothing.
    if (!Trim(line).starts_with("options")) continue;
    ScriptWords words(line);
    if (words.TakeIf("options")) std::ranges::move(words.TakeRest(), std::back_inserter(options));
  }
  return options;
}

void Script::Play(int firstLine) try {
  while (!_isOver && _lineNumber < std::ssize(_lines)) {
    const std::string& line = _lines[_lineNumber++];
    PlayLine(ScriptWords(line), _lineNumber < firstLine);
  }
  if (!_hasStarted) Step();
} catch (const std::exception& error) {
  throw AtThisLine(error);
}

void Script::PlayLine(ScriptWords words, bool isSkipped) {
  if (words.IsAtEnd()) return;

  const std::string name = words.Take("a command");
  if (name == "options") return;
  // Comes before the check for skipped lines, so that after a restart the texts allowed further up
  // still count.
  if (name == "allow" && words.TakeIf("error")) {
    std::string text = words.Take("the error's text");
    for (const std::string& word : words.TakeRest()) text += " " + word;
    return _allowedErrors.push_back(text);
  }
  if (isSkipped) return;

  const ScriptCommand::Action command = ScriptCommand::Find(name);

  // The first frame opens the scene. It waits for the lines above, which may allow its errors.
  if (!std::exchange(_hasStarted, true)) Step();
  if (Application::IsQuitRequested()) throw ScriptError("the application has quit");
  command(words);
  words.ExpectEnd();
  ThrowFirstUnallowedError();
}

void Script::ExpectNoErrors() try { ThrowFirstUnallowedError(); } catch (const ScriptError& error) {
  throw AtThisLine(error);
}

void Script::ThrowFirstUnallowedError() {
  const std::lock_guard lock(_errorsMutex);
  std::erase_if(_errors, [&](const std::string& error) {
    return std::ranges::any_of(_allowedErrors, [&](const std::string& text) { return error.find(text) != error.npos; });
  });
  // It stays: `try` goes on after a command that can't be carried out, but not after an error.
  if (!_errors.empty()) throw ScriptError(Format("found the error \"{0}\"", _errors.front()));
}

ScriptError Script::AtThisLine(const std::exception& error) const {
  const std::string_view line = _lineNumber > 0 ? Trim(_lines[_lineNumber - 1]) : "";
  return ScriptError(Format("{0}:{1}: {2}: {3}", _name, _lineNumber, line, error.what()));
}

void Script::Step() {
  MainLoop::Turn();
  livingScript->ThrowFirstUnallowedError();
  livingScript->PlayInterruptions();
}

void Script::PlayInterruptions() {
  // The search starts anew after each command, since that may add or use up interruptions and
  // leave an iterator invalid.
  const auto isDue = [](const Interruption& coming) { return Clock::GetUnscaledTime() >= coming.Time; };
  for (auto due = _interruptions.begin();
       (due = std::ranges::find_if(_interruptions, isDue)) != _interruptions.end();) {
    ScriptWords words = std::move(due->Command);
    _interruptions.erase(due);  // first, since the command may run frames itself
    const std::string name = words.Take("a command");
    ScriptCommand::Find(name)(words);
    words.ExpectEnd();
  }
}

void Script::Wait(float seconds, const std::function<void(float)>& beforeFrame) {
  // In seconds, so that a sum of frame times that falls just short doesn't cost one more frame.
  // With frames of 0.04, a wait of 0.1 expects 0.04, 0.08 and 0.12, so the third frame is the last
  // and is told 1. A wait of 0 is last at once and never divides by `seconds`.
  constexpr double rounding = 1e-4;
  double passed = 0;
  for (bool isLast = false; !isLast && !Application::IsQuitRequested();) {
    // The frame to come is taken to be as long as the last one.
    const double expected = passed + Clock::GetUnscaledDeltaTime();
    isLast = expected >= seconds - rounding;
    if (beforeFrame) beforeFrame(isLast ? 1 : static_cast<float>(expected / seconds));
    Step();
    passed += Clock::GetUnscaledDeltaTime();
  }
}

void Script::Interrupt(float afterSeconds, ScriptWords command) {
  livingScript->_interruptions.push_back({Clock::GetUnscaledTime() + afterSeconds, std::move(command)});
}

void Script::Quit() { livingScript->_isOver = true; }

void Script::Restart(std::vector<std::string> options) {
  options.insert(options.begin(), {"--from-line", std::to_string(livingScript->_lineNumber + 1), "--now",
                                   Clock::GetUtcNow().ToString()});
  livingScript->_restartOptions = std::move(options);
  Quit();
}

}  // namespace Engine
