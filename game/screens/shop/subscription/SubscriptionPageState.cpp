/*
 * Runs the subscription's own page from entry to purchase and closing. OnEnter checks the data and
 * fills the view, and OnWillBringToFront starts listening for purchases. A confirmed one sets a
 * flag, and the next time the page comes to the front it closes itself.
 */
#include "game/screens/shop/subscription/SubscriptionPageState.h"

#include "game/screens/shop/OfferActions.h"
#include "game/screens/shop/subscription/SubscriptionView.h"

namespace Corvane::World {

void SubscriptionPageState::OnEnter(Shared<StateData> stateData) {
  BaseState::OnEnter(stateData);
  _pageData = stateData.As<SubscriptionPageStateData>();
  // Data of another type also casts to null, so it is refused here, before
  // SubscriptionActivationConfirmed would need it.
  if (!_pageData) throw InvalidCastError("SubscriptionPageState should be opened with correct state data!");

  _subscriptionView->Initialize();
}

void SubscriptionPageState::OnWillBringToFront() {
  // Returning first keeps the listener from being started again on a page that is about to close.
  if (_subscriptionPurchaseConfirmed) return CloseDialog3();

  // A pack that arrives now waits for a screen that can confirm it.
  _purchases.Start(this, {.Refresh = [this] { _subscriptionView->Refresh(); },
                          .ConfirmSubscription = [this] { SubscriptionActivationConfirmed(); }});
}

void SubscriptionPageState::OnSubscribeButtonPressed() { OfferActions::Subscribe(this); }

void SubscriptionPageState::SubscriptionActivationConfirmed() {
  const auto listing = _pageData->IapStoreListingType;
  OfferActions::ConfirmSubscription(this, listing ? OfferActions::Listing(*listing) : OfferActions::Listing(""));
  _subscriptionPurchaseConfirmed = true;
}

void SubscriptionActivatedState::OnEnter(Shared<StateData> stateData) {
  BaseState::OnEnter(stateData);
  SetOpaque(false);
}

REGISTER(SubscriptionPageState, &SubscriptionPageState::ExitButtonPressed,
         &SubscriptionPageState::OnSubscribeButtonPressed)
REGISTER(SubscriptionActivatedState)

}  // namespace Corvane::World
