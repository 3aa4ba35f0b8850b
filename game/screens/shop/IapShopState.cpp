/*
 * Drives the shop from entry to exit. A reload gathers the main offers by category and the
 * featured ones from the rotation manager, hands both to the panel and then carries out a
 * requested jump. Clicks look up the offer's listing type in those same lists, are recorded for
 * the exit event and lead on to the detailed view or the purchase. Purchases are listened for from
 * the moment the shop comes to the front, and their confirmations can reload the offers.
 */
#include "game/screens/shop/IapShopState.h"

#include "engine/core/Format.h"
#include "engine/core/WhileAlive.h"
#include "game/analytics/events/GiftEvents.h"
#include "game/analytics/events/ShopEvents.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/shop/IapOfferData.h"
#include "game/data/shop/IapShopListingCategory.h"
#include "game/data/shop/IapShopListingCategoryConfig.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/PlayTime.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/managers/purchases/GameSubscriptionManager.h"
#include "game/platform/plugins/AppPlugin.h"
#include "game/presentation/PresentationSystem.h"
#include "game/presentation/WorldAudioManager.h"
#include "game/screens/shop/IapShopPanel.h"
#include "game/screens/shop/IapShopUiResources.h"
#include "game/screens/shop/OfferActions.h"
#include "game/screens/shop/lists/IapShopCategoryScroller.h"

