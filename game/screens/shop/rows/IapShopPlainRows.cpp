/*
 * Fills the cells that hold no offer, mostly by colouring a background and switching parts on or
 * off. The row without offers also leaves its message to NoOffersViewController, which picks one
 * view from the state of prices, network and subscription. That choice is made at each SetData or
 * UpdateView, so a later change of state needs another call to show.
 */
#include "game/screens/shop/rows/IapShopPlainRows.h"

#include "engine/ui/Image.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/managers/purchases/GameSubscriptionManager.h"
#include "game/presentation/widgets/Graphics.h"

namespace Corvane::World {

void IapShopScrollerGiftCodesAndRestoreRow::SetData(Shared<IapShopScrollerRowData> data) {
  const auto row = data.As<IapShopScrollerGiftCodesAndRestoreRowData>();
  // This row data answers with its top colour here, so SetTopEdgeColor is what decides it.
  _backgroundImage->SetColor(row->GetBottomEdgeColor());
  _giftCodeButton->SetActive(row->ShouldShowGiftCodesButton);
  _restorePurchasesButton->SetActive(row->ShouldShowRestorePurchasesButton);
}

void IapShopScrollerRestorePurchasesRow::SetData(Shared<IapShopScrollerRowData> data) {
  _backgroundImage->SetColor(data->GetTopEdgeColor());
}

void NoOffersViewController::UpdateView() {
  // Clears _currentlyActiveView as well as hiding the views. Without that, SetActiveView would
  // return early for an unchanged choice and leave it hidden.
  DisableAllViews();
  SetActiveView(ChooseView());
}

void NoOffersViewController::DisableAllViews() {
  for (const auto& view : {_offlineView, _loadingView, _noOffersView, _subscriptionActiveView}) view->SetActive(false);
  _currentlyActiveView = nullptr;
}

void NoOffersViewController::SetActiveView(Ref<SceneObject> view) {
  if (view == _currentlyActiveView) return;

  if (_currentlyActiveView) _currentlyActiveView->SetActive(false);
  view->SetActive(true);
  _currentlyActiveView = view;
}

Ref<SceneObject> NoOffersViewController::ChooseView() const {
  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  // Missing prices come before the subscription: while they are awaited, a subscriber too sees the
  // loading or the offline view. Once they are there the network no longer matters, and the
  // subscription decides.
  if (managers->GetGamePurchaseManager()->IsWaitingForPrices())
    return managers->IsNetworkAvailable() ? _loadingView : _offlineView;
  return managers->GetGameSubscriptionManager()->IsSubscriptionActive() ? _subscriptionActiveView : _noOffersView;
}

void IapShopScrollerNoOffersRow::SetData(Shared<IapShopScrollerRowData> data) {
  _noOffersViewController->UpdateView();

  const bool isSubscribed = ManagerSystem::Instance()->GetGameSubscriptionManager()->IsSubscriptionActive();
  // One of the two backgrounds is on at a time, by the subscription alone. A subscriber who still
  // waits for prices thus has the gradient behind the loading view.
  _backgroundImage->GetOwner()->SetActive(!isSubscribed);
  _backgroundImage->SetColor(data->GetTopEdgeColor());
  _gradientBackgroundForSubscription->GetOwner()->SetActive(isSubscribed);
  ShowEdgeColors(_gradientBackgroundForSubscription, *data);
}

REGISTER(IapShopTopScrollerDividerRow)
REGISTER(IapShopScrollerGiftCodesAndRestoreRow)
REGISTER(IapShopScrollerRestorePurchasesRow)
REGISTER(NoOffersViewController)
REGISTER(IapShopScrollerNoOffersRow)

}  // namespace Corvane::World
