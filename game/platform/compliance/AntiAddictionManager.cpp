/*
 * Tells the phone at a change of state whether the game may be interrupted there.
 * GameAntiAddictionManager passes the two state names to AntiAddictionManager, which looks them up
 * in a list of allowed pairs and reports one of two transition types to the plugin. The game's
 * list holds a single pair of wildcards, so each transition it reports is interruptible.
 */
#include "game/platform/compliance/AntiAddictionManager.h"

#include <algorithm>

#include "game/platform/plugins/AntiAddictionPlugin.h"

namespace Corvane::Enterprise {

void AntiAddictionStateTransitions::AddInterruptibleTransition(std::string fromState, std::string toState) {
  _transitions.push_back({std::move(fromState), std::move(toState)});
}

// One matching pair is enough, and an empty list allows nothing. The pair ("*", "Shop") matches
// Map to Shop, but not Shop to Map.
bool AntiAddictionStateTransitions::IsInterruptibleTransition(std::string_view fromState,
                                                              std::string_view toState) const {
  const auto matches = [](std::string_view pattern, std::string_view state) {
    return pattern == Wildcard || pattern == state;
  };
  return std::ranges::any_of(_transitions, [&](const Transition& transition) {
    return matches(transition.From, fromState) && matches(transition.To, toState);
  });
}

// Replaces the whole list; none turns the reports off.
void AntiAddictionManager::SetAntiAddictionStateTransitions(Shared<AntiAddictionStateTransitions> transitions) {
  _stateTransitions = std::move(transitions);
}

void AntiAddictionManager::OnTransition(std::string_view from, std::string_view to) {
  if (!_stateTransitions || !_plugin->IsAntiAddictionSystemEnabled()) return;
  // A pair that isn't listed is still reported, as non-interruptible.
  _plugin->OnStateTransition(_stateTransitions->IsInterruptibleTransition(from, to)
                                 ? AntiAddictionGameTransitionType::InterruptibleGameTransition
                                 : AntiAddictionGameTransitionType::NonInterruptibleGameTransition);
}

}  // namespace Corvane::Enterprise

namespace Corvane::World {

GameAntiAddictionManager::GameAntiAddictionManager(Ref<IAntiAddictionPlugin> antiAddictionPlugin)
    : _antiAddictionManager(antiAddictionPlugin) {
  const auto transitions = MakeShared<AntiAddictionStateTransitions>();
  transitions->AddInterruptibleTransition(AntiAddictionStateTransitions::Wildcard,
                                          AntiAddictionStateTransitions::Wildcard);
  _antiAddictionManager.SetAntiAddictionStateTransitions(transitions);
}

void GameAntiAddictionManager::DoAntiAddictionCheck(std::string_view state1, std::string_view state2) {
  _antiAddictionManager.OnTransition(state1, state2);
}

}  // namespace Corvane::World
