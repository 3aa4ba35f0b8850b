#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/core/Shared.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

class IAntiAddictionPlugin;

/// The changes of screen at which the regional limits of play time may stop the game.
class AntiAddictionStateTransitions {
 public:
  /// Matches every state.
  static constexpr const char* Wildcard = "*";

  void AddInterruptibleTransition(std::string fromState, std::string toState);
  bool IsInterruptibleTransition(std::string_view fromState, std::string_view toState) const;

 private:
  struct Transition {
    std::string From;
    std::string To;
  };

  std::vector<Transition> _transitions;
};

/// Tells the phone's limits of play time about the game's transitions.
class AntiAddictionManager {
 public:
  explicit AntiAddictionManager(Ref<IAntiAddictionPlugin> antiAddictionPlugin) : _plugin(antiAddictionPlugin) {}

  Ref<IAntiAddictionPlugin> GetAntiAddictionPlugin() const { return _plugin; }
  void SetAntiAddictionStateTransitions(Shared<AntiAddictionStateTransitions> transitions);

  /// Tells nothing without transitions, or while the phone has no limits.
  void OnTransition(std::string_view from, std::string_view to);

 private:
  Ref<IAntiAddictionPlugin> _plugin;
  Shared<AntiAddictionStateTransitions> _stateTransitions;
};

}  // namespace Corvane::Enterprise

namespace Corvane::World {

/// The game may be stopped at any transition.
class GameAntiAddictionManager {
 public:
  explicit GameAntiAddictionManager(Ref<IAntiAddictionPlugin> antiAddictionPlugin);

  void DoAntiAddictionCheck(std::string_view state1, std::string_view state2);

 private:
  AntiAddictionManager _antiAddictionManager;
};

}  // namespace Corvane::World
