#pragma once

#include <functional>
#include <optional>

#include "game/presentation/BaseState.h"
#include "game/screens/gameplay/StopButtonLocator.h"
#include "game/screens/shop/IapShopStateData.h"
#include "game/screens/shop/PurchaseListener.h"
#include "game/screens/worldmap/WorldMapStateData.h"
#include "game/util/SimpleTimer.h"

namespace Corvane::World {

class BuildingComponent;
class GameplaySession;
class PlayerTouchManager;
class PropCatalogEntry;
class TimelineDirector;
class TooltipUiController;
class WorldMapComponent;
struct BuildingStatus;

/// The screen on which the player chooses where to go. The map is one prop, in a session of its own; the buttons and
/// some buildings open dialogs over it.
class WorldMapState : public BaseState, public IStopButtonLocatorProvider {
 public:
  /// A transition out for one location, in place of the zoom.
  struct FadeInTransitionOverride : Record {
    std::string _mapId;
    Ref<TimelineDirector> _timelineDirector;

    FIELDS(Record, _mapId, _timelineDirector)
  };

  static constexpr const char* WorldMapPropCatalogEntryId = "WorldMap";

  Shared<GameplaySession> GetGameplaySession() const { return _gameplaySession; }
  Ref<WorldMapComponent> GetWorldMapComponent() const { return _worldMapComponent; }
  float GetZoomInDuration() const { return _zoomInDurationOverride.value_or(_zoomInDuration); }

  bool ShouldShowLimitedTimeGiftPopup() const;

  void RefreshBuildingsLockedStatus();
  /// Builds the map anew.
  void AfterWorldReset() { QueueStateChange(SceneSM::Base::WorldMapState); }

 protected:
  void OnEnter(Shared<StateData> stateData) override;
  void OnExit() override;
  void OnWillBringToFront() override;
  void OnTransitionInStarted() override;
  void OnTransitionInCompleted() override;
  void OnTransitionOutStarted() override;
  void OnDidSendToBack() override;
  void OnBackButtonPressed() override;
  void OnResume() override;
  void OnUpdate() override;

 private:
  Ref<StopButtonLocator> GetStopButtonLocator() const override { return _stopButtonLocator; }
  using Buildings = List<Ref<BuildingComponent>>;

  /// A pan from the leftmost of some buildings to the rightmost, in which each gets its turn.
  struct Reveal {
    void (BuildingComponent::*Action)();
    std::function<void()> OnComplete = nullptr;
    std::optional<float> StopX = std::nullopt;  // in place of the last building's
    bool SkipsInitialPan = false;               // the one that leads to the first building
    float MaxDuration = 8;                      // seconds
    float TriggerOffset = 0;                    // units; below 0 a building's turn comes before the camera does
  };

  /// The banner with the privacy policy shows in the sessions before this one.
  static constexpr int FirstSessionWithoutPrivacyPolicy = 3;

  // The map and its camera.
  void HookTimers();
  void SpawnMap();
  void PlaceCamera();
  void FollowStateData(const WorldMapStateData& data);
  static BuildingStatus GetStatusOf(Ref<BuildingComponent> building);
  void StartCameraZoomInAnimation();
  void StartCameraZoomOutAnimation();

  // What it shows by itself.
  void PlayWhatIsDue();
  bool TryPlayReveal();
  bool TryCelebratePurchase(const Text& mapId);
  void SkipGradualReleaseReveal();
  void RevealNewBuildings();
  void RevealUnlockedBuildings();
  void RevealReleasedBuildings();
  void MakeAvailable(const Buildings& buildings);
  void PlayFirstTour();
  void SettleOnHome();
  void TapHomeForPlayer();
  /// Takes the place of the next transition in. Sorts the list.
  void AnimateThroughBuildings(const ReadOnlyList<Ref<BuildingComponent>>& buildings, const Reveal& reveal);
  void PanCameraTo(float x, float duration, std::function<void()> onComplete);
  /// When, from 0 to 1, a pan has come so far.
  static float GetTimeForCurveValue(float value);