namespace Corvane::World {

void IapShopState::OnEnter(Shared<StateData> stateData) {
  BaseState::OnEnter(stateData);
  const Ref<IapShopCategoryScroller> list = _iapShopPanel->GetIapShopCategoryScroller();
  // Both connections are made before the first reload, so that offers first seen while the list is
  // being filled are reported too.
  _offerSeen = list->OnIapFirstSeen.Add(this, [this](const Shared<IapOfferData>& offer) {
    OfferActions::PostShow(this, offer, GetOfferListingType(offer));
  });
  _bottomReached = list->OnScrolledToBottom.Add(this, [] { IapStoreScrollToBottom::Create().Post(); });
  ReloadIapOffersAndUi();

  const auto data = GetStateData<IapShopStateData>();
  const bool isPaying = ManagerSystem::Instance()->GetGamePurchaseManager()->IsPaidUser();
  _stateEnterTime = GetTimeSinceFirstStartAppMs();
  // Without state data the entry point is reported as an empty text.
  IapStoreScreenEnter::Create(_stateEnterTime, data ? data->EntryPointName : Text(), isPaying ? "paying" : "non-paying")
      .Post();
  SetRadioMuted(true);
}

// A refund takes the shop away without asking it.
void IapShopState::OnExit() {
  BaseState::OnExit();
  SetRadioMuted(false);
}

// The authored event tells its listeners true here and false in OnDidSendToBack.
void IapShopState::OnWillBringToFront() {
  _purchases.Start(this, {.Refresh = GetRefreshAction(),
                          .Confirm = [this](const auto& offer) { IapPurchaseConfirmed(offer); },
                          .ConfirmSubscription = [this] { QueueSubscriptionActivatedPopupState(); }});
  // A purchase that was waiting may have sent the shop to the back already.
  if (!IsInTransitionOut()) _onStateForegroundStatusChange.Raise(true);
}

void IapShopState::ReloadIapOffersAndUi() {
  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  const auto config = CatalogIndex::Instance()->GetIapShopListingCategoryConfig();
  // Emptied first, because the loop below only adds; a second reload would otherwise list every
  // category twice.
  _mainOffersByListingCategory = {};
  for (const Ref<IapShopListingCategory> category : config->GetDefaultShopListingCategories()) {
    // Top row categories are left out here, since their offers come from the rotation manager
    // below.
    if (category->IsTopRowCategory()) continue;

    const auto offers =
        managers->GetGamePurchaseManager()->GetStoreIapOfferData(category->GetIapStoreListingType(), true);
    // A category with nothing to sell gets no entry, so each main list that reaches the panel
    // holds at least one offer.
    if (!offers.IsEmpty()) _mainOffersByListingCategory.Add({category, offers});
  }
  _featuredOffersByListingCategory = managers->GetIapRotationManager()->GetShopTopRowOffersByListingCategory();

  _iapShopPanel->Initialize(_uiResources, _mainOffersByListingCategory, _featuredOffersByListingCategory,
                            GetAssetLoader());
  // With no offers at all there is nothing to jump to; the request then stays in the state data
  // for a later reload.
  if (!_mainOffersByListingCategory.IsEmpty() || !_featuredOffersByListingCategory.IsEmpty())
    TryJumpToPassedCategoryOrSection();
}

void IapShopState::OnIapPackViewClicked(const ActionData& data) {
  const auto offer = data.As<Shared<IapOfferData>>();
  const IapStoreListingType listingType = GetOfferListingType(offer);
  // Opening the details counts as an interaction as well, so the exit event lists viewed offers
  // and not just those whose buy button was pressed.
  RecordIapOfferInteraction(offer);
  OfferActions::PostEnterOffer(this, offer, listingType);
  QueueDetailedViewStateChange(offer, listingType, GetRefreshAction());
}

void IapShopState::OnIapPackBuyButtonPressed(const ActionData& data) {
  const Shared<IapOfferData> offer = OfferActions::GetOfferToBuy(data);
  RecordClick(offer);
  OfferActions::Buy(this, offer->_worldIapPack);
}

void IapShopState::OnSubscriptionBuyButtonPressed() {
  // The offer is needed only for the record. If none is found, the click goes unrecorded and the
  // purchase still starts with the subscription pack.
  if (const Shared<IapOfferData> offer = OfferActions::FindSubscriptionOffer()) RecordClick(offer);
  OfferActions::Buy(this, GameSubscriptionManager::GetSubscriptionPack());
}

void IapShopState::OnGiftCodeButtonPressed() {
  // Posted before the network check, so taps made offline are counted too.
  GiftCodeTap::Create(GetTimeSinceFirstStartAppMs()).Post();
  if (!ManagerSystem::Instance()->IsNetworkAvailable()) return OpenNoInternetState();
  QueueStateChange(SceneSM::Dialog4::GiftCodeInputState);
}

void IapShopState::OnRestorePurchasesButtonPressed() {
  if (!AppPlugin::IsNetworkAvailable()) return OpenNoInternetState();
  ManagerSystem::Instance()->GetGamePurchaseManager()->RestorePurchasesOniOS();
}

void IapShopState::JumpToSubscriptionRow() { _iapShopPanel->TryJumpToSubscriptionRow(); }

void IapShopState::ExitShop() {
  // Reports the length of the visit, not a point in time: entered at 12000 and left at 45500 gives
  // 33500 milliseconds. The interactions gathered during the visit go along with it.
  IapStoreScreenExit::Create(GetTimeSinceFirstStartAppMs() - _stateEnterTime,
                             MakeShared<IapInteractionsData>(IapInteractionsData{_iapInteractionList}))
      .Post();
  // OnExit does this too; here the radio comes back as soon as the player chooses to leave, before
  // the change of state is queued.
  SetRadioMuted(false);

  const auto data = GetStateData<IapShopStateData>();
  // Without state data no follow-up state is known, so the shop closes like a dialog.
  if (!data) return CloseDialog();
  QueueStateChange(data->ExitStateId, data->ExitStateData);
}

void IapShopState::SetRadioMuted(bool muted) {
  const Ref<PresentationSystem> presentation = PresentationSystem::Instance();
  // Both the system and its audio manager may be missing; the call then does nothing.
  if (presentation && presentation->GetWorldAudioManager()) presentation->GetWorldAudioManager()->SetRadioMuted(muted);
}

// Once for a visit. A category asks for the top row, where the shop stands anyway.
void IapShopState::TryJumpToPassedCategoryOrSection() {
  const auto data = GetStateData<IapShopStateData>();
  // The exchange tests the category and clears it in one step, so a later reload doesn't meet it
  // again.
  if (!data || std::exchange(data->ShopCategoryToJumpTo, nullptr)) return;

  TryJumpToShopSection(data->SectionOfShopToJumpTo);
  // Cleared whether or not the row was found, so a reload after a purchase doesn't repeat the
  // jump.
  data->SectionOfShopToJumpTo = ShopSection::None;
}

void IapShopState::TryJumpToShopSection(ShopSection shopSection) {
  switch (shopSection) {
    case ShopSection::None:
      return;
    case ShopSection::DailyGifts:
      _iapShopPanel->TryJumpToDailyGiftsRow();
      return;
    case ShopSection::Subscription:
      _iapShopPanel->TryJumpToSubscriptionRow();
      return;
    case ShopSection::Packs:
      _iapShopPanel->TryJumpToPacksSection();
      return;
  }
  // Every listed section returns above, so only a value outside them gets here. Without a default
  // case, compilers can warn when a new section isn't handled.
  throw OutOfRangeError(Format("shopSection is out of range: {0}", shopSection));
}

Ref<IapShopListingCategory> IapShopState::FindCategoryWith(
    const std::function<bool(const Shared<IapOfferData>&)>& isWanted) const {
  for (const auto& lists : {_featuredOffersByListingCategory, _mainOffersByListingCategory}) {
    for (const ListingCategoryOffers& list : lists) {
      for (const Shared<IapOfferData>& offer : list.Offers) {
        if (isWanted(offer)) return list.Category;
      }
    }
  }
  return nullptr;
}

IapStoreListingType IapShopState::GetOfferListingType(const Shared<IapOfferData>& offer) const {
  const auto category = FindCategoryWith([&](const Shared<IapOfferData>& listed) { return listed == offer; });
  // An offer that is in neither list counts as MainStore; so does a null one, which matches no
  // listed offer.
  return category ? category->GetIapStoreListingType() : IapStoreListingType::MainStore;
}

// Each interaction adds an entry of its own: a pack that is viewed and then bought from its tile
// appears twice.
void IapShopState::RecordIapOfferInteraction(const Shared<IapOfferData>& offer) {
  const Ref<WorldIapPack> pack = offer->_worldIapPack;
  _iapInteractionList.Add(MakeShared<IapListData>(IapListData{
      .ItemId = pack->Id,
      .OfferCategory = ToString(pack->_iapOfferLocalData->_mainStoreOfferCategory),
      .IsPurchased = ManagerSystem::Instance()->GetGamePurchaseManager()->IsIapPurchasePendingConfirmation(pack)}));
}

void IapShopState::RecordClick(const Shared<IapOfferData>& offer) {
  RecordIapOfferInteraction(offer);
  OfferActions::PostClick(this, offer, GetOfferListingType(offer));
}

void IapShopState::IapPurchaseConfirmed(const Shared<IapOfferData>& offer) {
  OfferActions::Confirm(this, offer, GetOfferListingType(offer), GetRefreshAction());
}

void IapShopState::QueueSubscriptionActivatedPopupState() {
  // The subscription offer may be absent; GetOfferListingType then falls back to MainStore.
  OfferActions::ConfirmSubscription(this, GetOfferListingType(OfferActions::FindSubscriptionOffer()));
}

// Handed to the purchase listener, the detailed view and the confirmation dialog, so each can
// bring the offers up to date after a purchase. Once this screen is gone, calling it has no
// effect.
std::function<void()> IapShopState::GetRefreshAction() { return WhileAlive(this, &IapShopState::ReloadIapOffersAndUi); }

REGISTER(IapShopState, &IapShopState::OnIapPackViewClicked, &IapShopState::OnIapPackBuyButtonPressed,
         &IapShopState::OnSubscriptionBuyButtonPressed, &IapShopState::OnGiftCodeButtonPressed,
         &IapShopState::OnRestorePurchasesButtonPressed, &IapShopState::JumpToSubscriptionRow, &IapShopState::ExitShop)

}  // namespace Corvane::World
