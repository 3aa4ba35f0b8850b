/*
 * Runs the overlay of a locked map from entry to unlocking. Init stores the session, fits the
 * overlay to the locked part and may prepare a camera sweep; from then on OnUpdate keeps layout
 * and videos up to date each frame. _isLockedOverlayActive ties the steps together: Init sets it,
 * the closing sequence clears it, and the per-frame and refresh work stops without it. A purchase
 * closes the overlay at once, while an unlocking that happened elsewhere is noticed when the
 * screen comes to the front. The containers with the offers stay up during the unlock timeline and
 * are switched off by its completion handler.
 */
#include "game/screens/locks/LockedSceneOverlayComponent.h"

#include <cmath>

#include "engine/core/Clock.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Sprite.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/camera/WorldCameraAnimator.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/props/PropComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/data/shop/IapOfferData.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/presentation/StateTransitionComponent.h"
#include "game/presentation/widgets/ButtonUI.h"
#include "game/presentation/widgets/TimelineDirectorHelper.h"
#include "game/screens/gameplay/GameplayState.h"
#include "game/screens/locks/LocationLock.h"
#include "game/screens/shop/OfferActions.h"
#include "game/screens/shop/tiles/IapPackUiResources.h"
#include "game/screens/shop/tiles/IapPackVideoView.h"
#include "game/screens/shop/tiles/IapShopSubscriptionView.h"

