#pragma once

#include "game/presentation/BaseState.h"
#include "game/screens/shop/PurchaseListener.h"
#include "game/screens/shop/SubscriptionPageStateData.h"

namespace Corvane::World {

class SubscriptionView;

/// Offers the subscription outside the shop. It closes itself once the player has been thanked.
class SubscriptionPageState : public BaseState {
 protected:
  void OnEnter(Shared<StateData> stateData) override;
  void OnWillBringToFront() override;
  void OnBackButtonPressed() override { CloseDialog3(); }

 private:
  void ExitButtonPressed() { CloseDialog3(); }
  void OnSubscribeButtonPressed();
  void SubscriptionActivationConfirmed();

  Ref<SubscriptionView> _subscriptionView;

  Shared<SubscriptionPageStateData> _pageData;
  bool _subscriptionPurchaseConfirmed = false;
  PurchaseListener _purchases;

  FIELDS(BaseState, _subscriptionView)
};

/// Thanks the player for subscribing.
class SubscriptionActivatedState : public BaseState {
 protected:
  void OnEnter(Shared<StateData> stateData) override;
  void OnBackButtonPressed() override { CloseDialog4(); }

  FIELDS(BaseState)
};

}  // namespace Corvane::World
