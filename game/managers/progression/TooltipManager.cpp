/*
 * Collects dismissed tooltip types in a set that each new session empties; None is never put in,
 * so CanShowTooltip stays true for it.
 */
#include "game/managers/progression/TooltipManager.h"

#include "engine/core/WhileAlive.h"
#include "game/platform/timing/IAppSession.h"

namespace Corvane::World {

TooltipManager::TooltipManager(const Shared<IAppSession>& appSession) {
  appSession->RegisterAndTriggerOnNewSessionEvent(
      WhileAlive(this, [this](int) { _tooltipTypesToNotShowInThisSession.clear(); }));
}

void TooltipManager::DisableTooltipTypeForCurrentSession(Type tooltipType) {
  if (tooltipType != Type::None) _tooltipTypesToNotShowInThisSession.insert(tooltipType);
}

}  // namespace Corvane::World
