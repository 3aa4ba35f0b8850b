/*
 * Runs the lock on the current location: it shows the overlay, rents the map by video, starts
 * purchases and follows up once the map is open. Session, map and catalog entry are fetched
 * through the screen each time they are needed. What has to wait for the screen is kept in three
 * flags, which OnTransitionInCompleted takes up and clears, so one request is followed once. A
 * purchase that opens the map is noticed either by the purchase listener or by OnUpdate, and both
 * go through IapPurchaseConfirmed.
 */
#include "game/screens/locks/LocationLock.h"

#include "engine/core/WhileAlive.h"
#include "engine/graphics/Camera.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/data/shop/IapOfferData.h"
#include "game/data/shop/IapShopCategory.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/ads/GameVideoAdManager.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/screens/ads/WatchAdButtonUi.h"
#include "game/screens/gameplay/GameplayState.h"
#include "game/screens/locks/LockedSceneOverlayComponent.h"
#include "game/screens/shop/IapShopStateData.h"
#include "game/screens/shop/OfferActions.h"
#include "game/screens/shop/SubscriptionPageStateData.h"

namespace Corvane::World {

Ref<PropCatalogEntry> LocationLock::GetMapEntry() const { return _screen->GetMapEntry(); }

Shared<GameplaySession> LocationLock::GetSession() const { return _screen->GetGameplaySession(); }

/// Not kept: unlocking may load the map anew.
Ref<MapComponent> LocationLock::GetMap() const { return GetSession()->GetMap(); }

bool LocationLock::IsMapAvailable() const {
  return ManagerSystem::Instance()->GetInventoryManager()->GetItemStatus(GetMapEntry()).IsAvailable;
}

// A map that is rented only in part still counts as locked.
bool LocationLock::IsMapOwnedOrFullyRented() const { return IsMapAvailable() || GetMap()->IsFullyRented(); }

// Looks in the saved list of rented scenes, not at the current status of the map.
bool LocationLock::HasMapEverBeenRented() const {
  const Shared<DiskSavedUserData> saved = Current::UserData();
  return saved->_haveBeenRentedScenes.Contains(GetMapEntry()->GetId());
}

void LocationLock::InitOverlay(bool skipTransition) {
  _lockedSceneOverlayComponent->Init(GetSession(), _screen, _uiCamera, _screen->GetStateTransitionComponent(),
                                     skipTransition);
}

// A fully locked map hides both the buttons and the actions panel, and a locked contextual shop
// only the panel. With any other locked part both are left as they are. The contextual shop gets
// no video button either.
void LocationLock::ShowLockedOverlay() {
  const std::optional<LockedPart> locked = GetMap()->GetCurrentActualMapLockedPart();
  if (locked == LockedPart::All) _buttonsParent->SetActive(false);
  if (locked == LockedPart::All || locked == LockedPart::ContextualShop) _actionsPanel->SetActive(false);
  InitOverlay(false);
  if (!GameVideoAdManager::AreVideoAdsEnabled() || locked == LockedPart::ContextualShop) return;

  _watchADButton->Init(ManagerSystem::Instance()->GetGameVideoAdManager(),
                       GameplayState::GetSceneStateMachineManager());
  _watchADButton->Register(VideoAdPlacementId::Scene, WhileAlive(this, &LocationLock::OnRewardedVideoCompleted),
                           nullptr, GetMapEntry()->GetId(), "");
}

void LocationLock::OnRewardedVideoCompleted(bool success) {
  if (!success) return;

  ManagerSystem::Instance()->GetInventoryManager()->RentItem(GetMapEntry());
  // Asked after renting, so this sees the new state. A video may open just one part: then the
  // overlay is set up again without its transition, the camera scrolls to where the boundary is
  // now, and the actions panel, which a full lock had hidden, comes back.
  if (GetSession()->IsMapLocked() && !GetMap()->IsFullyRented()) {
    InitOverlay(true);
    GetMap()->GetCameraDragComponent()->ScrollTo(GetMap()->GetLockedPartXThreshold());
    _actionsPanel->SetActive(true);
  }
  // The fingers stay as they are: the screen may be in front already, and no transition would switch them on again.
  GetSession()->SetIsMapLocked(!IsMapOwnedOrFullyRented());
  // Has to follow the new lock flag, because a waiting purchase may be confirmed within this call
  // and IapPurchaseConfirmed reads that flag.
  PrepareOffers();
}

void LocationLock::PrepareOffers() {
  // The offers come first: listening brings at once what has been waiting.
  _lockedSceneOverlayComponent->OnWillBringToFront();
  // Hidden only when the map has just been unlocked and its builder is about to open. After an
  // unlock without a builder, or with no unlock pending, the buttons show.
  _buttonsParent->SetActive(!_shouldClearBadgeAndOpenBuilder || !GetMap()->IsBuilderAllowedAndUnlocked());

  const Ref<LockedSceneOverlayComponent> overlay = _lockedSceneOverlayComponent;
  _purchases.Start(_screen, {.Refresh = [overlay] { overlay->RefreshIapView(); },
                             .Confirm = [this](const auto& offer) { IapPurchaseConfirmed(offer); },
                             .ConfirmSubscription = [this] { QueueSubscriptionActivatedPopupState(); }});
}

/// Thanks for the purchase, unless it opens the map: then the overlay shows that.
void LocationLock::IapPurchaseConfirmed(const Shared<IapOfferData>& offer) {
  // The session still says locked while the inventory says available: this purchase opened the
  // map. A pack without this map fails the second test and gets the usual thanks. OnUpdate passes
  // a null offer, but only after testing the same two conditions, so null goes to the overlay and
  // not to Confirm. It calls again on each update while they hold.
  if (GetSession()->IsMapLocked() && IsMapAvailable()) return _lockedSceneOverlayComponent->IapPurchaseConfirmed(offer);
  OfferActions::Confirm(_screen, offer, "");
}

void LocationLock::QueueSubscriptionActivatedPopupState() {
  _screen->CloseCharacterTray();
  OfferActions::ConfirmSubscription(_screen, "");
}

void LocationLock::OnTransitionInCompleted() {
  // The requests from the tray come before the builder is opened.
  TryPurchaseIapAfterTrayClosed();
  TryOpenIapDetailedView();
  FinishUnlocking();
}

void LocationLock::OnUpdate() {
  // A purchase that was restored, for one, may open the map without a call to IapPurchaseConfirmed.
  if (_screen->IsInFront() && GetSession()->IsMapLocked() && IsMapAvailable()) IapPurchaseConfirmed(nullptr);
  _lockedSceneOverlayComponent->OnUpdate();
}

void LocationLock::OnExit() { _watchADButton->Unregister(); }

// When it opens

void LocationLock::OnMapUnlocked() {
  // Set before the branches, since FinishUnlocking does nothing without it.
  _shouldClearBadgeAndOpenBuilder = true;
  _watchADButton->Unregister();
  // Without a builder the save is loaded again only if the entry asks for it. The flag then stays
  // set until the next transition in, which clears the badge and opens nothing.
  if (!GetMap()->IsBuilderAllowedAndUnlocked()) {
    if (GetMapEntry()->GetForceReloadDefaultStateAfterMapUnlock()) _screen->LoadGameSaveAfterUnlockSequence();
  } else if (_screen->IsInFront()) {
    // The screen is in front already, so the unlock is finished here instead of waiting for a
    // transition in. The save is loaded first, and FinishUnlocking then asks for the map afresh.
    _screen->LoadGameSaveAfterUnlockSequence();
    FinishUnlocking();
  } else {
    // The screen will come to the front with this timeline, and OnTransitionInCompleted opens the
    // builder after it.
    _screen->SetTransitionInOverride(_builderSceneUnlockedTimeline);
  }
  _actionsPanel->SetActive(true);
  ManagerSystem::Instance()->GetInventoryManager()->ClearNotificationBadge(GetMapEntry());
}

void LocationLock::FinishUnlocking() {
  // Clears the flag as it reads it, so a later transition in does not open the builder a second
  // time.
  if (!std::exchange(_shouldClearBadgeAndOpenBuilder, false)) return;

  ManagerSystem::Instance()->GetInventoryManager()->ClearNotificationBadge(GetMapEntry());
  if (GetMap()->IsBuilderAllowedAndUnlocked()) _screen->OpenBuilder();
}

// The offers' buttons

Shared<IapOfferData> LocationLock::ToOffer(const ActionData& data) {
  return data.Is<Shared<IapOfferData>>() ? data.As<Shared<IapOfferData>>() : nullptr;
}

void LocationLock::OnExploreIapShopButtonPressed() {
  _screen->CloseCharacterTray();
  // Opens the shop without a category, unlike the button below, which picks one by whether the
  // builder is open here.
  _screen->QueueStateChange(SceneSM::Dialog::IapShopState,
                            MakeShared<IapShopStateData>(_screen->GetCurrentStateName()));
}

void LocationLock::OnIapShopButtonPressed() {
  const Ref<IapShopCategory> category =
      GetMap()->IsBuilderAllowedAndUnlocked() ? _builderShopCategory : _narrativeShopCategory;
  _screen->CloseCharacterTray();
  _screen->QueueStateChange(SceneSM::Dialog::IapShopState,
                            MakeShared<IapShopStateData>(_screen->GetCurrentStateName(), category));
}

void LocationLock::OnIapOfferCreativeClickAction(const ActionData& data) {
  _screen->CloseCharacterTray();
  const Shared<IapOfferData> offer = ToOffer(data);
  // Checked after the tray has been told to close, so the popup does not open beside it.
  if (!offer) return _screen->OpenOfferUnavailablePopup();

  OfferActions::PostEnterOffer(_screen, offer, IapStoreListingType::LockedSceneOverlay);
  _screen->QueueDetailedViewStateChange(offer, IapStoreListingType::LockedSceneOverlay, nullptr);
}

void LocationLock::OnIapPackBuyButtonPressed(const ActionData& data) {
  // The tile of a pack that was just bought is still there while it fades.
  if (!GetSession()->IsMapLocked()) return;

  _screen->CloseCharacterTray();
  const Shared<IapOfferData> offer = ToOffer(data);
  if (!offer) return _screen->OpenOfferUnavailablePopup();

  OfferActions::PostClick(_screen, offer, IapStoreListingType::LockedSceneOverlay);
  OfferActions::Buy(_screen, offer->_worldIapPack);
}

void LocationLock::OnSubscribeButtonPressed() {
  _screen->CloseCharacterTray();
  OfferActions::Subscribe(_screen);
}

void LocationLock::OnSubscriptionOfferCreativeClickAction() {
  _screen->CloseCharacterTray();
  _screen->QueueStateChange(SceneSM::Dialog3::SubscriptionPageState, MakeShared<SubscriptionPageStateData>());
}

// The tray's own buttons only close it. What they ask for follows when the screen is in front again.

void LocationLock::OnIapPackBuyPressedInCharacterTray() {
  const Shared<IapOfferData> offer = _lockedSceneOverlayComponent->GetIapOfferData();
  // Without an offer the ordinary handler takes over. It gets no data, so it closes the tray and
  // reports the offer as unavailable, provided the map is still locked.
  if (!offer) return OnIapPackBuyButtonPressed(nullptr);

  OfferActions::PostClick(_screen, offer, IapStoreListingType::LockedSceneOverlay);
  // Set before the tray is told to close, so the request is in place whenever the transition in
  // completes.
  _purchaseIapAfterTrayClosed = true;
  _screen->CloseCharacterTray();
}

void LocationLock::OnIapOfferCreativePressedInCharacterTray() {
  const Shared<IapOfferData> offer = _lockedSceneOverlayComponent->GetIapOfferData();
  if (!offer) return OnIapOfferCreativeClickAction(nullptr);

  // Posted at the press. TryOpenIapDetailedView later opens the view without posting it again.
  OfferActions::PostEnterOffer(_screen, offer, IapStoreListingType::LockedSceneOverlay);
  _enterIapDetailedViewAfterTrayClosed = true;
  _screen->CloseCharacterTray();
}

// The flag is cleared even if the map has opened meanwhile, so an outdated request is dropped and
// does not come up on a later visit. After that a missing network comes first, then the
// subscription for users who are to see it, and only then the pack.
void LocationLock::TryPurchaseIapAfterTrayClosed() {
  // A purchase that was waiting may have arrived as the tray closed.
  if (!std::exchange(_purchaseIapAfterTrayClosed, false) || !GetSession()->IsMapLocked()) return;
  if (!ManagerSystem::Instance()->IsNetworkAvailable()) return _screen->OpenNoInternetState();
  if (Current::UserData()->SubscriptionAbTestData->GetShowSubscription()) return OnSubscribeButtonPressed();

  OfferActions::Buy(_screen, _lockedSceneOverlayComponent->GetIapOfferData()->_worldIapPack);
}

void LocationLock::TryOpenIapDetailedView() {
  if (!std::exchange(_enterIapDetailedViewAfterTrayClosed, false)) return;

  _screen->QueueDetailedViewStateChange(_lockedSceneOverlayComponent->GetIapOfferData(),
                                        IapStoreListingType::LockedSceneOverlay, nullptr);
}

REGISTER(LocationLock)

}  // namespace Corvane::World
