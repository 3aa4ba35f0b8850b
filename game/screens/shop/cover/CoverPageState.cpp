/*
 * Shows the subscription or the offer that the rotation features, and looks again each time it
 * comes to the front or its purchase listener asks for a refresh. RefreshOrExitCoverPage decides
 * between staying and leaving, RefreshStateView switches the parts, and one view is then filled.
 * _currentIapOfferData ties this together: it is the offer that the buy button buys, and while it
 * is owned the page stays instead of leaving by itself.
 */
#include "game/screens/shop/cover/CoverPageState.h"

#include "engine/core/WhileAlive.h"
#include "game/analytics/events/ShopEvents.h"
#include "game/data/shop/IapOfferData.h"
#include "game/data/shop/IapShopSpecialSaleListingCategory.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/PlayTime.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/managers/purchases/GameSubscriptionManager.h"
#include "game/managers/purchases/IapPacks.h"
#include "game/managers/purchases/IapRotationManager.h"
#include "game/managers/purchases/SpecialSaleEventManager.h"
#include "game/screens/shop/OfferActions.h"
#include "game/screens/shop/cover/CoverPageViews.h"
#include "game/screens/shop/subscription/SubscriptionView.h"
#include "game/screens/shop/tiles/IapPackUiResources.h"
#include "game/screens/shop/tiles/IapPackView.h"
#include "game/states/LayerState.h"

