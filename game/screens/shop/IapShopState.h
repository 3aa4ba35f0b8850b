#pragma once

#include "engine/types/AuthoredEvent.h"
#include "game/managers/purchases/IapRotationManager.h"
#include "game/presentation/BaseState.h"
#include "game/screens/shop/IapShopStateData.h"
#include "game/screens/shop/PurchaseListener.h"
#include "game/states/StateAction.h"

namespace Corvane::World {

class IapShopPanel;
class IapShopUiResources;
struct IapListData;

/// The shop. It gathers what can be bought for its panel, and leads from a tile to the details or to the store.
class IapShopState : public BaseState {
 public:
  Ref<IapShopPanel> GetIapShopPanel() const { return _iapShopPanel; }

  /// Makes all offers anew; the lists stand at their beginnings afterwards.
  void ReloadIapOffersAndUi();

  // For buttons. Those of a tile hand over its offer.
  void OnIapPackViewClicked(const ActionData& data);
  void OnIapPackBuyButtonPressed(const ActionData& data);
  void OnSubscriptionBuyButtonPressed();
  void OnGiftCodeButtonPressed();
  void OnRestorePurchasesButtonPressed();
  void JumpToSubscriptionRow();
  void ExitShop();

 protected:
  void OnEnter(Shared<StateData> stateData) override;
  void OnExit() override;
  void OnWillBringToFront() override;
  void OnDidSendToBack() override { _onStateForegroundStatusChange.Raise(false); }
  void OnBackButtonPressed() override { ExitShop(); }

 private:
  static void SetRadioMuted(bool muted);

  void TryJumpToPassedCategoryOrSection();
  void TryJumpToShopSection(ShopSection shopSection);
  /// The category of the first list, the top row's first, that holds such an offer; or none.
  Ref<IapShopListingCategory> FindCategoryWith(const std::function<bool(const Shared<IapOfferData>&)>& isWanted) const;
  /// By the very object: a pack that stands in two rows is two offers.
  IapStoreListingType GetOfferListingType(const Shared<IapOfferData>& offer) const;
  void RecordIapOfferInteraction(const Shared<IapOfferData>& offer);
  void RecordClick(const Shared<IapOfferData>& offer);

  void IapPurchaseConfirmed(const Shared<IapOfferData>& offer);
  void QueueSubscriptionActivatedPopupState();
  /// For managers and dialogs, which may outlive this screen.
  std::function<void()> GetRefreshAction();

  Ref<IapShopUiResources> _uiResources;
  Ref<IapShopPanel> _iapShopPanel;
  AuthoredEvent<bool> _onStateForegroundStatusChange;

  List<ListingCategoryOffers> _mainOffersByListingCategory;
  List<ListingCategoryOffers> _featuredOffersByListingCategory;
  List<Shared<IapListData>> _iapInteractionList;
  PurchaseListener _purchases;
  int64_t _stateEnterTime = 0;  // milliseconds since the first start
  Connection _offerSeen;
  Connection _bottomReached;

  FIELDS(BaseState, _uiResources, _iapShopPanel, _onStateForegroundStatusChange)
};

}  // namespace Corvane::World