  // Where taps lead.
  void OnBuildingClicked(Ref<BuildingComponent> building);
  void EnterBuilding(Ref<BuildingComponent> building);
  void QueueGameplayStateChange(Ref<PropCatalogEntry> map);
  void QueueCharacterSelectorState(const Text& entryPoint);
  void OnSettingsButtonClicked();
  void OnCharacterSelectorButtonClicked() { QueueCharacterSelectorState("map-button"); }
  void OnIapShopButtonClicked() { QueueIapShopState("map-button", ShopSection::None); }
  void OnParentalGateSuccess();

  // The banner.
  void TryShowTooltipWithDelay();
  void TryShowTooltip();
  void TryShowFeaturedTooltip();
  void OnTooltipDailyGiftBannerClicked() { FollowTooltip(ShopSection::DailyGifts); }
  void OnTooltipSubscriptionBannerClicked();
  void OnTooltipIapPackBannerClicked() { FollowTooltip(ShopSection::Packs); }
  void FollowTooltip(ShopSection section);
  void QueueIapShopState(const Text& entryPoint, ShopSection section);

  // What pops up by itself.
  bool IsAlone() const;
  void SubscribeToPopups();
  void TryClaimLimitedTimeGift();
  void TryShowRateUsPopUp();
  void TryQueueUserSupportMessagePendingPopup();
  void OnSupportMessagePendingChanged(bool isPending);

  Ref<Camera> _worldCamera;
  Ref<Camera> _uiCamera;
  Ref<PlayerTouchManager> _touchManager;
  float _zoomInDuration = 0.6f;                        // seconds, also of the way out
  float _cameraZoomOrthographicSizeMultiplier = 0.5f;  // the view at a building, against the usual one
  List<FadeInTransitionOverride> _fadeInTransitionOverrides;
  List<Ref<Transform>> _cameraLocatorsToClamp;  // marks for the camera, which a wide screen moves inwards
  Ref<StopButtonLocator> _stopButtonLocator;
  Ref<SceneObject> _privacyPolicy;
  Ref<SceneObject> _supportMessagePendingNotificationBadge;
  Ref<TimelineDirector> _newBuildingsFtueTransitionInTimeline;  // pauses itself, and is resumed when a reveal ends
  float _cameraAnimationBuildingsPopupSpeed = 20;               // units per second
  Ref<TooltipUiController> _tooltipUi;
  float _tooltipDelay = 1;  // seconds after the transition in
  Ref<IapShopCategory> _featuredIapShopCategory;

  Shared<GameplaySession> _gameplaySession;
  Ref<WorldMapComponent> _worldMapComponent;
  List<std::string> _characterIdsOnEnter;
  std::optional<float> _zoomInDurationOverride;
  bool _isUsedAsDeepLinkTransitionProxy = false;  // until the linked dialog is in front
  bool _isNextStateSettings = false;
  bool _hasShownWhatIsDue = true;  // since it last came to the front
  SimpleTimer _spawnBuildingTimer;
  SimpleTimer _tooltipShowDelayTimer;
  SimpleTimer _ftueAutoEnterHomeTimer;
  PurchaseListener _purchases;
  Connection _buildingClicked;
  Connection _supportMessagePending;

  FIELDS(BaseState, _worldCamera, _uiCamera, _touchManager, _zoomInDuration, _cameraZoomOrthographicSizeMultiplier,
         _fadeInTransitionOverrides, _cameraLocatorsToClamp, _stopButtonLocator, _privacyPolicy,
         _supportMessagePendingNotificationBadge, _newBuildingsFtueTransitionInTimeline,
         _cameraAnimationBuildingsPopupSpeed, _tooltipUi, _tooltipDelay, _featuredIapShopCategory)
};

}  // namespace Corvane::World
