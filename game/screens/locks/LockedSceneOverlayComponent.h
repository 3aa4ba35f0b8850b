#pragma once

#include <optional>

#include "engine/scene/Component.h"
#include "game/states/StateAction.h"
#include "game/util/SimpleTimer.h"

namespace Engine {
class Camera;
class Image;
class RectTransform;
}  // namespace Engine

namespace Corvane::World {

class ButtonUI;
class GameplaySession;
class GameplayState;
class IapPackUiResources;
class IapPackVideoView;
class IapPackView;
class IapShopSubscriptionView;
class MapComponent;
class PropCatalogEntry;
class StateTransitionComponent;
class TimelineDirector;
class TimelineDirectorHelper;
class WorldIapPack;
struct IapOfferData;
enum class LockedPart : int;

/// Veils what is locked of a location, and offers what opens it: its pack with the cheapest bundle around that, or the
/// subscription, as the player's test group says. It is active from Init until its unlocking sequence begins.
class LockedSceneOverlayComponent : public Component {
 public:
  static bool GetShouldShowSubscription();
  static bool GetShouldShowSingleIapAndSubscription();
  /// The room that the offers keep, however little of the locked part is in view.
  static float GetMinCanvasWidth() { return GetShouldShowSingleIapAndSubscription() ? 1700 : 700; }

  /// Again after every rented section, and then without the camera's transition.
  void Init(Shared<GameplaySession> gameplaySession, Ref<GameplayState> gameplayState, Ref<Camera> uiCamera,
            Ref<StateTransitionComponent> stateTransition, bool skipTransition);
  /// Late in the frame, when the camera has moved.
  void OnUpdate();
  /// The session knows already whether the map is still locked.
  void OnWillBringToFront();
  void RefreshIapView();

  void IapPurchaseConfirmed(Shared<IapOfferData> offer);
  void CloseWithUnlockingSequence();
  /// The last signal of both unlock timelines.
  void OnUnlockSequenceCompleted();
  void SendIapItemShowEvent(const Shared<IapOfferData>& offer) const;

  /// The location's own. None where only the subscription is offered, and while the store doesn't know the pack.
  Shared<IapOfferData> GetIapOfferData() const { return _iapOfferData; }
  Shared<IapOfferData> GetContainingBundleOfferData() const { return _containingBundleOfferData; }
  /// Whether it has put the screen's buttons away.
  bool GetUiCurrentlyHidden() const { return _uiCurrentlyHidden; }
  Shared<GameplaySession> GetGameplaySession() const { return _gameplaySession; }

 protected:
  void Created() override;

 private:
  /// The veil begins up to so many units beyond the boundary, and the panel comes that much earlier.
  static constexpr float EdgeMargin = 100;
  /// How far the panel's ground reaches off the screen, past any notch.
  static constexpr float PanelOverhang = 1000;
  /// The sign and its buttons get at least so much room: behind the panel or off the screen, never over open ground.
  static constexpr float MinSignWidth = 600;
  /// How far below the top the sign's buttons hang: in the line of the screen's own, and clear of them.
  static constexpr float TopRowY = -130, LowRowY = -256;

  Ref<MapComponent> GetMap() const;
  std::optional<LockedPart> GetMode() const;

  void StyleSingleSceneOffer();
  void SetUpPartiallyLockedSceneCameraAnimation();
  void SweepCamera(float unlockedX, float duration);
  void SetUpContextualShop();
  bool IsFirstVisit() const;

  // Layout, in the canvas's units.
  void AnchorOfferPanel(LockedPart mode);
  void AdjustLockedOverlayElementsPosition();
  void PlaceSignRow(std::optional<LockedPart> mode);
  void PlaceDividers();
  float GetFirstDividerX() const;
  void CoverLeftPart(float boundaryX, Ref<RectTransform> offers);
  void CoverRightPart(float boundaryX, Ref<RectTransform> offers);
  std::optional<float> ToCanvasX(float worldX) const;
  float GetSafeAreaInset(LockedPart side) const;
  float GetBottomUiThreshold() const;
  float GetActivePanelWidth() const;
  void SetButtonInsets(float left, float right);
  void TryChangeUiVisibility(bool hide);

  // Offers.
  void AdjustContainerVisibility();
  void SetOfferPanelActive(bool active);
  void ShowContextualShopSubscription();
  void ShowSubscription();
  void ShowPacks();
  void ShowBundle();
  void ShowOwnPack(Ref<IapPackVideoView> video, Ref<IapPackView> normal, Ref<IapPackView> big);
  /// Hides the tile for no offer.
  void ShowTile(Ref<IapPackView> tile, const Shared<IapOfferData>& offer);
  void CheckVideoViews();
  static Shared<IapOfferData> FindOffer(Ref<WorldIapPack> pack);

  Ref<SceneObject> _lockedOverlayContainer;
  Ref<RectTransform> _canvasTransform;
  Ref<RectTransform> _safeAreaRectTransform;
  Ref<RectTransform> _buttonsRectTransform;  // the screen's own, which make way for the panel
  Ref<RectTransform> _backgroundTransform;
  Ref<RectTransform> _backgroundLeftEdgeTransform;
  Ref<RectTransform> _backgroundRightEdgeTransform;
  Ref<RectTransform> _lockContainerTransform;
  Ref<RectTransform> _lockRowTransform;               // the padlock and the buttons beside it
  Ref<RectTransform> _adSectionDividerRectTransform;  // is copied for each section

