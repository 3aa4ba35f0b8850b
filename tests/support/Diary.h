#pragma once

#include "tests/support/PlayRoom.h"

namespace Testing {

/// Writes down the calls that content makes: `{ "call": "Note", "with": "rang" }`, and `{ "call": "Note" }` for the
/// prop or the flag that the event hands over.
class Diary : public Component {
 public:
  /// What the one on the prop's object has noted since the last time, with blanks between.
  static std::string Take(Prop prop) { return std::exchange(PartOf<Diary>(prop)->_notes, {}); }

  void Note(const std::string& word) { _notes += (_notes.empty() ? "" : " ") + word; }
  void Note(Prop prop) { Note(prop->GetId().ToString()); }
  void Note(bool flag) { Note(std::string(flag ? "yes" : "no")); }

 private:
  std::string _notes;

  FIELDS(Component)
};

/// What a test's prop has besides a Diary. Components and children are JSON objects with commas between.
struct NotedProp {
  std::string Name;
  std::string Components;
  std::string Children;
  /// The states of a machine on its object. Each notes its name when it is entered.
  std::vector<std::string> States;
  std::string From = "test/toy";

  /// The text that a PlayRoom takes.
  std::string ToJson() const;
};

}  // namespace Testing
