/*
 * Records calls to the phone as lines, and how many of the newest are still unread. Add appends,
 * ReadUpTo and TakeUnread move the reading mark forward, and GetLast leaves it alone. The script
 * condition "told" reads on through ReadUpTo, so successive conditions match lines in the order of
 * the calls.
 */
#include "native/Told.h"

#include <algorithm>
#include <deque>
#include <utility>

#include "engine/core/Frame.h"
#include "engine/run/ScriptCommand.h"

namespace Native {
namespace {

struct ToldLines {
  static constexpr size_t Capacity = 10'000;

  std::deque<std::string> Lines;
  size_t UnreadCount = 0;
} told;

Engine::ScriptFinding FindTold(Engine::ScriptWords& words) {
  constexpr size_t shownLines = 12;
  constexpr size_t shownLength = 200;

  const std::string text = words.Take("a text that the phone was told");
  // The line just found stands right before the unread ones: with 2 left unread it is end()[-3].
  if (Told::ReadUpTo(text)) return {true, "that the phone was told " + told.Lines.end()[-1 - told.UnreadCount]};
  if (told.UnreadCount == 0) return {false, "that the phone was told nothing new"};

  std::string found = "that the phone was last told:";
  // Shows unread lines only, and of those the newest.
  for (const std::string& line : Told::GetLast(std::min(told.UnreadCount, shownLines))) {
    found += "\n  " + line.substr(0, shownLength);
  }
  return {false, found};
}

const Engine::ScriptCondition toldCondition("told", &FindTold);

}  // namespace

void Told::Add(std::string line) {
  if (told.Lines.size() == ToldLines::Capacity) told.Lines.pop_front();
  told.Lines.push_back(std::move(line));
  // Capped because the line dropped from a full record may itself have been unread.
  told.UnreadCount = std::min(told.UnreadCount + 1, told.Lines.size());
}

std::vector<std::string> Told::GetLast(size_t count) {
  return {told.Lines.end() - std::min(count, told.Lines.size()), told.Lines.end()};
}

// The exchange passes on the old count and leaves zero.
std::vector<std::string> Told::TakeUnread() { return GetLast(std::exchange(told.UnreadCount, 0)); }

bool Told::ReadUpTo(std::string_view text) {
  const auto line = std::find_if(told.Lines.end() - told.UnreadCount, told.Lines.end(),
                                 [&](const std::string& candidate) { return candidate.find(text) != candidate.npos; });
  if (line == told.Lines.end()) return false;
  // Lines skipped on the way count as read: when the second of 5 unread lines matches, 4 - 1 = 3
  // remain.
  told.UnreadCount = told.Lines.end() - line - 1;
  return true;
}

void Told::Reset() { told = {}; }

ON_RESET(Engine, &Told::Reset)

}  // namespace Native
