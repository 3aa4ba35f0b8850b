/*
 * Runs a button that offers a rewarded video, from showing the offer to handing the result to
 * whoever registered it. Init has to come before Register, which takes the managers from it. From
 * then on, availability reports and taps meet in two shared fields: the last availability and the
 * spinner state. A tap with no video at hand starts a short wait, which can end with a video
 * arriving, with the timer running out or with the network going away. ChangeSpinnerState keeps
 * the spinner objects and the wait timer in step, so state changes go through it.
 */
#include "game/screens/ads/WatchAdButtonUi.h"

#include "engine/core/Clock.h"
#include "engine/scene/Transform.h"
#include "game/analytics/events/VideoOfferEvents.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/ads/GameVideoAdManager.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/presentation/PresentationSystem.h"
#include "game/presentation/widgets/IButton.h"
#include "game/screens/recording/VideoRecorderManager.h"
#include "game/states/StateMachineManager.h"

namespace Corvane::World {

// Hiding the button and tapping it both call this whether or not a message was played, hence the
// check for a valid player.
void TryAgainMessageComponent::StopPlaying() {
  if (_timelineDirector->IsPlayerValid()) _timelineDirector->Stop();
}

void TryAgainMessageComponent::PlayTryAgainTimeline() { _timelineDirector->GetPlayer()->PlayBookmark("TryAgain"); }

void TryAgainMessageComponent::PlayTryLaterTimeline() { _timelineDirector->GetPlayer()->PlayBookmark("TryLater"); }

void WatchAdSpinnerUi::Update() {
  // A quarter turn per second whatever the frame rate: a frame of 0.1 s turns each wheel by 9
  // degrees, about 0.157 radians.
  const float radians = glm::radians(90 * Clock::GetDeltaTime());
  _bigSpinner->SetLocalRotation(_bigSpinner->GetLocalRotation() * glm::angleAxis(-radians, Vector3(0, 0, 1)));
  _smallSpinner->SetLocalRotation(_smallSpinner->GetLocalRotation() * glm::angleAxis(radians, Vector3(0, 0, 1)));
}

// Looked up by the present _placementId on each call, so a changed placement shows in the next
// event.
RewardedVideoData WatchAdButtonUi::GetLabels() const { return _gameVideoAdManager->GetRewardedVideoData(_placementId); }

// Works for offer events whose Create takes these four arguments. ShowVideo calls it before the
// video starts, to hold on to the offer as it stood then.
template <class OfferEvent>
OfferEvent WatchAdButtonUi::Describe() const {
  const RewardedVideoData labels = GetLabels();
  return OfferEvent::Create(labels._offerType, labels._offerGroupType, _currentGameStateName,
                            MakeShared<VideoDescriptionData>(_sceneId, _itemId));
}

void WatchAdButtonUi::Init(Shared<GameVideoAdManager> gameVideoAdManager,
                           Ref<StateMachineManager> stateMachineManager) {
  _gameVideoAdManager = gameVideoAdManager;
  _stateMachineManager = stateMachineManager;
  // Update feeds this timer only while the button is registered, so an unregistered button never
  // reaches the message.
  _timerCompleted = _showTryAgainMessageTimer.OnComplete.Add(this, &WatchAdButtonUi::ShowTryLaterMessage);
  // Coming back to the screen counts as a new showing: when the state in front bears the
  // registered name, the show event is tried again.
  _waterfallStateChange = stateMachineManager->OnWaterfallStateChange.Add(
      this, [this](const auto&, const auto&, const auto&, const auto& front, const auto&) {
        if (_isRegistered && front && _currentGameStateName == front->GetName()) TrySendOnBecameVisibleEvent();
      });
}

void WatchAdButtonUi::Register(VideoAdPlacementId placement, OnRewardedVideoCompleted onRewardedVideoCompleted,
                               OnCanShowVideoChanged onCanShowVideoChanged, Text sceneId, Text itemId) {
  // Needs Init first and a current state on layer 0, since both are dereferenced here. The name
  // becomes the entry screen in the analytics events.
  Register(_stateMachineManager->GetCurrentState(0)->GetName(), placement, std::move(onRewardedVideoCompleted),
           std::move(onCanShowVideoChanged), std::move(sceneId), std::move(itemId));
}

void WatchAdButtonUi::Register(Text gameStateName, VideoAdPlacementId placement,
                               OnRewardedVideoCompleted onRewardedVideoCompleted,
                               OnCanShowVideoChanged onCanShowVideoChanged, Text sceneId, Text itemId) {
  // To change the item, the screen or the callbacks, the owner has to call Unregister first.
  if (_isRegistered) return;

  _sceneId = std::move(sceneId);
  _itemId = std::move(itemId);
  _currentGameStateName = std::move(gameStateName);
  // The field outlives Unregister, so a later None reuses the placement that was set last.
  if (placement != VideoAdPlacementId::None) _placementId = placement;
  _onRewardedVideoCompleted = std::move(onRewardedVideoCompleted);
  // Copied, not moved like its neighbours, because the parameter is tested and called again below.
  _onCanShowVideoChanged = onCanShowVideoChanged;

  const bool canShow = IsPlacementEnabled();
  // IsPlacementEnabled is false without a manager, so the manager can be dereferenced inside this
  // branch.
  if (canShow) {
    _clicked = GetButton().OnClicked.Add(this, &WatchAdButtonUi::OnButtonClick);
    // The fields above are filled first, so a report that arrives during this call already finds
    // the screen name and the callbacks.
    _gameVideoAdManager->RegisterAndTriggerVideoAvailabilityDelegate(
        _placementId, this, [this](const auto& descriptor) { OnAvailabilityChanged(descriptor.Availability); });
    _isRegistered = true;
  }
  // With an availability callback, no show event is sent from here. Without one, the button
  // reports its own showing.
  ShowWatchAdButton(canShow, !onCanShowVideoChanged);
  if (onCanShowVideoChanged) onCanShowVideoChanged(canShow);
}

void WatchAdButtonUi::Unregister() {
  ShowWatchAdButton(false, false);
  StopListening();
}

void WatchAdButtonUi::StopListening() {
  // The exchange lets Unregister and Destroyed follow each other and disconnect just once. A
  // button that never registered returns here, before it touches a manager it may not have.
  if (!std::exchange(_isRegistered, false)) return;
  _clicked.Disconnect();
  _gameVideoAdManager->UnregisterVideoAvailabilityDelegate(_placementId, this);
}

bool WatchAdButtonUi::CanOffer() const { return _isRegistered && ManagerSystem::Instance()->IsNetworkAvailable(); }

IButton& WatchAdButtonUi::GetButton() const {
  IButton* button = dynamic_cast<IButton*>(&*_buttonComponent);
  if (!button) throw InvalidCastError();
  return *button;
}

bool WatchAdButtonUi::GetInteractable() const { return GetButton().GetInteractable(); }

void WatchAdButtonUi::SetInteractable(bool interactable) { GetButton().SetInteractable(interactable); }

void WatchAdButtonUi::Update() {
  if (!_isRegistered) return;
  _showTryAgainMessageTimer.Update(Clock::GetDeltaTime());
  // Going offline ends a wait for a video to load without any message. The spinner of a video
  // under way is left alone.
  if (_spinnerState == SpinnerState::ActiveDueToNoFill && !ManagerSystem::Instance()->IsNetworkAvailable())
    ChangeSpinnerState(SpinnerState::Hidden);
}

void WatchAdButtonUi::Destroyed() { StopListening(); }

bool WatchAdButtonUi::IsPlacementEnabled() const {
  return _gameVideoAdManager && _gameVideoAdManager->IsVideoPositionEnabled(_placementId);
}

void WatchAdButtonUi::ShowWatchAdButton(bool show, bool sendShowEvent) {
  if (show && sendShowEvent) TrySendOnBecameVisibleEvent();
  if (!show) {
    // The message and the spinner are cleared before the object is switched off, and the wait
    // timer stops with the spinner, so no late message follows.
    _tryAgainMessageComponent->StopPlaying();
    ChangeSpinnerState(SpinnerState::Hidden);
  }
  GetOwner()->SetActive(show);
}

void WatchAdButtonUi::TrySendOnBecameVisibleEvent() {
  // Lets one call per frame through. In frame 120 the first call swaps the older number for 120
  // and goes on; a second gets 120 back and returns.
  if (std::exchange(_frameCountOfLastShowEventSent, Clock::GetFrameCount()) == Clock::GetFrameCount()) return;

  // UnavailableDueToNoFill matches neither branch, so it posts nothing, though the frame is used
  // up.
  if (_currentVideoAdAvailabilityStatus == VideoAdAvailabilityStatus::Available) {
    Describe<VideoOffersShow>().Post();
  } else if (_currentVideoAdAvailabilityStatus == VideoAdAvailabilityStatus::Unavailable) {
    const RewardedVideoData labels = GetLabels();
    NoVideoOffersShow::Create(labels._offerType, labels._offerGroupType, _currentGameStateName).Post();
  }
}

void WatchAdButtonUi::OnAvailabilityChanged(VideoAdAvailabilityStatus availability) {
  // Stored before the switch, because the show event sent from there reads it.
  _currentVideoAdAvailabilityStatus = availability;
  switch (availability) {
    case VideoAdAvailabilityStatus::UnavailableDueToNoFill:
      // The spinner is not touched, so a tap that is already waiting keeps its time.
      return ShowWatchAdButton(true, true);
    case VideoAdAvailabilityStatus::Unavailable:
      ChangeSpinnerState(SpinnerState::Hidden);
      return ShowWatchAdButton(IsPlacementEnabled(), !_onCanShowVideoChanged);
    case VideoAdAvailabilityStatus::Available:
      // A video came while a tap was waiting. It does not start by itself: the message invites
      // another tap. The elapsed time loses its fraction, so 2.7 is posted as 2.
      if (_spinnerState == SpinnerState::ActiveDueToNoFill) {
        const RewardedVideoData labels = GetLabels();
        VideoOffersNoFillLoaded::Create(labels._offerType, labels._offerGroupType,
                                        static_cast<int64_t>(Clock::GetRealTime() - _timeOfSpinnerShow),
                                        _currentGameStateName, MakeShared<VideoDescriptionData>(_sceneId, _itemId))
            .Post();
        _tryAgainMessageComponent->PlayTryAgainTimeline();
      }
      return ChangeSpinnerState(SpinnerState::Hidden);
  }
}

void WatchAdButtonUi::OnButtonClick() {
  // TryToManuallyTriggerButtonOrFallback gets here without the click connection, so the button may
  // be unregistered.
  if (!_isRegistered) return;

  _tryAgainMessageComponent->StopPlaying();
  // A tap during the wait gives it the full delay again: taps at 0 and 2 seconds bring the message
  // at 5. _timeOfSpinnerShow still holds the first tap.
  if (_spinnerState == SpinnerState::ActiveDueToNoFill) _showTryAgainMessageTimer.Start(TryAgainDelay, false);
  // While any spinner is up, a tap posts no click event and starts no second video.
  if (_spinnerState != SpinnerState::Hidden) return;

  Describe<VideoOffersClick>().Post();
  if (_gameVideoAdManager->GetDeveloperMenuForceAutoCompleteAllAds()) {
    // The copy keeps the function alive if the callback registers the button anew and so replaces
    // the field.
    const OnRewardedVideoCompleted completed = _onRewardedVideoCompleted;
    return completed(true);
  }
  if (!ManagerSystem::Instance()->IsNetworkAvailable()) return ShowNoInternet();
  if (_currentVideoAdAvailabilityStatus == VideoAdAvailabilityStatus::Available &&
      _gameVideoAdManager->CanVideoBeShown(_placementId))
    return ShowVideo();

  // An available video that cannot be shown right now also falls through to the wait, but without
  // the no-fill event.
  if (_currentVideoAdAvailabilityStatus == VideoAdAvailabilityStatus::UnavailableDueToNoFill)
    Describe<VideoOffersNoFill>().Post();
  ChangeSpinnerState(SpinnerState::ActiveDueToNoFill);
}

void WatchAdButtonUi::ShowNoInternet() {
  const RewardedVideoData labels = GetLabels();
  NoVideoOffersNoInternet::Create(labels._offerType, labels._offerGroupType, _currentGameStateName).Post();
  if (_openNoInternetStateAction.IsValid())
    PresentationSystem::Instance()->GetStateActionManager()->Invoke(_openNoInternetStateAction);
  OnNoInternetConnectionShown.Raise();
}

void WatchAdButtonUi::ShowVideo() {
  // Another button's video, asked for by a second finger, would leave this one waiting for ever.
  if (_gameVideoAdManager->IsVideoUnderWay()) return;

  // Set before the listeners and the video run, so that further taps are dropped from here on.
  ChangeSpinnerState(SpinnerState::ActiveDueToWaitingForVideoCompletion);
  OnBeforeShowVideo.Raise();
  if (const Ref<VideoRecorderManager> recorder = VideoRecorderManager::Instance()) recorder->HandleStopButtonClicked();

  // The offer is taken along: by the video's end a list may have given this button to another one.
  const auto finished = [this, complete = Describe<VideoOffersComplete>(), completed = _onRewardedVideoCompleted](
                            const Text& providerId, VideoAdPlacementId, VideoAdStatus status) {
    using Reason = FailVideoOffersData::FailReasonEnum;
    if (status == VideoAdStatus::Success) {
      complete.Post();
    } else {
      // The last arm takes every status not named here, so a new one would be posted as
      // EngineTimeout.
      const Reason reason = status == VideoAdStatus::NoReward       ? Reason::NoReward
                            : status == VideoAdStatus::NativeCancel ? Reason::NativeCancel
                                                                    : Reason::EngineTimeout;
      VideoOffersFail::Create(complete.OfferType, complete.OfferGroupType, complete.EntryScreen,
                              MakeShared<FailVideoOffersData>(providerId, reason))
          .Post();
    }
    // The state may have moved on during the video: a report may have hidden the spinner, and a
    // later tap may have begun a new wait, which must keep its timer.
    if (_spinnerState == SpinnerState::ActiveDueToWaitingForVideoCompletion) ChangeSpinnerState(SpinnerState::Hidden);
    // Comes last, so the owner finds the events posted and the spinner settled, and may register
    // the button again.
    completed(status == VideoAdStatus::Success);
  };
  _gameVideoAdManager->ShowVideo(_placementId, finished, this);
}

void WatchAdButtonUi::ChangeSpinnerState(SpinnerState state) {
  // Entering the same state again changes nothing, not even the timer or the start time. That is
  // why OnButtonClick restarts the timer itself.
  if (std::exchange(_spinnerState, state) == state) return;

  const bool isShown = state != SpinnerState::Hidden;
  for (const Ref<SceneObject>& spinner : _spinner) spinner->SetActive(isShown);
  for (const Ref<SceneObject>& overlay : _dimmedOverlay) overlay->SetActive(isShown);
  if (isShown) _timeOfSpinnerShow = Clock::GetRealTime();

  // The timer runs in this state alone; a video that is playing has no time limit here.
  if (state == SpinnerState::ActiveDueToNoFill) {
    _showTryAgainMessageTimer.Start(TryAgainDelay, false);
  } else {
    _showTryAgainMessageTimer.Stop();
  }
}

void WatchAdButtonUi::ShowTryLaterMessage() {
  _tryAgainMessageComponent->PlayTryLaterTimeline();
  // Hiding the spinner does not stop the timeline, so the message plays on after it.
  ChangeSpinnerState(SpinnerState::Hidden);
  OnTryAgainMessageShown.Raise();
}

REGISTER(TryAgainMessageComponent)
REGISTER(WatchAdSpinnerUi)
REGISTER(WatchAdButtonUi, &WatchAdButtonUi::TryToManuallyTriggerButtonOrFallback)

}  // namespace Corvane::World
