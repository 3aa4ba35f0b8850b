// Which offers a locked location shows, and on which tiles.

#include "game/screens/locks/LockedSceneOverlayComponent.h"

#include "engine/ui/RectTransform.h"
#include "game/Gameplay/camera/WorldCameraAnimator.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/data/shop/IapOfferData.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/managers/purchases/GameSubscriptionManager.h"
#include "game/presentation/widgets/ButtonUI.h"
#include "game/presentation/widgets/UiUtils.h"
#include "game/screens/gameplay/GameplayState.h"
#include "game/screens/shop/OfferActions.h"
#include "game/screens/shop/tiles/IapPackVideoView.h"
#include "game/screens/shop/tiles/IapShopSubscriptionView.h"

namespace Corvane::World {

bool LockedSceneOverlayComponent::GetShouldShowSubscription() {
  return ManagerSystem::Instance()->GetGameSubscriptionManager()->IsOnOffer();
}

// The saved flag alone is not enough: without a subscription on offer this is false too, and
// ShowPacks then presents the pack.
bool LockedSceneOverlayComponent::GetShouldShowSingleIapAndSubscription() {
  return Current::UserData()->SubscriptionAbTestData->GetShowIaps() && GetShouldShowSubscription();
}

// Gives an empty pointer for no pack, without asking the purchase manager. Callers rely on that
// and pass on whatever they were given, such as a bundle that was not found.
Shared<IapOfferData> LockedSceneOverlayComponent::FindOffer(Ref<WorldIapPack> pack) {
  Shared<IapOfferData> offer;
  if (pack) ManagerSystem::Instance()->GetGamePurchaseManager()->TryGetIapOfferData(pack, offer);
  return offer;
}

// Posts nothing for an empty offer, so callers may hand over the result of a lookup unchecked.
void LockedSceneOverlayComponent::SendIapItemShowEvent(const Shared<IapOfferData>& offer) const {
  if (offer) OfferActions::PostShow(_gameplayState, offer, IapStoreListingType::LockedSceneOverlay);
}

// Leaves exactly one of three containers on. Without a subscription that is the offer panel, in a
// contextual shop as well; with one it is the shop's own container or the general subscription
// container.
void LockedSceneOverlayComponent::AdjustContainerVisibility() {
  const bool isShop = GetMode() == LockedPart::ContextualShop, hasSubscription = GetShouldShowSubscription();
  _subscriptionUiContainerTransform->GetOwner()->SetActive(!isShop && hasSubscription);
  SetOfferPanelActive(!hasSubscription);
  _contextualShopIapContainer->SetActive(isShop && hasSubscription);
}

// Hiding the panel also gives the screen's buttons their room back. Showing it sets no insets,
// since the width to keep free depends on the mode; ShowPacks does that once it has an offer.
void LockedSceneOverlayComponent::SetOfferPanelActive(bool active) {
  _iapContainerRectTransform->GetOwner()->SetActive(active);
  _iapPackViewContainerTransform->GetOwner()->SetActive(active && GetMode() != LockedPart::ContextualShop);
  if (!active) SetButtonInsets(0, 0);
}

void LockedSceneOverlayComponent::RefreshIapView() {
  // What fades out stays as it was: an open place has nothing to offer.
  if (!_isLockedOverlayActive) return;

  // Has to come before the offers are looked up: an earlier ShowPacks may have hidden the panel
  // for want of an offer, and this brings it back for another try.
  AdjustContainerVisibility();
  const Ref<IapPackView> tiles[] = {_singleIapPackVideoView,
                                    _singleIapPackView,
                                    _singleIapPackBigView,
                                    _doubleIapPackVideoView,
                                    _doubleIapPackView,
                                    _doubleIapPackBigView,
                                    _doubleBundleIapPackView,
                                    _doubleBundleSideSmallNormalIapPackView,
                                    _doubleBundleSideBigNormalIapPackView};
  // Tiles that stay hidden are set as well, so whichever is chosen below already faces the right
  // way. A mode other than Left turns them back.
  for (const Ref<IapPackView>& tile : tiles) tile->SetIapViewFlipped(GetMode() == LockedPart::Left);

  if (!GetShouldShowSubscription()) return ShowPacks();
  GetMode() == LockedPart::ContextualShop ? ShowContextualShopSubscription() : ShowSubscription();
}

// Without a subscription offer the view goes offline, is not refreshed, and its button gets an
// empty action in place of the one from the last time.
void LockedSceneOverlayComponent::ShowContextualShopSubscription() {
  const Shared<IapOfferData> subscription = OfferActions::FindSubscriptionOffer();
  SendIapItemShowEvent(subscription);
  _contextualShopSubscriptionView->SetOfflineView(!subscription);
  if (subscription) _contextualShopSubscriptionView->RefreshSubscriptionView();
  _contextualShopSubscriptionView->SetSubscribeButtonAction(subscription ? _onSubscribeButtonPressedAction
                                                                         : StateAction());
}

void LockedSceneOverlayComponent::ShowSubscription() {
  // Assigned even when there is nothing to show, so that a pack from an earlier refresh does not
  // linger beside a subscription that is offered alone. ShowTile then hides the tile, and no show
  // event is posted for it.
  _iapOfferData = GetShouldShowSingleIapAndSubscription() ? FindOffer(_mapEntry->GetUnlockingIapPack()) : nullptr;
  ShowTile(_singleSceneIapOfferPackView, _iapOfferData);
  SendIapItemShowEvent(_iapOfferData);

  SendIapItemShowEvent(OfferActions::FindSubscriptionOffer());
  _subscriptionView->RefreshSubscriptionView();
  _subscriptionView->SetSubscribeButtonAction(_onSubscribeButtonPressedAction);
}

void LockedSceneOverlayComponent::ShowPacks() {
  const Ref<WorldIapPack> pack = _mapEntry->GetUnlockingIapPack();
  const Shared<IapOfferData> offer = FindOffer(pack);
  // Without an offer for the own pack no bundle is looked up either, and no show event goes out.
  // Hiding the panel also sets the insets to zero.
  if (!offer) return SetOfferPanelActive(false);

  _iapOfferData = offer;
  const std::optional<LockedPart> mode = GetMode();
  // With a panel 300 wide, Left gives the insets (300, 0) and Right (0, 300). Under All the width
  // counts as 0, so the buttons keep their place.
  const float width = mode == LockedPart::All ? 0 : GetActivePanelWidth();
  mode == LockedPart::Left ? SetButtonInsets(width, 0) : SetButtonInsets(0, width);
  _leftSideOpenButton->SetData(offer);
  _rightSideOpenButton->SetData(offer);
  SendIapItemShowEvent(offer);

  Ref<WorldIapPack> bundle;
  ManagerSystem::Instance()->GetGamePurchaseManager()->TryGetCheapestBundleForIap(pack, bundle);
  // A bundle counts only if there is an offer for it. Otherwise the single panel shows, just as
  // when no bundle contains the pack.
  _containingBundleOfferData = FindOffer(bundle);
  const bool hasBundle = bool(_containingBundleOfferData);
  _doubleIapPackPanel->SetActive(hasBundle);
  _iapContainerBackgroundDoublePack->SetActive(hasBundle);
  _singleIapPackPanel->SetActive(!hasBundle);
  hasBundle ? ShowBundle() : ShowOwnPack(_singleIapPackVideoView, _singleIapPackView, _singleIapPackBigView);
}

// Needs both offers set, as ShowPacks does before the call. The own pack fills two tiles here: one
// of the three double tiles, and one of the two side tiles that go with the bundle.
void LockedSceneOverlayComponent::ShowBundle() {
  SendIapItemShowEvent(_containingBundleOfferData);
  ShowOwnPack(_doubleIapPackVideoView, _doubleIapPackView, _doubleIapPackBigView);
  ShowTile(_doubleBundleIapPackView, _containingBundleOfferData);

  // The side tile follows the size alone, whether or not the pack has a video: a Big pack takes
  // the big one and hides the small one, any other the reverse.
  const bool isBig = _iapOfferData->_tileType == TileType::Big;
  ShowTile(_doubleBundleSideBigNormalIapPackView, isBig ? _iapOfferData : nullptr);
  ShowTile(_doubleBundleSideSmallNormalIapPackView, isBig ? nullptr : _iapOfferData);
}

// Shows the pack on one of three tiles and hides the other two. It reads _iapOfferData without a
// check, so that must be set.
void LockedSceneOverlayComponent::ShowOwnPack(Ref<IapPackVideoView> video, Ref<IapPackView> normal,
                                              Ref<IapPackView> big) {
  Ref<IapPackView> chosen = _iapOfferData->_tileType == TileType::Big ? big : normal;
  // Video goes before size: a Big offer that may play its video lands on the video tile, and the
  // big tile is hidden.
  if (_iapOfferData->ShowVideo(IapUtils::IsVideoPlaybackEnabled())) chosen = video;

  const Ref<IapPackView> tiles[] = {video, normal, big};
  for (const Ref<IapPackView>& tile : tiles) ShowTile(tile, tile == chosen ? _iapOfferData : nullptr);
  // Settles at once whether the chosen video may play, without waiting for the next OnUpdate.
  CheckVideoViews();
}

void LockedSceneOverlayComponent::ShowTile(Ref<IapPackView> tile, const Shared<IapOfferData>& offer) {
  tile->GetOwner()->SetActive(bool(offer));
  if (!offer) return;

  tile->Initialize(_iapPackUiResources, offer, _onIapOfferPressedAction, _onIapBuyPressedAction,
                   _gameplaySession->GetAssetLoader(), false);
}

// Runs every frame while the overlay is active, because scrolling, a dialog in front or a camera
// animation can change the answer. A tile only partly in view gets its video turned off; inactive
// tiles are left alone.
void LockedSceneOverlayComponent::CheckVideoViews() {
  for (const Ref<IapPackVideoView>& tile : {_singleIapPackVideoView, _doubleIapPackVideoView}) {
    if (!tile->GetOwner()->IsActive()) continue;
    tile->SetVideoEnabled(_gameplayState->IsInFront() &&
                          UiUtils::IsFullyVisibleFrom(tile->GetVisibilityRect(), _uiCamera) &&
                          !_gameplaySession->GetWorldCameraAnimator()->IsAnimating());
  }
}

}  // namespace Corvane::World
