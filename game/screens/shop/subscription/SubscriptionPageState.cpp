#include "game/screens/shop/subscription/SubscriptionPageState.h"

#include "engine/core/WhileAlive.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/managers/purchases/GameSubscriptionManager.h"
#include "game/screens/shop/OfferActions.h"
#include "game/screens/shop/subscription/SubscriptionView.h"
#include "game/shell/startup/ManagerSystem.h"

namespace Corvane::World {

void SubscriptionPageState::OnEnter(Shared<StateData> stateData) {
  BaseState::OnEnter(stateData);
  _pageData = stateData.As<SubscriptionPageStateData>();
  if (!_pageData) throw InvalidCastError("SubscriptionPageState should be opened with correct state data!");

  _subscriptionView->Initialize();
  ManagerSystem::Instance()->GetGameSubscriptionManager()->SubscribeToPopupAction(
      WhileAlive(this, &SubscriptionPageState::SubscriptionActivationConfirmed));
}

void SubscriptionPageState::OnExit() {
  BaseState::OnExit();
  ManagerSystem::Instance()->GetGameSubscriptionManager()->UnsubscribeFromPopupAction();
}

void SubscriptionPageState::OnWillBringToFront() {
  if (_subscriptionPurchaseConfirmed) return CloseDialog3();

  // A pack that arrives now waits for a screen that can confirm it.
  ManagerSystem::Instance()->GetGamePurchaseManager()->SubscribeToUiActions(
      WhileAlive(this, &SubscriptionPageState::RefreshSubscriptionView), nullptr,
      [](Ref<WorldIapPack>) { return false; });
}

void SubscriptionPageState::OnTransitionOutStarted() {
  ManagerSystem::Instance()->GetGamePurchaseManager()->UnsubscribeFromUiActions(/*exitParentalMode=*/true);
}

void SubscriptionPageState::OnSubscribeButtonPressed() { SubscriptionView::Subscribe(this); }

void SubscriptionPageState::RefreshSubscriptionView() { _subscriptionView->Refresh(); }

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
