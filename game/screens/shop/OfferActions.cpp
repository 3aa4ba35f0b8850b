/*
 * Takes an offer through its sale: posts the item events, leads through the parental gate to the
 * store, and opens the dialog that confirms a purchase. Subscribe makes its own checks and then
 * joins Buy, which holds the only call that starts a purchase here. Buy works from a pack and
 * looks up its offer afresh, so it doesn't rely on the offer that a screen may have been showing
 * for a while. Nothing is kept between calls.
 */
#include "game/screens/shop/OfferActions.h"

#include "game/analytics/events/ShopEvents.h"
#include "game/data/shop/IapOfferData.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/PlayTime.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/managers/purchases/GameSubscriptionManager.h"
#include "game/managers/purchases/IapPacks.h"
#include "game/managers/purchases/IapUtils.h"
#include "game/presentation/BaseState.h"
#include "game/screens/shop/IapPurchaseConfirmStateData.h"
#include "game/states/LayerState.h"
#include "game/states/StateAction.h"

namespace Corvane::World::OfferActions {
namespace {

// Puts the extra values between the pack's id and the description, so the Create of an event must
// take them there. The offer and its pack must be set; of the callers, only PostComplete checks
// for a missing offer.
template <class ItemEvent, class... More>
void PostItemEvent(Ref<BaseState> screen, const Shared<IapOfferData>& offer, const Listing& listing, More... more) {
  ItemEvent::Create(GetTimeSinceFirstStartAppMs(), screen->GetLayerState()->GetCurrentStateName(),
                    offer->_worldIapPack->Id, more..., IapAnalyticsUtils::GetIapDescriptionData(offer, listing.Name))
      .Post();
}

}  // namespace

// Only the name is kept, so a listing type and a plain text reach the events in the same form.
Listing::Listing(IapStoreListingType type) : Name(ToString(type)) {}

void PostShow(Ref<BaseState> screen, const Shared<IapOfferData>& offer, const Listing& listing) {
  PostItemEvent<IapItemItemShow>(screen, offer, listing);
}

void PostClick(Ref<BaseState> screen, const Shared<IapOfferData>& offer, const Listing& listing) {
  PostItemEvent<IapItemItemClick>(screen, offer, listing);
}

void PostEnterOffer(Ref<BaseState> screen, const Shared<IapOfferData>& offer, const Listing& listing) {
  PostItemEvent<IapItemItemEnterOffer>(screen, offer, listing, offer->_openedFromDetailedViewOfPack);
}

void PostComplete(Ref<BaseState> screen, const Shared<IapOfferData>& offer, const Listing& listing) {
  if (offer) PostItemEvent<IapItemItemComplete>(screen, offer, listing);
}

void Confirm(Ref<BaseState> screen, const Shared<IapOfferData>& offer, const Listing& listing,
             std::function<void()> refresh) {
  // Comes before the state change, because the event reads the name of the state that the layer
  // shows at that moment.
  PostComplete(screen, offer, listing);
  screen->QueueStateChange(SceneSM::Dialog4::IapPurchaseConfirmState,
                           MakeShared<IapPurchaseConfirmStateData>(offer, screen, std::move(refresh)));
}

void ConfirmSubscription(Ref<BaseState> screen, const Listing& listing) {
  // The offer is looked up only now and may be missing. Then no event is posted, but the dialog
  // opens all the same.
  PostComplete(screen, FindSubscriptionOffer(), listing);
  screen->QueueStateChange(SceneSM::Dialog4::SubscriptionActivatedState);
}

void Buy(Ref<BaseState> screen, Ref<WorldIapPack> pack) {
  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  if (!managers->IsNetworkAvailable()) return screen->OpenNoInternetState();
  // A payment still waiting for confirmation stops here, before the gate, so the same pack isn't
  // bought a second time meanwhile.
  if (managers->GetGamePurchaseManager()->IsIapPurchasePendingConfirmation(pack))
    return screen->OpenPaymentPendingPopup();

  // A new configuration is applied as the gate opens, and must not come between its price and the store's.
  const Shared<IapOfferData> offer = FindCurrentOffer(pack);
  if (!offer) return screen->OpenOfferUnavailablePopup();
  // Runs only when the gate calls it, so it gets the manager anew and repeats the checks that may
  // have changed since.
  const auto startBuying = [screen](Ref<WorldIapPack> allowed, Text screenId) {
    // While the gate was open, the pack may have come by another way, or have left the shop.
    const auto purchases = ManagerSystem::Instance()->GetGamePurchaseManager();
    // Tested before the price: an owned pack ends quietly here, even if it no longer has a price.
    if (IapPacks::IsOwned(allowed)) return;
    if (purchases->FindPrice(allowed)) return purchases->StartBuying(allowed, screenId);
    // The screen may be gone by now, and then there is nothing to open the dialog on.
    if (screen) screen->OpenOfferUnavailablePopup();
  };
  screen->QueueParentalGateStateChange(startBuying, offer);
}

Shared<IapOfferData> FindCurrentOffer(Ref<WorldIapPack> pack) {
  Shared<IapOfferData> offer;
  // Looks up what GetRegular returns, not the pack itself. Callers must expect null.
  ManagerSystem::Instance()->GetGamePurchaseManager()->TryGetIapOfferData(IapPacks::GetRegular(pack), offer);
  return offer;
}

void Subscribe(Ref<BaseState> screen) {
  Text price;
  Text discountedPrice;
  // Either check failing opens the unavailable dialog. This comes before Buy looks at the network,
  // so its dialog for a missing connection appears only once both have passed.
  const bool isOnOffer = GameSubscriptionManager::TryGetSubscriptionPrices(price, discountedPrice) &&
                         ManagerSystem::Instance()->GetGameSubscriptionManager()->CanShowSubscription();
  if (!isOnOffer) return screen->OpenOfferUnavailablePopup();
  Buy(screen, GameSubscriptionManager::GetSubscriptionPack());
}

Shared<IapOfferData> FindSubscriptionOffer() {
  return FindCurrentOffer(GameSubscriptionManager::GetSubscriptionPack());
}

Shared<IapOfferData> GetOfferToBuy(const ActionData& data) {
  // The type is tested before the cast, and a null offer of the right type throws as well, so
  // callers get an offer that is set.
  const auto offer = data.Is<Shared<IapOfferData>>() ? data.As<Shared<IapOfferData>>() : nullptr;
  return offer ? offer : throw ArgumentError("No IapOfferData set");
}

}  // namespace Corvane::World::OfferActions
