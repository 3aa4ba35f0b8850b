// The builder's ways to the store, and what it does after a purchase.

#include "game/screens/builder/BuilderState.h"

#include "engine/core/WhileAlive.h"
#include "game/data/shop/IapOfferData.h"
#include "game/data/shop/IapShopCategory.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/managers/purchases/GameSubscriptionManager.h"
#include "game/presentation/dialogs/IapPackDetailedStateData.h"
#include "game/screens/builder/BuilderIapTab.h"
#include "game/screens/builder/BuilderListView.h"
#include "game/screens/builder/BuilderPanel.h"
#include "game/screens/builder/BuilderUiResources.h"
#include "game/screens/shop/IapPurchaseConfirmStateData.h"
#include "game/screens/shop/IapShopStateData.h"
#include "game/screens/shop/OfferActions.h"
#include "game/screens/shop/SubscriptionPageStateData.h"
#include "game/states/LayerState.h"

namespace Corvane::World {

// Buttons

void BuilderState::OnIapPackViewClicked(ActionData offer) {
  // The dialog gets a way to refresh this screen. WhileAlive makes that call do nothing once the
  // screen is gone, so the dialog may outlive it.
  _iapDetailedStateData = MakeShared<IapPackDetailedStateData>(
      offer.As<Shared<IapOfferData>>(), IapStoreListingType::MiniStoreBuilder,
      WhileAlive(this, &BuilderState::HandlePurchasableDataUpdated), GetLayerState()->GetCurrentStateName());
  QueueStateChange(SceneSM::Dialog3::IapPackDetailedState, _iapDetailedStateData);
}

void BuilderState::OnIapPackBuyButtonPressed(ActionData offer) {
  // The button's data is first resolved to the offer that is to be bought, which needn't be the
  // one shown.
  OfferActions::Buy(this, OfferActions::GetOfferToBuy(offer)->_worldIapPack);
}

/// The shop takes this screen's place, and leads back to a new one.
void BuilderState::OnExploreIapShopButtonPressed() {
  // The shop is given this screen's state data along with the state to return to, so that the new
  // builder can be opened with the same data.
  QueueStateChange(
      SceneSM::Dialog::IapShopState,
      MakeShared<IapShopStateData>(GetLayerState()->GetCurrentStateName(), _uiResources->GetIapShopCategory(),
                                   SceneSM::Dialog::BuilderState, GetStateData()));
}

void BuilderState::HandleSubscriptionDetailsButtonClicked() {
  QueueStateChange(SceneSM::Dialog3::SubscriptionPageState,
                   MakeShared<SubscriptionPageStateData>(IapStoreListingType::MiniStoreBuilder));
}

void BuilderState::HandleSubscriptionPurchaseButtonClicked() {
  OfferActions::Buy(this, GameSubscriptionManager::GetSubscriptionPack());
}

// After a purchase

void BuilderState::ListenToPurchases() {
  // Confirming refreshes too: the dialog holds its own callback to the update, apart from the
  // Refresh given below.
  const auto confirm = [this](const Shared<IapOfferData>& offer) {
    QueueStateChange(SceneSM::Dialog4::IapPurchaseConfirmState,
                     MakeShared<IapPurchaseConfirmStateData>(
                         offer, Ref<BaseState>(this), WhileAlive(this, &BuilderState::HandlePurchasableDataUpdated)));
  };
  // An offer and a subscription are confirmed by different dialogs, both on the same layer; only
  // the offer's is given data.
  _purchases.Start(this,
                   {.Refresh = [this] { HandlePurchasableDataUpdated(); },
                    .Confirm = confirm,
                    .ConfirmSubscription = [this] { QueueStateChange(SceneSM::Dialog4::SubscriptionActivatedState); }});
}

void BuilderState::HandlePurchasableDataUpdated() {
  // The tabs are filled before the event is raised, so that its listeners find the new data.
  RepopulateTabData();
  OnPurchasableDataUpdated.Raise();
}

void BuilderState::RepopulateIapTabData() {
  // The panel has this tab only after AddIapTab, so that must have been called before.
  const Shared<BuilderIapTab> tab = _panel->GetIapTab();
  const Shared<GamePurchaseManager> purchases = ManagerSystem::Instance()->GetGamePurchaseManager();
  tab->RepopulateData(purchases->GetStoreIapOfferData(IapStoreListingType::MiniStoreBuilder, true));
  // The tabs share one list. It is reloaded only while this tab is open; otherwise it shows the
  // rows of another, which haven't changed here.
  if (_panel->GetActiveTab() == tab) _panel->GetListView()->PerformDataReload(true);
}

}  // namespace Corvane::World
