#pragma once

#include <set>

#include "engine/core/Enum.h"
#include "engine/core/Shared.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {
class IAppSession;
}

namespace Corvane::World {

/// Remembers which of the world map's tooltips the player has dismissed in this session.
class TooltipManager : public SharedObject {
 public:
  MEMBER_ENUM(Type, None, DailyGift, IapPack, Subscription, SpecialSaleEvent);

  explicit TooltipManager(const Shared<IAppSession>& appSession);

  bool CanShowTooltip(Type tooltipType) const { return !_tooltipTypesToNotShowInThisSession.contains(tooltipType); }
  void DisableTooltipTypeForCurrentSession(Type tooltipType);

 private:
  std::set<Type> _tooltipTypesToNotShowInThisSession;
};

}  // namespace Corvane::World
