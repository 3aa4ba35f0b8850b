#include "game/data/config/FeatureFlags.h"

#include "engine/core/Frame.h"
#include "game/platform/plugins/Publishing.h"

namespace Corvane::World {

FeatureFlags::FeatureFlags() : _isParentalGateEnabled(!Publishing::IsChina()) {}

ON_RESET(Game, [] { FeatureFlags::SetInstance(nullptr); })

}  // namespace Corvane::World
