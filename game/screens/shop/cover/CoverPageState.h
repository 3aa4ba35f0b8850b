#pragma once

#include "game/presentation/BaseState.h"
#include "game/screens/shop/CoverPageStateData.h"
#include "game/screens/shop/PurchaseListener.h"
#include "game/states/StateAction.h"

namespace Corvane::World {

class IapPackUiResources;
class IapPackView;
class SpecialSaleEventCoverPageView;
class SubscriptionView;

/// The first screen of one test group: the subscription, or the featured offer, plain or in its sale's colours. It
/// leads only to the world map.
class CoverPageState : public BaseState {
 protected:
  void OnEnter(Shared<StateData> stateData) override;
  void OnExit() override;
  void OnWillBringToFront() override;
  void OnBackButtonPressed() override { GoToWorldMap(); }

 private:
  static const char* GetIsOfflineText();

  void RefreshOrExitCoverPage();
  /// The id is absent unless the featured offer belongs to a sale.
  void RefreshStateView(const Text& saleId);
  void RefreshIapPackView();
  void RefreshSpecialSaleEventView(const Text& saleId);
  Ref<IapPackView> ShowBoxFor(const Shared<IapOfferData>& offer);
  void SetCurrentOffer(const Shared<IapOfferData>& offer);
  /// False when it has been shown before during this visit.
  bool MarkAsSeen(const Text& itemId);
  bool IsCurrentIapOfferAlreadyBought() const;
  /// However often it is asked, it goes once.
  void GoToWorldMap();

  void ExitButtonPressed() { GoToWorldMap(); }
  void OnIapPackViewClicked(ActionData data);
  void OnIapPackBuyButtonPressed();
  void OnSubscribeButtonPressed();
  void OnDummyIapPressed(ActionData data);

  Ref<IapPackUiResources> _iapPackUiResources;
  Ref<IapPackView> _bigBoxView;
  Ref<IapPackView> _smallBoxView;
  Ref<SubscriptionView> _subscriptionView;
  Ref<SceneObject> _termsOfSubscriptionButton;
  Ref<SpecialSaleEventCoverPageView> _specialSaleEventCoverPageView;
  Ref<SceneObject> _specialSaleEventBackground;
  // What a page without a sale is decorated with.
  Ref<SceneObject> _iapGlowVfx;
  Ref<SceneObject> _mainBackground;
  Ref<SceneObject> _carThingy;
  Ref<SceneObject> _theCloud;
  StateAction _iapDetailedViewAction;
  StateAction _iapPurchaseAction;
  StateAction _dummyIapClickedAction;

  bool _showSubscription = false;
  bool _isLeaving = false;
  PurchaseListener _purchases;
  Shared<IapOfferData> _currentIapOfferData;  // never the dummy
  List<Text> _seenIaps;

  FIELDS(BaseState, _iapPackUiResources, _bigBoxView, _smallBoxView, _subscriptionView, _termsOfSubscriptionButton,
         _specialSaleEventCoverPageView, _specialSaleEventBackground, _iapGlowVfx, _mainBackground, _carThingy,
         _theCloud, _iapDetailedViewAction, _iapPurchaseAction, _dummyIapClickedAction)
};

}  // namespace Corvane::World