namespace Corvane::World {

void CoverPageState::OnEnter(Shared<StateData> stateData) {
  BaseState::OnEnter(stateData);
  // The page must be entered with a CoverPageStateData. Nothing is drawn yet; that waits for
  // OnWillBringToFront.
  _showSubscription = stateData.As<CoverPageStateData>()->ShowSubscription;
  CoverPageScreenEnter::Create(GetTimeSinceFirstStartAppMs(), GetIsOfflineText()).Post();
}

void CoverPageState::OnExit() {
  BaseState::OnExit();
  CoverPageScreenExit::Create(GetTimeSinceFirstStartAppMs(), GetIsOfflineText()).Post();
}

const char* CoverPageState::GetIsOfflineText() {
  return ManagerSystem::Instance()->IsNetworkAvailable() ? "False" : "True";
}

void CoverPageState::OnWillBringToFront() {
  // The listener can call this long after it was started, so the call is tied to the life of the
  // page.
  const auto refresh = WhileAlive(this, &CoverPageState::RefreshOrExitCoverPage);
  const auto listing = IapStoreListingType::CoverPage;
  _purchases.Start(this, {.Refresh = refresh,
                          .Confirm = [=, this](auto& offer) { OfferActions::Confirm(this, offer, listing, refresh); },
                          .ConfirmSubscription = [=, this] { OfferActions::ConfirmSubscription(this, listing); }});
  // This has to come before the refresh: an owned offer still held here would keep the page open
  // when the rotation has nothing left.
  _currentIapOfferData = nullptr;  // if it was bought, the thanks have been said
  RefreshOrExitCoverPage();
}

void CoverPageState::GoToWorldMap() {
  // The exchange sets the flag and returns its old value, so the first call queues the change, and
  // a second one, from a refresh after a button press for example, does nothing.
  if (!std::exchange(_isLeaving, true)) QueueStateChange(SceneSM::Base::WorldMapState);
}

// What it shows

void CoverPageState::RefreshOrExitCoverPage() {
  const auto managers = ManagerSystem::Instance();
  // Leaving is only queued, so the view is still refreshed below.
  if (_showSubscription && !managers->GetGameSubscriptionManager()->CanShowSubscription()) GoToWorldMap();
  if (!_showSubscription && managers->GetIapRotationManager()->HasNothingLeftToFeature()) {
    // An offer that was bought a moment ago is still on show. The page then stays as it is, until
    // it comes to the front again or a button leads on.
    if (!IsCurrentIapOfferAlreadyBought()) GoToWorldMap();
    return;
  }

  Shared<IapOfferData> featured;
  Text categoryId;
  managers->GetIapRotationManager()->GetRotationFeaturedIap(featured, categoryId);
  SpecialSaleEventManager::Definition sale;
  // The category counts as a sale only while an event with that id is active. Otherwise the empty
  // id picks the plain page.
  RefreshStateView(managers->GetSpecialSaleEventManager()->TryGetActiveEventById(categoryId, sale) ? categoryId
                                                                                                   : Text());
}

void CoverPageState::RefreshStateView(const Text& saleId) {
  // The subscription goes before a sale, and so keeps the plain decoration.
  const bool showsSale = !saleId.IsNullOrEmpty() && !_showSubscription;
  // Both boxes go off first. Only the plain page needs one, and gets it through ShowBoxFor.
  _bigBoxView->GetOwner()->SetActive(false);
  _smallBoxView->GetOwner()->SetActive(false);
  _subscriptionView->GetOwner()->SetActive(_showSubscription);
  _termsOfSubscriptionButton->SetActive(_showSubscription);
  _specialSaleEventCoverPageView->GetOwner()->SetActive(showsSale);
  _specialSaleEventBackground->SetActive(showsSale);
  for (const Ref<SceneObject>& decoration : {_iapGlowVfx, _carThingy, _mainBackground, _theCloud})
    decoration->SetActive(!showsSale);

  if (_showSubscription) return _subscriptionView->Refresh();
  showsSale ? RefreshSpecialSaleEventView(saleId) : RefreshIapPackView();
}

// Without a featured offer the dummy fills the box. It doesn't become the current offer, and its
// view gets the dummy's click action but not the one for buying.
void CoverPageState::RefreshIapPackView() {
  const auto managers = ManagerSystem::Instance();
  Shared<IapOfferData> offer;
  Text categoryId;
  if (managers->GetIapRotationManager()->GetRotationFeaturedIap(offer, categoryId)) {
    SetCurrentOffer(offer);
    return ShowBoxFor(offer)->Initialize(_iapPackUiResources, offer, _iapDetailedViewAction, _iapPurchaseAction,
                                         GetAssetLoader(), /*isContextualShop=*/false);
  }

  const Shared<IapOfferData> dummy = managers->GetGamePurchaseManager()->GetDummyIapOfferData();
  const Text itemId = dummy->_worldIapPack->SuffixId;
  // The dummy is remembered by its suffix id and has its own event, while featured offers go by
  // their full id in SetCurrentOffer.
  if (MarkAsSeen(itemId)) {
    IapItemItemShow::Create(GetTimeSinceFirstStartAppMs(), GetLayerState()->GetCurrentStateName(), itemId,
                            MakeShared<IapItem::IapDescriptionData>())
        .Post();
  }
  ShowBoxFor(dummy)->InitializeStaticView(_iapPackUiResources, dummy, _dummyIapClickedAction, GetAssetLoader());
}

void CoverPageState::RefreshSpecialSaleEventView(const Text& saleId) {
  const auto managers = ManagerSystem::Instance();
  Shared<IapOfferData> offer;
  Text categoryId;
  // The rotation is asked anew, and its offer must belong to this very sale. If it doesn't, the
  // page leaves, unless the offer on show has just been bought.
  if (!managers->GetIapRotationManager()->GetRotationFeaturedIap(offer, categoryId) || categoryId != saleId) {
    if (!IsCurrentIapOfferAlreadyBought()) GoToWorldMap();
    return;
  }

  SetCurrentOffer(offer);
  SpecialSaleEventManager::Definition sale;
  // RefreshOrExitCoverPage found this event active just before, so the call only fetches the
  // definition.
  managers->GetSpecialSaleEventManager()->TryGetActiveEventById(saleId, sale);
  _specialSaleEventCoverPageView->Initialize(_iapPackUiResources, offer, _iapDetailedViewAction, _iapPurchaseAction,
                                             sale, GetAssetLoader());
}

Ref<IapPackView> CoverPageState::ShowBoxFor(const Shared<IapOfferData>& offer) {
  return ShowCoverPageBox(offer, _bigBoxView, _smallBoxView);
}

void CoverPageState::SetCurrentOffer(const Shared<IapOfferData>& offer) {
  _currentIapOfferData = offer;
  // Refreshes repeat while the page is up, so an offer is reported as shown only the first time.
  if (MarkAsSeen(offer->_worldIapPack->Id)) OfferActions::PostShow(this, offer, IapStoreListingType::CoverPage);
}

bool CoverPageState::MarkAsSeen(const Text& itemId) {
  if (_seenIaps.Contains(itemId)) return false;
  _seenIaps.Add(itemId);
  return true;
}

// False while there is no current offer, so a page that has just come to the front is free to
// leave.
bool CoverPageState::IsCurrentIapOfferAlreadyBought() const {
  return _currentIapOfferData && IapPacks::IsAllOfItOwned(_currentIapOfferData->_worldIapPack);
}

// Buttons

void CoverPageState::OnIapPackViewClicked(ActionData data) {
  const auto offer = data.As<Shared<IapOfferData>>();
  OfferActions::PostEnterOffer(this, offer, IapStoreListingType::CoverPage);
  QueueDetailedViewStateChange(offer, IapStoreListingType::MiniStoreCharacterCreator, nullptr);
}

void CoverPageState::OnIapPackBuyButtonPressed() {
  // Once the offer is owned, the same button leads on to the world map instead of buying it again.
  if (IsCurrentIapOfferAlreadyBought()) return GoToWorldMap();

  OfferActions::PostClick(this, _currentIapOfferData, IapStoreListingType::CoverPage);
  // The press brings no offer along; what is bought is the current one. SetCurrentOffer therefore
  // has to run before a view is given the purchase action, as both refreshes do.
  OfferActions::Buy(this, _currentIapOfferData->_worldIapPack);
}

void CoverPageState::OnSubscribeButtonPressed() { OfferActions::Subscribe(this); }

// Reported like the opening of a real offer, but a pop-up takes the place of the details.
void CoverPageState::OnDummyIapPressed(ActionData data) {
  OfferActions::PostEnterOffer(this, data.As<Shared<IapOfferData>>(), IapStoreListingType::CoverPage);
  OpenOfferUnavailablePopup();
}

REGISTER(CoverPageState, &CoverPageState::ExitButtonPressed, &CoverPageState::OnIapPackViewClicked,
         &CoverPageState::OnIapPackBuyButtonPressed, &CoverPageState::OnSubscribeButtonPressed,
         &CoverPageState::OnDummyIapPressed)

}  // namespace Corvane::World
