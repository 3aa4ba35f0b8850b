#pragma once

#include <functional>

#include "engine/core/Text.h"
#include "game/states/StateData.h"

namespace Corvane::World {

struct IapOfferData;
enum class IapStoreListingType : int;

/// The offer that the detailed view shows, and where it was found.
struct IapPackDetailedStateData : StateData {
  IapPackDetailedStateData(Shared<World::IapOfferData> offer, World::IapStoreListingType listingType,
                           std::function<void()> refreshOffersAction, Text sourceLayerStateName)
      : IapOfferData(std::move(offer)),
        IapStoreListingType(listingType),
        RefreshOffersAction(std::move(refreshOffersAction)),
        SourceLayerStateName(std::move(sourceLayerStateName)) {}

  Shared<World::IapOfferData> IapOfferData;
  World::IapStoreListingType IapStoreListingType;
  std::function<void()> RefreshOffersAction;  // after a purchase; may be empty
  Text PurchasedIapPackSuffixId;
  Text SourceLayerStateName;
};

}  // namespace Corvane::World
