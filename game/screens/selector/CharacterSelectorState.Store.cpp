// The offers above the selector's row, and what follows a purchase.

#include "game/screens/selector/CharacterSelectorState.h"

#include <algorithm>

#include "engine/assets/AssetReference.h"
#include "engine/core/WhileAlive.h"
#include "engine/scene/Template.h"
#include "engine/ui/RectTransform.h"
#include "game/data/remote/IapListing.h"
#include "game/data/saved/AbTestData.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/data/shop/IapOfferData.h"
#include "game/data/shop/IapShopCategory.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/managers/purchases/GameSubscriptionManager.h"
#include "game/presentation/widgets/ButtonUI.h"
#include "game/screens/selector/CharacterSelectorParts.h"
#include "game/screens/selector/CharacterSelectorStateData.h"
#include "game/screens/shop/IapShopStateData.h"
#include "game/screens/shop/OfferActions.h"
#include "game/screens/shop/SubscriptionPageStateData.h"
#include "game/screens/shop/tiles/IapPackUiResources.h"
#include "game/screens/shop/tiles/IapPackView.h"
#include "game/screens/shop/tiles/IapShopSubscriptionView.h"

namespace Corvane::World {
namespace {

// One listing value serves the offer query, the show, click and enter reports, the detailed view,
// the subscription page and the purchase confirmations, so they all name the same place.
constexpr IapStoreListingType selectorListing = IapStoreListingType::MiniStoreCharacterSelector;

}  // namespace

// What is shown

void CharacterSelectorState::FetchOffers() {
  // Replaces the whole list. Callers must not keep an index into it across a refresh.
  _characterSelectorOffers =
      ManagerSystem::Instance()->GetGamePurchaseManager()->GetStoreIapOfferData(selectorListing, true);
}

// Tears the old tiles down first and checks for a subscription second, so a player whose
// subscription has just become active is left with an empty holder. Otherwise it picks one of
// three layouts: a pack tile with the small subscription view, the big subscription view alone, or
// up to two pack tiles.
void CharacterSelectorState::RefreshIapOffers() {
  for (const Ref<SceneObject> tile : _instantiatedIapOfferObjects.Backwards()) Destroy(tile);
  _instantiatedIapOfferObjects.Clear();
  const Shared<GameSubscriptionManager> subscriptions = ManagerSystem::Instance()->GetGameSubscriptionManager();
  if (subscriptions->IsSubscriptionActive()) return;

  FetchOffers();
  _showedCharacterSelectorOffers.Clear();
  const Shared<SubscriptionAbTestData> test = Current::UserData()->SubscriptionAbTestData;
  const bool showsSubscription = subscriptions->IsOnOffer();
  const Shared<IapOfferData> subscription = OfferActions::FindSubscriptionOffer();
  // This branch doesn't test the subscription offer itself. If none was found, TryShowSubscription
  // returns at once and the pack tile stands alone.
  if (showsSubscription && test->GetShowIaps()) {
    ShowLastOfferThatHasTile();
    TryShowSubscription(_characterSelectorSubscriptionOfferOption->_smallSubscriptionViewPrefab, subscription);
  } else if (showsSubscription && subscription) {
    TryShowSubscription(_characterSelectorSubscriptionOfferOption->_bigSubscriptionViewPrefab, subscription);
  } else {
    ShowLastTwoOffers();
  }

  // The order of the two tests matters: an empty showing returns before the flag is set, so the
  // first refresh that shows something still gets reported. Later refreshes find the flag true and
  // post nothing.
  if (_showedCharacterSelectorOffers.IsEmpty() || std::exchange(_iapsViewed, true)) return;
  for (const auto offer : _showedCharacterSelectorOffers) OfferActions::PostShow(this, offer, selectorListing);
}

void CharacterSelectorState::ShowLastTwoOffers() {
  // Five offers give the indices 3 and 4. A single offer gives max(-1, 0) = 0, and an empty list
  // skips the loop.
  for (int i = std::max(_characterSelectorOffers.Count() - 2, 0); i < _characterSelectorOffers.Count(); ++i) {
    const Shared<IapOfferData> offer = _characterSelectorOffers[i];
    // Subscription packs are passed over silently, as their views come from TryShowSubscription.
    // An offer without a tile isn't replaced by an earlier one.
    if (TryShowOffer(offer) || offer->_worldIapPack->IsSubscription()) continue;
    Log::Error("Could not find a prefab for iap offer: " + *offer->_worldIapPack->Id);
  }
}

// Unlike ShowLastTwoOffers, this keeps walking towards the front past offers without a tile, and
// stops at the first one it can show.
void CharacterSelectorState::ShowLastOfferThatHasTile() {
  for (const auto offer : _characterSelectorOffers.Backwards()) {
    if (TryShowOffer(offer)) return;
  }
}

// The first option that lists the pack supplies the prefab. Both lists grow only on success: one
// lets the next refresh destroy the tile, the other lets RefreshIapOffers report the offer.
bool CharacterSelectorState::TryShowOffer(const Shared<IapOfferData>& offer) {
  for (const auto option : _characterSelectorIapOfferOptions) {
    if (!option->_validIapPacks.Contains(offer->_worldIapPack)) continue;

    const Ref<IapPackView> tile = Instantiate(option->_iapPackPrefab, Ref<Transform>(_offerUiHolder));
    _instantiatedIapOfferObjects.Add(tile->GetOwner());
    tile->Initialize(_iapPackUiResources, offer, _iapOfferCreativeClickAction, _iapOfferBuyButtonClickAction,
                     GetAssetLoader(), false);
    _showedCharacterSelectorOffers.Add(offer);
    return true;
  }
  return false;
}

void CharacterSelectorState::TryShowSubscription(Ref<IapShopSubscriptionView> prefab,
                                                 const Shared<IapOfferData>& offer) {
  // A missing offer, or a pack that the option doesn't list, leaves the holder as it was.
  if (!offer || !_characterSelectorSubscriptionOfferOption->_validIapPacks.Contains(offer->_worldIapPack)) return;

  const Ref<IapShopSubscriptionView> view = Instantiate(prefab, Ref<Transform>(_offerUiHolder));
  _instantiatedIapOfferObjects.Add(view->GetOwner());
  view->RefreshSubscriptionView();
  view->GetSubscribeButton()->SetData(offer);
  view->GetCreativeImageButton()->SetData(offer);
  _showedCharacterSelectorOffers.Add(offer);
}

// Buttons

void CharacterSelectorState::OnIapOfferBuyButtonClicked(ActionData data) {
  const Shared<IapOfferData> offer = OfferActions::GetOfferToBuy(data);
  // The click is posted before the purchase is started, so it's reported whatever becomes of the
  // purchase.
  OfferActions::PostClick(this, offer, selectorListing);
  OfferActions::Buy(this, offer->_worldIapPack);
}

void CharacterSelectorState::OnIapOfferCreativeClickAction(ActionData offer) {
  OfferActions::PostEnterOffer(this, offer.As<Shared<IapOfferData>>(), selectorListing);
  QueueDetailedViewStateChange(offer.As<Shared<IapOfferData>>(), selectorListing, nullptr);
}

void CharacterSelectorState::OnSubscribeButtonPressed() { OfferActions::Subscribe(this); }

void CharacterSelectorState::OnSubscriptionOfferCreativeClickAction() {
  QueueStateChange(SceneSM::Dialog3::SubscriptionPageState, MakeShared<SubscriptionPageStateData>(selectorListing));
}

void CharacterSelectorState::OpenIapShop(const Text& backToEditingCharacterId) {
  // When the shop hands this back to the selector, RunFollowUpFlow looks the character up by its
  // id and goes on to the creator.
  const auto wayBack = MakeShared<CharacterSelectorStateData>(CharacterSelectorStateData::Flow::CustomizeCharacter,
                                                              backToEditingCharacterId);
  QueueStateChange(SceneSM::Dialog::IapShopState,
                   MakeShared<IapShopStateData>("CharacterCustomizationState", _iapShopCategory,
                                                SceneSM::Dialog::CharacterSelectorState, wayBack));
}

// After a purchase

void CharacterSelectorState::ListenToPurchases() {
  // The same callable is the listener's Refresh and, copied into the Confirm lambda, is passed on
  // to OfferActions::Confirm, so both routes rebuild the screen through RefreshStateView.
  const auto refresh = WhileAlive(this, &CharacterSelectorState::RefreshStateView);
  _purchases.Start(
      this, {.Refresh = refresh,
             .Confirm = [=, this](const auto& offer) { OfferActions::Confirm(this, offer, selectorListing, refresh); },
             .ConfirmSubscription = [this] { OfferActions::ConfirmSubscription(this, selectorListing); }});
}

}  // namespace Corvane::World
