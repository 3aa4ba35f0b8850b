#pragma once

#include "game/util/Namespaces.h"

namespace Corvane::World {

/// All with which the world map meets a new player: the tour, the welcome gifts, the greeting. Scripts and tests that
/// are about something else begin after it.
class Introduction {
 public:
  /// As if it had all been seen. The gifts count as claimed, and bring nothing.
  static void Skip();
  /// Only while a script plays that doesn't say `options --newcomer`.
  static void SkipForScript();
};

}  // namespace Corvane::World
