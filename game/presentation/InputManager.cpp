/*
 * Switches the engine's pointer events and a flag of its own in one call, and leaves a breadcrumb
 * in the log when the component is disabled or destroyed.
 */
#include "game/presentation/InputManager.h"

#include "engine/ui/controls/PointerEvents.h"
#include "game/log/CvLog.h"

namespace Corvane::World {

void InputManager::SetInputEnabled(bool inputEnabled) {
  PointerEvents::SetIsEnabled(inputEnabled);
  _inputEnabled = inputEnabled;
}

void InputManager::Disabled() { CvLog::Report.LeaveBreadcrumb("OnDisable called on InputManager"); }

void InputManager::Destroyed() { CvLog::Report.LeaveBreadcrumb("OnDestroy called on InputManager"); }

REGISTER(InputManager)

}  // namespace Corvane::World
