/*
 * Fills the dialog in one of two ways: without an offer it says that purchases were restored; with
 * one it shows the bought pack, then either the related offers or a close button. For a bought
 * pack it also leaves notes in the user data, about a new location and the rating pop-up. OnEnter
 * makes the choice and keeps the data, since a click on a related offer needs its actions later.
 * Without data the parts stay hidden.
 */
#include "game/screens/shop/confirmation/IapPurchaseConfirmState.h"

#include <algorithm>

#include "engine/scene/Template.h"
#include "engine/ui/RectTransform.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/data/shop/IapOfferData.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/managers/purchases/IapPacks.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/presentation/StateTransitionComponent.h"
#include "game/screens/gameplay/GameplayState.h"
#include "game/screens/shop/IapShopUiResources.h"
#include "game/screens/shop/OfferActions.h"
#include "game/screens/shop/tiles/IapPackUiResources.h"
#include "game/screens/shop/tiles/IapPackView.h"
#include "game/states/StateMachineManager.h"

namespace Corvane::World {

void IapPurchaseConfirmState::OnEnter(Shared<StateData> stateData) {
  BaseState::OnEnter(stateData);
  SetOpaque(false);
  // Each path below switches on only its own parts, so all of them start hidden.
  for (const Ref<SceneObject>& part :
       {_repeatedPurchaseContainer, _purchaseConfirmationGroup, _restorePurchasesContainer, _transparentBackground,
        _fullBackground, _fullAreaCloseButton}) {
    part->SetActive(false);
  }
  _confirmData = stateData.As<IapPurchaseConfirmStateData>();
  if (!_confirmData) return;

  // Restored purchases change the offers too, so this runs before the two cases part.
  if (_confirmData->RefreshOffersAction) _confirmData->RefreshOffersAction();
  const Shared<IapOfferData> offer = _confirmData->IapOfferData;
  if (!offer) return ShowRestored();

  TrySetNewlyBoughtScene(offer);
  Current::UserData()->RateUsPopUpData->ShouldShowAfterPurchase = true;
  ShowBought(offer);

  const auto purchases = ManagerSystem::Instance()->GetGamePurchaseManager();
  const List<Shared<IapOfferData>> related = purchases->GetIapOfferDataForRelatedIaps(offer->_worldIapPack->SuffixId);
  // The list may be null as well as empty. The close button comes on only when there are no
  // related offers to press.
  if (related.IsNullOrEmpty()) return _fullAreaCloseButton->SetActive(true);
  ShowRelated(related);
}

void IapPurchaseConfirmState::ShowRestored() {
  _restorePurchasesContainer->SetActive(true);
  _transparentBackground->SetActive(true);
  OverrideTransitions(_restorePurchasesTransitionIn, _restorePurchasesTransitionOut);
}

void IapPurchaseConfirmState::ShowBought(const Shared<IapOfferData>& offer) {
  _purchaseConfirmationGroup->SetActive(true);
  _fullBackground->SetActive(true);
  _bigBoxView->GetOwner()->SetActive(offer->IsBundle());
  _smallBoxView->GetOwner()->SetActive(!offer->IsBundle());

  // One box is filled and the other stays off. It gets an empty action, while the related boxes
  // get one for the details and one for buying.
  const Ref<IapPackView> box = offer->IsBundle() ? _bigBoxView : _smallBoxView;
  box->InitializeStaticView(_iapShopUiResources->GetIapPackUiResources(), offer, {}, GetAssetLoader());
}

void IapPurchaseConfirmState::ShowRelated(const List<Shared<IapOfferData>>& offers) {
  constexpr float Gap = 30;
  OverrideTransitions(_repeatedPurchaseTransitionIn, _repeatedPurchaseTransitionOut);

  const Vector2 room = _offersContainer->GetSize();
  // Boxes shrink but never grow: a room 555 high gives 555 / 740 = 0.75, and one 900 high is
  // capped at 1.
  const float boxScale = std::min(room.y / static_cast<float>(_iapBoxDefaultHeight), 1.0f);
  float totalWidth = 0;
  for (const Shared<IapOfferData> offer : offers) {
    const Ref<IapPackView> box = Instantiate(_iapShopUiResources->GetCorrectBoxViewSizePrefabForOfferData(offer),
                                             Ref<Transform>(_offersContainer));
    box->GetTransform()->SetLocalScale(Vector3(boxScale));
    box->Initialize(_iapShopUiResources->GetIapPackUiResources(), offer, _iapDetailedViewAction, _iapBuyPressedAction,
                    GetAssetLoader(), /*isContextualShop=*/false);
    // The gap counts after the last box too. Three boxes of 400 make 1290, so in a room 1000 wide
    // the row is scaled by about 0.78.
    totalWidth += box->RequireComponent<RectTransform>()->GetSize().x + Gap;
  }
  // A layout from right to left has turned it.
  if (totalWidth > room.x) _offersContainer->SetLocalScale(_offersContainer->GetLocalScale() * (room.x / totalWidth));
}

// Called for restored purchases and for related offers. A purchase without related offers sets no
// override.
void IapPurchaseConfirmState::OverrideTransitions(Ref<TimelineDirector> in, Ref<TimelineDirector> out) {
  GetStateTransitionComponent()->SetNextTransitionInOverride(in);
  GetStateTransitionComponent()->SetNextTransitionOutOverride(out);
}

// The location that was bought

void IapPurchaseConfirmState::TrySetNewlyBoughtScene(const Shared<IapOfferData>& offer) {
  Text sceneId;
  // Written only when a location is found, so a pack without one leaves the earlier value in
  // place.
  if (TryGetSceneIdFromIapPack(offer->_worldIapPack, GetCurrentLoadedSceneId(), sceneId))
    Current::UserData()->NewlyBoughtScene = sceneId;
}

// Empty outside gameplay or while there is no session, and then no location is ruled out.
Text IapPurchaseConfirmState::GetCurrentLoadedSceneId() {
  const auto gameplay = GetBaseScreen().As<GameplayState>();
  return gameplay && gameplay->GetGameplaySession() ? gameplay->GetGameplaySession()->GetMapID() : Text();
}

// The result is overwritten in either case, and is empty when this returns false.
bool IapPurchaseConfirmState::TryGetSceneIdFromIapPack(Ref<WorldIapPack> pack, const Text& notAllowedSceneId,
                                                       Text& sceneId) {
  List<Ref<WorldIapPack>> searched;
  sceneId = FindSceneId(pack, notAllowedSceneId, searched);
  return !sceneId.IsNullOrEmpty();
}

// Looks at the pack's own rewards first, then goes into its inner packs in order, and stops at the
// first hit. The calls share one list of searched packs, so packs that contain each other can't
// loop, and none is gone through twice. If a bundle has no map of its own and its inner packs
// unlock "harbor" and "forest", a player who is in "harbor" gets "forest".
Text IapPurchaseConfirmState::FindSceneId(Ref<WorldIapPack> pack, const Text& notAllowedSceneId,
                                          List<Ref<WorldIapPack>>& searched) {
  if (!pack || searched.Contains(pack)) return {};
  searched.Add(pack);

  for (const Ref<CatalogEntry> reward : IapPacks::GetRewards(pack)) {
    if (IapPacks::IsMap(reward) && reward->GetId() != notAllowedSceneId) return reward->GetId();
  }
  for (const Ref<WorldIapPack> inner : PresentItems(pack->_iapOfferLocalData->_bundlePacks)) {
    const Text sceneId = FindSceneId(inner, notAllowedSceneId, searched);
    if (!sceneId.IsNullOrEmpty()) return sceneId;
  }
  return {};
}

// The related offers

void IapPurchaseConfirmState::OnIapPackBuyButtonPressed(ActionData data) {
  const Shared<IapOfferData> offer = OfferActions::GetOfferToBuy(data);
  OfferActions::PostClick(this, offer, "IapPurchaseConfirmedRepeatedPurchase");
  OfferActions::Buy(this, offer->_worldIapPack);
}

void IapPurchaseConfirmState::OnIapPackViewClicked(ActionData data) {
  const auto offer = data.As<Shared<IapOfferData>>();
  OfferActions::PostEnterOffer(this, offer, "PurchaseConfirmed");
  // The details are asked for before the dialog closes, and take the refresh action along. Without
  // an action to open them, the click only closes the dialog.
  if (_confirmData && _confirmData->OpenDetailedViewAction) {
    _confirmData->OpenDetailedViewAction(offer, IapStoreListingType::PurchaseConfirmationPopup,
                                         _confirmData->RefreshOffersAction);
  }
  CloseDialog4();
}

REGISTER(IapPurchaseConfirmState, &IapPurchaseConfirmState::OnIapPackBuyButtonPressed,
         &IapPurchaseConfirmState::OnIapPackViewClicked)

}  // namespace Corvane::World
