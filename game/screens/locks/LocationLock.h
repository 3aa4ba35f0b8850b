#pragma once

#include "engine/scene/Component.h"
#include "game/screens/shop/PurchaseListener.h"
#include "game/states/StateAction.h"

namespace Engine {
class Camera;
}

namespace Corvane::World {

class GameplaySession;
class GameplayState;
class IapShopCategory;
class LockedSceneOverlayComponent;
class MapComponent;
class PropCatalogEntry;
class TimelineDirector;
class WatchAdButtonUi;

/// The lock on a location and all that opens it: the overlay with its offers, renting by video, buying, and what
/// follows when it is open. It stands beside the screen, which tells it of its comings and goings and of its buttons.
class LocationLock : public Component {
 public:
  Ref<LockedSceneOverlayComponent> GetOverlay() const { return _lockedSceneOverlayComponent; }

  bool IsMapAvailable() const;
  bool IsMapOwnedOrFullyRented() const;
  bool HasMapEverBeenRented() const;

  // The screen's visit, in this order. All but the last may come often.
  void ShowLockedOverlay();
  /// Before the screen comes to the front. The session knows already whether the map is still locked.
  void PrepareOffers();
  /// Opens what was asked for in the tray, and the builder in a location that has just been unlocked.
  void OnTransitionInCompleted();
  void OnUpdate();
  void OnExit();

  /// By the overlay, as its unlocking sequence begins.
  void OnMapUnlocked();

  // Buttons. The overlay can be reached beside an open tray, which closes for whatever opens.
  void OnExploreIapShopButtonPressed();
  void OnIapShopButtonPressed();
  void OnIapOfferCreativeClickAction(const ActionData& data);
  void OnIapPackBuyButtonPressed(const ActionData& data);
  void OnSubscribeButtonPressed();
  void OnSubscriptionOfferCreativeClickAction();
  void OnIapPackBuyPressedInCharacterTray();
  void OnIapOfferCreativePressedInCharacterTray();

 private:
  Ref<PropCatalogEntry> GetMapEntry() const;
  Shared<GameplaySession> GetSession() const;
  Ref<MapComponent> GetMap() const;

  void InitOverlay(bool skipTransition);
  void OnRewardedVideoCompleted(bool success);
  void IapPurchaseConfirmed(const Shared<IapOfferData>& offer);
  void QueueSubscriptionActivatedPopupState();
  void TryPurchaseIapAfterTrayClosed();
  void TryOpenIapDetailedView();
  void FinishUnlocking();
  /// None for anything else.
  static Shared<IapOfferData> ToOffer(const ActionData& data);

  Ref<GameplayState> _screen;
  Ref<Camera> _uiCamera;
  Ref<SceneObject> _buttonsParent;
  Ref<SceneObject> _actionsPanel;
  Ref<LockedSceneOverlayComponent> _lockedSceneOverlayComponent;
  Ref<WatchAdButtonUi> _watchADButton;
  Ref<TimelineDirector> _builderSceneUnlockedTimeline;
  Ref<IapShopCategory> _narrativeShopCategory;
  Ref<IapShopCategory> _builderShopCategory;

  PurchaseListener _purchases;
  bool _shouldClearBadgeAndOpenBuilder = false;  // from the unlock until the screen is fully in front
  bool _purchaseIapAfterTrayClosed = false;
  bool _enterIapDetailedViewAfterTrayClosed = false;

  FIELDS(Component, _screen, _uiCamera, _buttonsParent, _actionsPanel, _lockedSceneOverlayComponent, _watchADButton,
         _builderSceneUnlockedTimeline, _narrativeShopCategory, _builderShopCategory)
};

}  // namespace Corvane::World
