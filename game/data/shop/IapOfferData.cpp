/*
 * Tells whether an offer is running, by the UTC clock.
 */
#include "game/data/shop/IapOfferData.h"

#include "engine/core/Clock.h"

namespace Corvane::World {

bool IapOfferData::IsTimerStillValid(TimeSpan& remainingTime) const {
  const DateTime now = Clock::GetUtcNow();
  remainingTime = _offerStartDate.AddDays(_offerDurationInDays) - now;
  // A start at 1 May 00:00 for 3 days leaves 1 day at 3 May 00:00. At the very moment of the start
  // it is still false.
  return now > _offerStartDate && remainingTime > TimeSpan::Zero();
}

}  // namespace Corvane::World
