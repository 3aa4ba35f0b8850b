/*
 * Tests the current month against a season, both end months included.
 */
#include "game/data/config/WorldMapSeasonConfig.h"

#include "engine/core/Clock.h"
#include "engine/core/DateTime.h"
#include "engine/graphics/Sprite.h"

namespace Corvane::World {

bool WorldMapSeasonConfig::IsNow() const {
  const int month = Clock::GetUtcNow().ToLocalTime().GetMonth();
  const bool hasBegun = month >= _firstMonth, isLeft = month <= _lastMonth;
  // From 12 to 2, January passes by 1 <= 2; June fails both tests.
  return _firstMonth <= _lastMonth ? hasBegun && isLeft : hasBegun || isLeft;
}

REGISTER(WorldMapSeasonConfig)

}  // namespace Corvane::World
