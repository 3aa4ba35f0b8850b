/*
 * Runs the dialog for one offer, from opening to the report sent when it closes. Each time it is
 * about to come to the front, it either closes, because the pack was bought or a subscription is
 * active, or it listens for purchases and rebuilds the view. Rebuilding renews the shown offer
 * first, then finds the bundle and related offers for its pack and hands all of them to the
 * scroller. The scroller reports back which offers were seen and how far the info strip was
 * viewed. The state data carries the bought pack's id from the confirmation to the next return to
 * the front.
 */
#include "game/screens/shop/details/IapPackDetailedState.h"

#include "engine/core/WhileAlive.h"
#include "engine/graphics/Camera.h"
#include "game/analytics/events/ShopEvents.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/PlayTime.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/managers/purchases/GameSubscriptionManager.h"
#include "game/managers/purchases/IapPacks.h"
#include "game/screens/shop/OfferActions.h"
#include "game/screens/shop/details/IapPackDetailedRows.h"

namespace Corvane::World {

void IapPackDetailedState::OnEnter(Shared<StateData> stateData) {
  BaseState::OnEnter(stateData);
  _detailedData = stateData.As<IapPackDetailedStateData>();
  if (!_detailedData) throw InvalidCastError("IapPackDetailedState should be opened with correct state data!");

  SetOpaque(false);
  _iapFirstSeen = _scroller->OnIapFirstSeen.Add(this, &IapPackDetailedState::OnIapItemShow);
  _runningDurationOnEnter = GetTimeSinceFirstStartAppMs();
}

void IapPackDetailedState::OnExit() {
  BaseState::OnExit();
  // OnEnter throws when the state data has the wrong type, which leaves this null and nothing to
  // report.
  if (!_detailedData) return;

  // The time is a difference of two readings of one clock: entered at 5000 and left at 12500 gives
  // 7500 milliseconds.
  IapItemItemExitOffer::Create(GetTimeSinceFirstStartAppMs() - _runningDurationOnEnter,
                               _detailedData->SourceLayerStateName, GetShownPack()->Id, _infoViewPercentage,
                               ToString(_exitReason))
      .Post();
}

void IapPackDetailedState::OnWillBringToFront() {
  // Any purchase refreshes the opener's offers, but just that of the shown pack closes the dialog.
  // After another pack was bought the dialog goes on and rebuilds its view below.
  if (const Text bought = _detailedData->PurchasedIapPackSuffixId; !bought.IsNullOrEmpty()) {
    if (_detailedData->RefreshOffersAction) _detailedData->RefreshOffersAction();
    if (bought == GetShownPack()->SuffixId) return Close(ExitReason::IapPurchased);
  }

  if (IsLent()) return Close(ExitReason::IapPurchased);
  // The subscription is checked again at each refresh, since it can begin while the dialog is
  // open.
  _purchases.Start(this, {.Refresh = [this] { IsLent() ? Close(ExitReason::IapPurchased) : UpdateView(); },
                          .Confirm = [this](const auto& offer) { IapPurchaseConfirmed(offer); }});
  UpdateView();
}

void IapPackDetailedState::OnTransitionInCompleted() { _scroller->StartInfoRowAutoScroll(); }

void IapPackDetailedState::Close(ExitReason reason) {
  // Set before closing, because OnExit puts the reason into its report.
  _exitReason = reason;
  CloseDialog3();
}

// What it shows

Ref<WorldIapPack> IapPackDetailedState::GetShownPack() const { return _detailedData->IapOfferData->_worldIapPack; }

bool IapPackDetailedState::IsLent() {
  return ManagerSystem::Instance()->GetGameSubscriptionManager()->IsSubscriptionActive();
}

void IapPackDetailedState::UpdateView() {
  // Has to come first: the lookups below and the scroller all work from the offer that this may
  // replace.
  BringOfferUpToDate();
  const auto purchases = ManagerSystem::Instance()->GetGamePurchaseManager();
  _containingBundleIapOfferData = FindContainingBundle();
  _relatedIapsOfferData = PresentItems(purchases->GetIapOfferDataForRelatedIaps(GetShownPack()->SuffixId));
  if (_containingBundleIapOfferData) _containingBundleIapOfferData->_openedFromDetailedViewOfPack = GetShownPack()->Id;
  for (const Shared<IapOfferData> offer : _relatedIapsOfferData)
    offer->_openedFromDetailedViewOfPack = GetShownPack()->Id;

  // UpdateView runs many times for one scroller, but its subscriptions and resources are set up
  // once.
  if (!_scroller->IsInitialized()) {
    _scroller->Initialize(_uiResources, _uiCamera, GetAssetLoader(),
                          WhileAlive(this, [this](int percentage) { _infoViewPercentage = percentage; }));
  }
  _scroller->UpdateData(_detailedData->IapOfferData, _containingBundleIapOfferData, _relatedIapsOfferData);
}

/// Makes the shown offer anew, at its present price. The offer of a pack that was bought stays as it was.
void IapPackDetailedState::BringOfferUpToDate() {
  const Shared<IapOfferData> current =
      IapPacks::IsAllOfItOwned(GetShownPack()) ? nullptr : OfferActions::FindCurrentOffer(GetShownPack());
  if (!current) return;

  // The new offer takes over the place in the list from which the old one was opened, so that it
  // is not lost in the exchange.
  current->_iapListPositionData = _detailedData->IapOfferData->_iapListPositionData;
  _detailedData->IapOfferData = current;
}

Shared<IapOfferData> IapPackDetailedState::FindContainingBundle() const {
  const auto purchases = ManagerSystem::Instance()->GetGamePurchaseManager();
  Ref<WorldIapPack> bundle;
  Shared<IapOfferData> offer;
  // The second lookup needs the bundle found by the first. If either finds nothing, the offer can
  // stay null, which means no bundle is shown.
  if (purchases->TryGetCheapestBundleForIap(GetShownPack(), bundle)) purchases->TryGetIapOfferData(bundle, offer);
  return offer;
}

// Works by comparing with the offers of the last UpdateView. The bundle is tested first, so it
// keeps its own type even if it is also among the related offers; an offer found in neither place
// counts as the detailed view's own.
IapStoreListingType IapPackDetailedState::GetListingType(const Shared<IapOfferData>& offer) const {
  if (offer == _containingBundleIapOfferData) return IapStoreListingType::DetailedViewCheaperInBundle;
  return _relatedIapsOfferData.Contains(offer) ? IapStoreListingType::DetailedViewOftenBoughtTogether
                                               : IapStoreListingType::DetailedView;
}

void IapPackDetailedState::OnIapItemShow(Shared<IapOfferData> offer) {
  OfferActions::PostShow(this, offer, GetListingType(offer));
}

// Tiles and purchases

void IapPackDetailedState::OnIapPackViewClicked(ActionData data) {
  const auto offer = data.As<Shared<IapOfferData>>();
  // Set before the change of state is queued, so that the exit report names the other offer as the
  // reason.
  _exitReason = ExitReason::AnotherIapOpened;
  OfferActions::PostEnterOffer(this, offer, GetListingType(offer));
  QueueDetailedViewStateChange(offer, GetListingType(offer), _detailedData->RefreshOffersAction);
}

void IapPackDetailedState::OnIapPackBuyButtonPressed(ActionData data) {
  const auto offer = data.As<Shared<IapOfferData>>();
  // The shown pack keeps its button after it has come with its bundle.
  if (IapPacks::IsAllOfItOwned(offer->_worldIapPack)) return Close(ExitReason::IapPurchased);

  OfferActions::PostClick(this, offer, _detailedData->IapStoreListingType);
  OfferActions::Buy(this, offer->_worldIapPack);
}

void IapPackDetailedState::IapPurchaseConfirmed(const Shared<IapOfferData>& offer) {
  OfferActions::Confirm(this, offer, _detailedData->IapStoreListingType, _detailedData->RefreshOffersAction);
  // Read by OnWillBringToFront to decide between closing and refreshing. Restored purchases bring
  // no offer and leave the id as it was.
  if (offer) _detailedData->PurchasedIapPackSuffixId = offer->_worldIapPack->SuffixId;
}

REGISTER(IapPackDetailedState, &IapPackDetailedState::OnIapPackViewClicked,
         &IapPackDetailedState::OnIapPackBuyButtonPressed, &IapPackDetailedState::CloseDetailedViewButtonPressed)

}  // namespace Corvane::World
