/*
 * Empties the three static events on a game reset, so that no registered action carries over.
 */
#include "game/platform/lifecycle/LifecycleEventHandler.h"

#include "engine/core/Frame.h"

namespace Corvane::Enterprise {

void LifecycleEventHandler::Reset() {
  _onPause.Clear();
  _onResume.Clear();
  _onUpdate.Clear();
}

ON_RESET(Game, &LifecycleEventHandler::Reset)

}  // namespace Corvane::Enterprise