namespace Corvane::World {

void LockedSceneOverlayComponent::Created() { _lockedOverlayContainer->SetActive(false); }

/// Not kept: unlocking may load the map anew.
Ref<MapComponent> LockedSceneOverlayComponent::GetMap() const { return _gameplaySession->GetMap(); }

// Can be empty. Comparing an empty value with a part is simply false, so callers may use ==
// directly, but must check before they dereference it.
std::optional<LockedPart> LockedSceneOverlayComponent::GetMode() const {
  return GetMap()->GetCurrentActualMapLockedPart();
}

// Goes by the saved map ids, and needs _mapEntry, which Init sets.
bool LockedSceneOverlayComponent::IsFirstVisit() const {
  return !Current::UserData()->PreviouslyEnteredMapIds.ContainsKey(_mapEntry->GetId().ToString());
}

void LockedSceneOverlayComponent::Init(Shared<GameplaySession> gameplaySession, Ref<GameplayState> gameplayState,
                                       Ref<Camera> uiCamera, Ref<StateTransitionComponent> stateTransition,
                                       bool skipTransition) {
  // These come first because nearly everything below reads them: GetMap and GetMode go through the
  // session, and _mapEntry comes from the map.
  _gameplaySession = gameplaySession;
  _gameplayState = gameplayState;
  _uiCamera = uiCamera;
  _stateTransition = stateTransition;
  _mapEntry = GetMap()->GetProp()->GetPropCatalogEntry();
  _adSectionDividerRectTransform->GetOwner()->SetActive(false);
  AdjustContainerVisibility();
  StyleSingleSceneOffer();

  const std::optional<LockedPart> mode = GetMode();
  if (mode) AnchorOfferPanel(*mode);
  // Sets only the flag. It makes CloseWithUnlockingSequence switch the bottom UI on again.
  if (mode == LockedPart::All) _uiCurrentlyHidden = true;
  if ((mode == LockedPart::Left || mode == LockedPart::Right) && !skipTransition) {
    const Ref<CameraDragComponent> drag = GetMap()->GetCameraDragComponent();
    const bool isAtDoor = !!_gameplaySession->GetInterSceneOrigin();  // with whoever has come through it
    // Scrolls to the open end, away from the locked side. This must precede the camera set-up,
    // which takes the scroll position found here as the goal of its sweep.
    if (!isAtDoor) mode == LockedPart::Left ? drag->ScrollToRight() : drag->ScrollToLeft();
    SetUpPartiallyLockedSceneCameraAnimation();
  }

  _isLockedOverlayActive = true;
  _lockedOverlayContainer->SetActive(true);
  mode == LockedPart::ContextualShop ? SetUpContextualShop() : AdjustLockedOverlayElementsPosition();
}

// Does nothing unless pack and subscription are offered together, outside a contextual shop. The
// theme colour is set before the sprite is checked, so a location without a building sprite still
// gets its background.
void LockedSceneOverlayComponent::StyleSingleSceneOffer() {
  if (!GetShouldShowSingleIapAndSubscription()) return;
  if (GetMap()->GetDesignatedMapLockedPart() == LockedPart::ContextualShop) return;

  _singleSceneOfferBackgroundImage->SetColor(_mapEntry->GetSceneThemeColor());
  const AssetReference building = _mapEntry->GetBuildingSpriteReference();
  if (!building.RuntimeKeyIsValid()) return;

  _singleSceneOfferIconImage->SetSprite(_gameplaySession->GetAssetLoader()->Load<Sprite>(building));
  const Ref<RectTransform> icon = _singleSceneOfferIconImage->GetTransform().As<RectTransform>();
  const float scale = _mapEntry->GetSingleSceneOfferBuildingSpriteScale();
  icon->SetLocalScale({scale, scale, scale});
  // Without a custom position the icon stays where it was laid out.
  if (_mapEntry->DefinesCustomBuildingSpriteAnchoredPosition())
    icon->SetAnchoredPosition(_mapEntry->GetSingleSceneOfferBuildingSpriteAnchoredPosition());
}

// A contextual shop gets neither veil nor lock, and so skips the positioning that Init does for
// the other modes.
void LockedSceneOverlayComponent::SetUpContextualShop() {
  _gameplayState->TryEnableExpandableButton();
  _backgroundTransform->GetOwner()->SetActive(false);
  _lockContainerTransform->GetOwner()->SetActive(false);
  _gameplayState->SetTransitionInOverride(IsFirstVisit() ? _firstTimeLockedContextualShopTransitionInOverride
                                                         : _lockedContextualShopTransitionInOverride);
}

/// The first visit begins at the locked end, and travels to where the view was.
void LockedSceneOverlayComponent::SetUpPartiallyLockedSceneCameraAnimation() {
  if (!IsFirstVisit()) return;

  const Ref<CameraDragComponent> drag = GetMap()->GetCameraDragComponent();
  // An inverse scroll direction swaps the ends. Left locked with normal scrolling gives true !=
  // false, so the minimum; Left with inverse scrolling gives the maximum, and Right the opposite
  // in both cases.
  const bool isMinLocked = (GetMode() == LockedPart::Left) != drag->GetInverseScrollDirection();
  const float lockedX = isMinLocked ? drag->GetMinX() : drag->GetMaxX(), unlockedX = drag->GetScrollPositionX();

  _gameplayState->SetTransitionInOverride(_partiallyLockedSceneTransitionInOverride);
  _gameplaySession->GetWorldCameraAnimator()->SetPositionX(lockedX);
  // At a speed of 3, a way of 12 units takes 4 seconds. With a timeline of 2 seconds the
  // transition is then given 6.
  const float duration = std::abs(unlockedX - lockedX) / _cameraAnimationSpeed;
  _stateTransition->SetTransitionInDurationOverride(
      static_cast<float>(_partiallyLockedSceneTransitionInOverride->GetPlayer()->GetDuration()) + duration);
  // The goal is captured by value, because the camera has already been moved to the locked end.
  // The handler is attached before the timer starts.
  _sweepIsDue = _partiallyLockedAnimationDelayTimer.OnComplete.Add(
      this, [this, unlockedX, duration] { SweepCamera(unlockedX, duration); });
  _partiallyLockedAnimationDelayTimer.Start(_cameraAnimationStartDelay, false);
}

void LockedSceneOverlayComponent::SweepCamera(float unlockedX, float duration) {
  const Vector2 from = _gameplaySession->GetWorldCamera()->GetTransform()->GetPosition();
  // Only x changes, as y is taken from where the camera stands now. The goal is clamped by the map
  // of this moment, which need not be the one the sweep was planned on.
  const Vector2 to(GetMap()->GetCameraDragComponent()->ClampPositionX(unlockedX, false), from.y);
  _gameplaySession->GetWorldCameraAnimator()->PlayHorizontalAnimation(
      from, to, duration, [screen = _stateTransition, rest = _partiallyLockedSceneTransitionInOverride] {
        // Resumes the transition only if it is still the latest one, so a late sweep does not set
        // off a timeline that has been replaced.
        if (screen->IsLatest(rest)) rest->GetPlayer()->Play();
      });
}

void LockedSceneOverlayComponent::OnUpdate() {
  // A waiting purchase may unlock the map before the sweep has begun, and the transition still waits for that.
  _partiallyLockedAnimationDelayTimer.Update(Clock::GetDeltaTime());
  if (!_isLockedOverlayActive) return;

  // Layout goes first, since the video check asks where the tiles are on the screen.
  AdjustLockedOverlayElementsPosition();
  CheckVideoViews();
}

void LockedSceneOverlayComponent::OnWillBringToFront() {
  if (!_isLockedOverlayActive) return;
  if (!_gameplaySession->IsMapLocked()) CloseWithUnlockingSequence();

  // After a closing just above, this returns at once, because the overlay is no longer active.
  RefreshIapView();
}

void LockedSceneOverlayComponent::IapPurchaseConfirmed(Shared<IapOfferData> offer) {
  OfferActions::PostComplete(_gameplayState, offer, IapStoreListingType::LockedSceneOverlay);
  // The session is told even if the overlay has closed already. Only the unlocking sequence
  // depends on the flag, so it is not started a second time.
  _gameplaySession->SetIsMapLocked(false);
  Current::UserData()->RateUsPopUpData->ShouldShowAfterPurchase = true;
  if (_isLockedOverlayActive) CloseWithUnlockingSequence();
}

void LockedSceneOverlayComponent::CloseWithUnlockingSequence() {
  // Cleared first: from here on OnUpdate no longer moves the overlay and RefreshIapView no longer
  // changes the offers while the timeline plays.
  _isLockedOverlayActive = false;
  SetButtonInsets(0, 0);
  // Also during a transition: there is no later frame to make up for it.
  if (std::exchange(_uiCurrentlyHidden, false)) _gameplayState->SetBottomUiActive(true);

  // The session may count the map as unlocked by now, so the timeline is chosen by the designated
  // part and not by GetMode.
  const bool isShop = GetMap()->GetDesignatedMapLockedPart() == LockedPart::ContextualShop;
  (isShop ? _contextualShopUnlockTimelineHelper : _unlockTimelineHelper)->PlayFromStart();
  _gameplayState->GetLock()->OnMapUnlocked();
}

// Switches off all three offer containers, whichever was in use, so it need not know the mode.
void LockedSceneOverlayComponent::OnUnlockSequenceCompleted() {
  _subscriptionUiContainerTransform->GetOwner()->SetActive(false);
  SetOfferPanelActive(false);
  _contextualShopIapContainer->SetActive(false);
}

REGISTER(LockedSceneOverlayComponent, &LockedSceneOverlayComponent::OnUnlockSequenceCompleted)

}  // namespace Corvane::World
