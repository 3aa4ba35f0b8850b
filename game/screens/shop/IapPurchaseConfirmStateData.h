#pragma once

#include <functional>

#include "game/presentation/BaseState.h"

namespace Corvane::World {

/// What was bought, and how the dialog that says so leads on to other offers.
struct IapPurchaseConfirmStateData : StateData {
  using Refresh = std::function<void()>;

  /// A detailed view opens above the opener, unless that is gone.
  IapPurchaseConfirmStateData(Shared<World::IapOfferData> offer, Ref<BaseState> opener, Refresh refresh = nullptr)
      : IapOfferData(std::move(offer)),
        OpenDetailedViewAction([opener](auto... view) {
          if (opener) opener->QueueDetailedViewStateChange(view...);
        }),
        RefreshOffersAction(std::move(refresh)) {}

  Shared<World::IapOfferData> IapOfferData;  // none when purchases were restored
  std::function<void(Shared<World::IapOfferData>, IapStoreListingType, Refresh)> OpenDetailedViewAction;
  Refresh RefreshOffersAction;  // may be none
};

}  // namespace Corvane::World
