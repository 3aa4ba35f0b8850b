// The script commands that let time pass, ask conditions, and end the run.

#include <cstdio>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/device/Application.h"
#include "engine/math/Random.h"
#include "engine/run/MainLoop.h"
#include "engine/run/Script.h"

namespace Engine {
namespace {

/// Holds when the condition is as the words want it.
ScriptFinding AskCondition(ScriptWords words) {
  // The words are a copy, so the caller's stay unread and can be asked again. After "no" the
  // condition has to fail: Holds == false then gives true.
  const bool isWanted = !words.TakeIf("no");
  const std::string name = words.Take("a condition");
  const ScriptCondition::Question question = ScriptCondition::Find(name);
  if (!question) throw ScriptError(Format("there is no condition \"{0}\"", name));

  const ScriptFinding finding = question(words);
  words.ExpectEnd();
  return {finding.Holds == isWanted, finding.Found};
}

void PlayExpect(ScriptWords& words) {
  const ScriptFinding finding = AskCondition(words);
  if (!finding.Holds) throw ScriptError("found " + finding.Found);
  // The question read a copy, so the words still have to be taken here.
  words.TakeRest();
}

void PlayTry(ScriptWords& words) {
  const std::string name = words.Take("a command");
  const ScriptCommand::Action command = ScriptCommand::Find(name);
  try {
    command(words);
  } catch (const ScriptError& reason) {
    std::printf("Not done: %s %s\n", name.c_str(), reason.what());
    // A command that threw may have left words unread.
    words.TakeRest();
  }
}

void PlayAfter(ScriptWords& words) {
  const float seconds = words.TakeNumber("seconds");
  // The remaining words move on with the interruption, and empty ones stay behind.
  Script::Interrupt(seconds, std::exchange(words, ScriptWords("")));
}

void PlayUntil(ScriptWords& words) {
  // The limit stands last and has to go before the condition is read, which expects nothing after
  // its own words.
  const float seconds = words.TakeLast().TakeNumber("seconds");
  // Asks before the first step, so even a limit of 0 asks once. With 0.1 seconds and frames of
  // 0.04 it asks at 0, 0.04, 0.08 and 0.12, and then gives up.
  for (double passed = 0;; passed += Clock::GetUnscaledDeltaTime()) {
    const ScriptFinding finding = AskCondition(words);
    if (finding.Holds) break;
    if (passed >= seconds || Application::IsQuitRequested()) throw ScriptError("found " + finding.Found);
    Script::Step();
  }
  words.TakeRest();
}

double TakeSleepSeconds(ScriptWords& words) {
  const std::string text = words.Take("hours:minutes:seconds");
  unsigned hours = 0;
  unsigned minutes = 0;
  unsigned seconds = 0;
  char more = 0;
  const bool isPlain = text.find_first_not_of("0123456789:") == text.npos;
  // The first check refuses signs and spaces, which %u would accept. The %c catches anything left
  // over: it makes the count 4 instead of 3. "1:30:00" gives 5400 seconds.
  if (!isPlain || std::sscanf(text.c_str(), "%6u:%2u:%2u%c", &hours, &minutes, &seconds, &more) != 3) {
    throw ScriptError(Format("wanted hours:minutes:seconds, found \"{0}\"", text));
  }
  return hours * 3600.0 + minutes * 60 + seconds;
}

void PlayPause(ScriptWords& words) {
  const double seconds = TakeSleepSeconds(words);
  // Focus goes before the pause and comes back after it. Fingers are lifted by the first call, in
  // a frame that still runs because the pause hasn't begun.
  MainLoop::SetIsFocused(false);
  MainLoop::SetIsPaused(true);
  Clock::Sleep(seconds);
  MainLoop::SetIsPaused(false);
  MainLoop::SetIsFocused(true);
  // Gives the woken scene a frame before the next command.
  Script::Step();
}

const ScriptCommand flowCommands[] = {
    {"wait", [](ScriptWords& words) { Script::Wait(words.TakeNumber("seconds")); }},
    {"expect", &PlayExpect},
    {"until", &PlayUntil},
    {"try", &PlayTry},
    {"after", &PlayAfter},
    {"pause", &PlayPause},
    {"seed", [](ScriptWords& words) { Random::Seed(words.TakeWholeNumber("a whole number")); }},
    {"quit", [](ScriptWords&) { Script::Quit(); }},
    {"restart", [](ScriptWords& words) { Script::Restart(words.TakeRest()); }},
};

}  // namespace
}  // namespace Engine
