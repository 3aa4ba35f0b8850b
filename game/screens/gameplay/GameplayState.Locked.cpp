// A locked location: its overlay, renting by video, buying, and what follows when it opens.

#include "game/screens/gameplay/GameplayState.h"

#include "engine/core/WhileAlive.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/data/shop/IapOfferData.h"
#include "game/managers/Current.h"
#include "game/managers/ads/GameVideoAdManager.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/managers/purchases/GameSubscriptionManager.h"
#include "game/managers/saving/SaveGameManager.h"
#include "game/screens/actions/CharacterActionsAndEmojisController.h"
#include "game/screens/ads/WatchAdButtonUi.h"
#include "game/screens/locks/LockedSceneOverlayComponent.h"
#include "game/screens/shop/IapShopStateData.h"
#include "game/screens/shop/OfferActions.h"
#include "game/screens/shop/SubscriptionPageStateData.h"
#include "game/shell/startup/ManagerSystem.h"
#include "game/shell/ui/ExpandableButtonComponent.h"

namespace Corvane::World {

void GameplayState::ShowLockedOverlay() {
  // An empty value equals none of the parts, so an unlocked map hides nothing here, though its
  // overlay is still initialized.
  const std::optional<LockedPart> locked = GetMap()->GetCurrentActualMapLockedPart();
  // A full lock hides the buttons and the character actions, a contextual shop only the actions,
  // and a map locked on one side neither.
  if (locked == LockedPart::All) _buttonsParent->SetActive(false);
  if (locked == LockedPart::All || locked == LockedPart::ContextualShop)
    _characterActionsAndEmojisController->GetOwner()->SetActive(false);
  _lockedSceneOverlayComponent->Init(_gameplaySession, this, _uiCamera, GetStateTransitionComponent(), false);
  if (!GameVideoAdManager::AreVideoAdsEnabled() || locked == LockedPart::ContextualShop) return;

  _watchADButton->Init(ManagerSystem::Instance()->GetGameVideoAdManager(), GetSceneStateMachineManager());
  // OnMapUnlocked takes this registration back, since an open map has nothing left to rent.
  _watchADButton->Register(VideoAdPlacementId::Scene, WhileAlive(this, &GameplayState::OnRewardedVideoCompleted),
                           nullptr, GetMapId(), "");
}

void GameplayState::OnRewardedVideoCompleted(bool success) {
  // A video that did not succeed rents nothing and leaves the lock as it was.
  if (!success) return;

  // Comes before the questions below, whose answers depend on what is rented.
  ManagerSystem::Instance()->GetInventoryManager()->RentItem(_gameplayStateData->Map);
  // One video may open only a part. The overlay is then set up again for what remains, the camera
  // scrolls to the threshold of the locked part, and the character actions that a full lock had
  // hidden return.
  if (_gameplaySession->IsMapLocked() && !GetMap()->IsFullyRented()) {
    _lockedSceneOverlayComponent->Init(_gameplaySession, this, _uiCamera, GetStateTransitionComponent(), true);
    GetMap()->GetCameraDragComponent()->ScrollTo(GetMap()->GetLockedPartXThreshold());
    _characterActionsAndEmojisController->GetOwner()->SetActive(true);
  }
  // The fingers stay as they are: the screen may be in front already, and no transition would switch them on again.
  _gameplaySession->SetIsMapLocked(!IsMapOwnedOrFullyRented());
  // Must follow the new lock state, which decides whether the overlay or this screen hears of
  // purchases.
  PrepareOffers();
}

/// Purchases go to the overlay while the map is locked, and else to this screen.
void GameplayState::PrepareOffers() {
  _lockedSceneOverlayComponent->OnWillBringToFront();
  // The buttons stay hidden only while an unlocking waits to be finished and the builder is about
  // to open; they would show for a moment and vanish again.
  _buttonsParent->SetActive(!_shouldClearBadgeAndOpenBuilder || !GetMap()->IsBuilderAllowedAndUnlocked());

  // Each time, since the shop and the subscription's page take it away when they close.
  ManagerSystem::Instance()->GetGameSubscriptionManager()->SubscribeToPopupAction(
      WhileAlive(this, &GameplayState::QueueSubscriptionActivatedPopupState));
  if (_gameplaySession->IsMapLocked()) return;

  // The last argument accepts every pack, so the screen confirms purchases of other things than
  // this map too.
  ManagerSystem::Instance()->GetGamePurchaseManager()->SubscribeToUiActions(
      nullptr, WhileAlive(this, &GameplayState::IapPurchaseConfirmed), [](Ref<WorldIapPack>) { return true; });
}

void GameplayState::IapPurchaseConfirmed(const Shared<IapOfferData>& offer) { OfferActions::Confirm(this, offer, ""); }

void GameplayState::QueueSubscriptionActivatedPopupState() {
  CloseCharacterTray();
  OfferActions::ConfirmSubscription(this, "");
}

// When it opens

void GameplayState::OnMapUnlocked() {
  // The flag asks for FinishUnlocking. It is used up at once when the screen is in front, and
  // otherwise stays set until FinishUnlocking is next called.
  _shouldClearBadgeAndOpenBuilder = true;
  _watchADButton->Unregister();
  if (!GetMap()->IsBuilderAllowedAndUnlocked()) {
    // Without a usable builder the map is reloaded only if its entry demands it; otherwise the
    // present scene goes on.
    if (_gameplayStateData->Map->GetForceReloadDefaultStateAfterMapUnlock()) LoadGameSaveAfterUnlockSequence();
  } else if (IsInFront()) {
    LoadGameSaveAfterUnlockSequence();
    FinishUnlocking();
  } else {
    // Behind another screen nothing is reloaded yet; only the timeline for coming back is chosen.
    SetTransitionInOverride(_builderSceneUnlockedTimeline);
  }
  _characterActionsAndEmojisController->GetOwner()->SetActive(true);
  ManagerSystem::Instance()->GetInventoryManager()->ClearNotificationBadge(_gameplayStateData->Map);
}

void GameplayState::FinishUnlocking() {
  // Reads and clears the flag in one step, so a second call does not open the builder again.
  if (!std::exchange(_shouldClearBadgeAndOpenBuilder, false)) return;

  ManagerSystem::Instance()->GetInventoryManager()->ClearNotificationBadge(_gameplayStateData->Map);
  if (!GetMap()->IsBuilderAllowedAndUnlocked()) return;

  _expandableButton->TryCollapse();
  OpenBuilder();
}

void GameplayState::LoadGameSaveAfterUnlockSequence() {
  // Drags end first, because the props in the child's fingers may be among those despawned two
  // lines below.
  _gameplaySession->EndAllDrags(false);
  _isLoaded = false;
  // The old props have to be gone before the saved game is loaded, or both sets would stand in the
  // map together.
  _gameplaySession->GetPropLifeTimeUtils()->Despawn(GetMap()->GetProp(), false, false);
  const Shared<SavedGame> savedGame =
      ManagerSystem::Instance()->GetSaveGameManager()->GetSavedGame(GetMapId(), GetAssetLoader());
  LoadSavedGame(savedGame, nullptr);
  InitGame(savedGame);
  BringCharactersBackToTray();  // whoever had been let out is gone with the old map
}

// The buttons of the offers. The overlay can be reached beside an open tray, which closes for whatever opens.

Shared<IapOfferData> GameplayState::ToOffer(const ActionData& data) {
  // Data of another type, or none, becomes null, which the callers answer with the popup for an
  // unavailable offer.
  return data.Is<Shared<IapOfferData>>() ? data.As<Shared<IapOfferData>>() : nullptr;
}

void GameplayState::OnExploreIapShopButtonPressed() {
  CloseCharacterTray();
  QueueStateChange(SceneSM::Dialog::IapShopState, MakeShared<IapShopStateData>(GetCurrentStateName()));
}

void GameplayState::OnIapShopButtonPressed() {
  // A map meant for building counts as a narrative one here for as long as its builder is locked.
  const Ref<IapShopCategory> category =
      GetMap()->IsBuilderAllowedAndUnlocked() ? _builderShopCategory : _narrativeShopCategory;
  CloseCharacterTray();
  QueueStateChange(SceneSM::Dialog::IapShopState, MakeShared<IapShopStateData>(GetCurrentStateName(), category));
}

void GameplayState::OnIapOfferCreativeClickAction(ActionData data) {
  // The tray closes before the offer is checked, since the popup needs it out of the way as much
  // as the detailed view does.
  CloseCharacterTray();
  const Shared<IapOfferData> offer = ToOffer(data);
  if (!offer) return OpenOfferUnavailablePopup();

  OfferActions::PostEnterOffer(this, offer, IapStoreListingType::LockedSceneOverlay);
  QueueDetailedViewStateChange(offer, IapStoreListingType::LockedSceneOverlay, nullptr);
}

void GameplayState::OnIapPackBuyButtonPressed(ActionData data) {
  // The tile of a pack that was just bought is still there while it fades.
  if (!_gameplaySession->IsMapLocked()) return;

  CloseCharacterTray();
  const Shared<IapOfferData> offer = ToOffer(data);
  if (!offer) return OpenOfferUnavailablePopup();

  OfferActions::PostClick(this, offer, IapStoreListingType::LockedSceneOverlay);
  OfferActions::Buy(this, offer->_worldIapPack);
}

void GameplayState::OnSubscribeButtonPressed() {
  CloseCharacterTray();
  OfferActions::SubscribeIfOnOffer(this);
}

void GameplayState::OnSubscriptionOfferCreativeClickAction() {
  CloseCharacterTray();
  QueueStateChange(SceneSM::Dialog3::SubscriptionPageState, MakeShared<SubscriptionPageStateData>());
}

// The tray's own buttons only close it. What they ask for follows when this screen is in front again.

void GameplayState::OnIapPackBuyPressedInCharacterTray() {
  const Shared<IapOfferData> offer = _lockedSceneOverlayComponent->GetIapOfferData();
  // Passing null leads to the popup for an unavailable offer, or to nothing if the map has been
  // unlocked meanwhile.
  if (!offer) return OnIapPackBuyButtonPressed(nullptr);

  OfferActions::PostClick(this, offer, IapStoreListingType::LockedSceneOverlay);
  // Set before the tray is told to close, so that the wish is already noted however soon this
  // screen is in front again.
  _purchaseIapAfterTrayClosed = true;
  CloseCharacterTray();
}

void GameplayState::OnIapOfferCreativePressedInCharacterTray() {
  const Shared<IapOfferData> offer = _lockedSceneOverlayComponent->GetIapOfferData();
  if (!offer) return OnIapOfferCreativeClickAction(nullptr);

  OfferActions::PostEnterOffer(this, offer, IapStoreListingType::LockedSceneOverlay);
  _enterIapDetailedViewAfterTrayClosed = true;
  CloseCharacterTray();
}

// The wish is used up even when no purchase follows: without a network the child sees the notice
// and has to press again. Where the subscription is to be shown, it takes the place of the single
// pack.
void GameplayState::TryPurchaseIapAfterTrayClosed() {
  // A purchase that was waiting may have arrived as the tray closed.
  if (!std::exchange(_purchaseIapAfterTrayClosed, false) || !_gameplaySession->IsMapLocked()) return;
  if (!ManagerSystem::Instance()->IsNetworkAvailable()) return OpenNoInternetState();
  if (Current::UserData()->SubscriptionAbTestData->GetShowSubscription()) return OnSubscribeButtonPressed();

  OfferActions::Buy(this, _lockedSceneOverlayComponent->GetIapOfferData()->_worldIapPack);
}

void GameplayState::TryOpenIapDetailedView() {
  // Cleared as it is read, so that returning from the detailed view does not open it once more.
  if (!std::exchange(_enterIapDetailedViewAfterTrayClosed, false)) return;

  QueueDetailedViewStateChange(_lockedSceneOverlayComponent->GetIapOfferData(), IapStoreListingType::LockedSceneOverlay,
                               nullptr);
}

}  // namespace Corvane::World
