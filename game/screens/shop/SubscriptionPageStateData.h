#pragma once

#include <optional>

#include "game/data/remote/IapListing.h"
#include "game/states/StateData.h"

namespace Corvane::World {

/// Where the subscription's page was opened from.
struct SubscriptionPageStateData : StateData {
  explicit SubscriptionPageStateData(std::optional<World::IapStoreListingType> listingType = std::nullopt)
      : IapStoreListingType(listingType) {}

  const std::optional<World::IapStoreListingType> IapStoreListingType;  // absent from a location
};

}  // namespace Corvane::World
