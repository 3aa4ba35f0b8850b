/*
 * Turns a NotedProp into the JSON text of a prop with a Diary on its root and, when states are
 * named, a state machine with one child object for each. Entering a state makes that child's
 * PropState call Note on the root with the state's name, so transitions end up in the diary.
 */
#include "tests/support/Diary.h"

namespace Testing {
namespace {

// Takes objects with commas between or after them, and ends each of its own with a comma, so that
// results and further text can be joined without checking for empty parts.
std::string AsAdditions(const std::string& objects) {
  std::string additions;
  const JsonValue list = JsonValue::Parse("[" + objects + "]");
  for (JsonValue object : list.Items()) {
    object.Set("add", true);
    additions += object.ToText() + ",";
  }
  return additions;
}

}  // namespace

std::string NotedProp::ToJson() const {
  std::string pairs, states;
  for (const std::string& state : States) {
    pairs += R"({ "state": "#)" + state + R"(" },)";
    states += R"({ "name": ")" + state + R"(", "components": [{ "is": "PropState",
      "onEntered": { "target": "#/", "call": "Note", "with": ")" +
              state + R"(" } }] },)";
  }
  // The closing comma belongs to the machine's text, so Components can follow directly whether or
  // not there are states.
  const std::string machine =
      States.empty() ? "" : R"({ "is": "StateMachineComponent", "id": "machine", "allStates": [)" + pairs + "] },";
  return R"({ "name": ")" + Name + R"(", "from": ")" + From + R"(", "components": [)" +
         AsAdditions(R"({ "is": "Diary" },)" + machine + Components) + R"(], "children": [)" +
         AsAdditions(states + Children) + "] }";
}

REGISTER(Diary, static_cast<void (Diary::*)(const std::string&)>(&Diary::Note),
         static_cast<void (Diary::*)(Prop)>(&Diary::Note), static_cast<void (Diary::*)(bool)>(&Diary::Note))

}  // namespace Testing