  Ref<RectTransform> _iapContainerRectTransform;  // the offer panel
  Ref<RectTransform> _iapContainerBackgroundRectTransform;
  Ref<SceneObject> _iapContainerBackgroundDoublePack;
  Ref<RectTransform> _iapPackViewContainerTransform;  // lies on the locked part while the panel shows
  Ref<ButtonUI> _leftSideOpenButton;
  Ref<ButtonUI> _rightSideOpenButton;
  Ref<SceneObject> _singleIapPackPanel;
  Ref<IapPackVideoView> _singleIapPackVideoView;
  Ref<IapPackView> _singleIapPackView;
  Ref<IapPackView> _singleIapPackBigView;
  Ref<SceneObject> _doubleIapPackPanel;
  Ref<IapPackVideoView> _doubleIapPackVideoView;
  Ref<IapPackView> _doubleIapPackView;
  Ref<IapPackView> _doubleIapPackBigView;
  Ref<IapPackView> _doubleBundleIapPackView;
  Ref<IapPackView> _doubleBundleSideSmallNormalIapPackView;
  Ref<IapPackView> _doubleBundleSideBigNormalIapPackView;

  Ref<RectTransform> _subscriptionUiContainerTransform;
  Ref<IapShopSubscriptionView> _subscriptionView;
  Ref<IapPackView> _singleSceneIapOfferPackView;
  Ref<Image> _singleSceneOfferIconImage;
  Ref<Image> _singleSceneOfferBackgroundImage;
  Ref<SceneObject> _contextualShopIapContainer;
  Ref<IapShopSubscriptionView> _contextualShopSubscriptionView;

  StateAction _onIapOfferPressedAction;
  StateAction _onIapBuyPressedAction;
  StateAction _onSubscribeButtonPressedAction;
  Ref<IapPackUiResources> _iapPackUiResources;
  Ref<TimelineDirectorHelper> _unlockTimelineHelper;
  Ref<TimelineDirectorHelper> _contextualShopUnlockTimelineHelper;
  Ref<TimelineDirector> _firstTimeLockedContextualShopTransitionInOverride;
  Ref<TimelineDirector> _lockedContextualShopTransitionInOverride;
  Ref<TimelineDirector> _partiallyLockedSceneTransitionInOverride;  // waits at a bookmark while the camera sweeps
  float _closeCharacterTrayThreshold = 150;                         // of the veil in view
  float _cameraAnimationSpeed = 3;                                  // world units a second
  float _cameraAnimationStartDelay = 0.5f;                          // seconds

  Shared<GameplaySession> _gameplaySession;
  Ref<GameplayState> _gameplayState;
  Ref<Camera> _uiCamera;
  Ref<StateTransitionComponent> _stateTransition;
  Ref<PropCatalogEntry> _mapEntry;
  Shared<IapOfferData> _iapOfferData;
  Shared<IapOfferData> _containingBundleOfferData;
  List<Ref<RectTransform>> _adSectionDividerRectTransformList;
  bool _isLockedOverlayActive = false;
  bool _uiCurrentlyHidden = false;
  SimpleTimer _partiallyLockedAnimationDelayTimer;
  Connection _sweepIsDue;

  FIELDS(Component, _lockedOverlayContainer, _canvasTransform, _safeAreaRectTransform, _buttonsRectTransform,
         _backgroundTransform, _backgroundLeftEdgeTransform, _backgroundRightEdgeTransform, _lockContainerTransform,
         _lockRowTransform, _adSectionDividerRectTransform, _iapContainerRectTransform,
         _iapContainerBackgroundRectTransform, _iapContainerBackgroundDoublePack, _iapPackViewContainerTransform,
         _leftSideOpenButton, _rightSideOpenButton, _singleIapPackPanel, _singleIapPackVideoView, _singleIapPackView,
         _singleIapPackBigView, _doubleIapPackPanel, _doubleIapPackVideoView, _doubleIapPackView, _doubleIapPackBigView,
         _doubleBundleIapPackView, _doubleBundleSideSmallNormalIapPackView, _doubleBundleSideBigNormalIapPackView,
         _subscriptionUiContainerTransform, _subscriptionView, _singleSceneIapOfferPackView, _singleSceneOfferIconImage,
         _singleSceneOfferBackgroundImage, _contextualShopIapContainer, _contextualShopSubscriptionView,
         _onIapOfferPressedAction, _onIapBuyPressedAction, _onSubscribeButtonPressedAction, _iapPackUiResources,
         _unlockTimelineHelper, _contextualShopUnlockTimelineHelper, _firstTimeLockedContextualShopTransitionInOverride,
         _lockedContextualShopTransitionInOverride, _partiallyLockedSceneTransitionInOverride,
         _closeCharacterTrayThreshold, _cameraAnimationSpeed, _cameraAnimationStartDelay)
};

}  // namespace Corvane::World
