#pragma once

#include <functional>

#include "engine/scene/Component.h"
#include "game/data/unlocks/RewardedVideoConfig.h"
#include "game/monetization/ads/VideoAdTypes.h"
#include "game/states/StateAction.h"
#include "game/util/SimpleTimer.h"

namespace Corvane::World {

class GameVideoAdManager;
class IButton;
class TimelineDirector;

/// The bubble beside a video button, which says that a video has come by now, or that none will.
class TryAgainMessageComponent : public Component {
 public:
  void StopPlaying();
  void PlayTryAgainTimeline();
  void PlayTryLaterTimeline();

 private:
  Ref<TimelineDirector> _timelineDirector;

  FIELDS(Component, _timelineDirector)
};

/// Two wheels that turn against each other.
class WatchAdSpinnerUi : public Component {
 protected:
  void Update() override;

 private:
  Ref<Transform> _bigSpinner;
  Ref<Transform> _smallSpinner;

  FIELDS(Component, _bigSpinner, _smallSpinner)
};

/// Offers something for a rewarded video. Its owner calls Init, registers it while the offer stands, and hears how the
/// video ended. It shows and hides its own object.
class WatchAdButtonUi : public Component {
 public:
  using OnRewardedVideoCompleted = std::function<void(bool shouldReceiveReward)>;
  using OnCanShowVideoChanged = std::function<void(bool canShowVideo)>;
  enum class SpinnerState { Hidden, ActiveDueToNoFill, ActiveDueToWaitingForVideoCompletion };

  /// Seconds that a tap waits for a video to load.
  static constexpr float TryAgainDelay = 3;

  Event<> OnBeforeShowVideo;
  Event<> OnNoInternetConnectionShown;
  Event<> OnTryAgainMessageShown;

  /// Without a manager, as in a store group that has no videos, it never shows.
  void Init(Shared<GameVideoAdManager> gameVideoAdManager, Ref<StateMachineManager> stateMachineManager);

  /// For the screen on the Base layer. `None` keeps the authored placement, and the second callback may be empty. Where
  /// the placement is switched off, the button stays unregistered. Does nothing while it is registered.
  void Register(VideoAdPlacementId placement, OnRewardedVideoCompleted onRewardedVideoCompleted,
                OnCanShowVideoChanged onCanShowVideoChanged, Text sceneId, Text itemId);
  void Register(Text gameStateName, VideoAdPlacementId placement, OnRewardedVideoCompleted onRewardedVideoCompleted,
                OnCanShowVideoChanged onCanShowVideoChanged, Text sceneId, Text itemId);
  /// A video that is under way still reports to the callback for which it was started.
  void Unregister();
  bool IsRegistered() const { return _isRegistered; }
  /// False offline, and where the server has switched the placement off: then a padlock stands in its stead.
  bool CanOffer() const;

  void TryToManuallyTriggerButtonOrFallback() { OnButtonClick(); }
  void SetVideoAdPlacementId(VideoAdPlacementId placement) { _placementId = placement; }
  SpinnerState GetSpinnerState() const { return _spinnerState; }

  /// Throws InvalidCastError when the authored component is no button.
  IButton& GetButton() const;
  bool GetInteractable() const;
  void SetInteractable(bool interactable);

 protected:
  void Update() override;
  void Destroyed() override;

 private:
  bool IsPlacementEnabled() const;
  void StopListening();
  void ShowWatchAdButton(bool show, bool sendShowEvent);
  void TrySendOnBecameVisibleEvent();
  void OnAvailabilityChanged(VideoAdAvailabilityStatus availability);
  void OnButtonClick();
  void ShowNoInternet();
  void ShowVideo();
  void ChangeSpinnerState(SpinnerState state);
  void ShowTryLaterMessage();

  RewardedVideoData GetLabels() const;
  template <class OfferEvent>
  OfferEvent Describe() const;

  Ref<Component> _buttonComponent;
  List<Ref<SceneObject>> _spinner;
  List<Ref<SceneObject>> _dimmedOverlay;
  Ref<TryAgainMessageComponent> _tryAgainMessageComponent;
  StateAction _openNoInternetStateAction;
  VideoAdPlacementId _placementId = VideoAdPlacementId::None;

  Shared<GameVideoAdManager> _gameVideoAdManager;
  Ref<StateMachineManager> _stateMachineManager;
  bool _isRegistered = false;
  Text _currentGameStateName;
  Text _sceneId;
  Text _itemId;
  OnRewardedVideoCompleted _onRewardedVideoCompleted;
  OnCanShowVideoChanged _onCanShowVideoChanged;
  VideoAdAvailabilityStatus _currentVideoAdAvailabilityStatus = VideoAdAvailabilityStatus::Unavailable;
  SpinnerState _spinnerState = SpinnerState::Hidden;
  double _timeOfSpinnerShow = 0;  // real time
  int _frameCountOfLastShowEventSent = -1;
  SimpleTimer _showTryAgainMessageTimer;
  Connection _waterfallStateChange;
  Connection _clicked;
  Connection _timerCompleted;

  FIELDS(Component, _buttonComponent, _spinner, _dimmedOverlay, _tryAgainMessageComponent, _openNoInternetStateAction,
         _placementId)
};

}  // namespace Corvane::World
