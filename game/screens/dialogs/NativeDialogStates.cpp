/*
 * Holds the native dialog layer while an ad, a video or the support centre is in front of the
 * game. The shared base closes on the plugin's cancel event, and closing means queuing a change to
 * the layer's default state. Cleanup sits in the exit handlers, so it is done whichever way the
 * state is left. The support state skips that base and queues its own departure as soon as it has
 * opened something.
 */
#include "game/screens/dialogs/NativeDialogStates.h"

#include "game/managers/ManagerSystem.h"
#include "game/managers/ads/GameVideoAdManager.h"
#include "game/monetization/ads/InterstitialAdManager.h"
#include "game/monetization/ads/VideoAdManager.h"
#include "game/platform/bridge/NativePlatformContext.h"
#include "game/platform/compliance/UserSupportManager.h"
#include "game/platform/plugins/DialogsPlugin.h"
#include "game/states/StateMachineManager.h"

namespace Corvane::World {

void NativeDialogStateComponent::OnEnter(Shared<StateData> stateData) {
  BaseState::OnEnter(stateData);
  // Lives only from enter to exit; without the disconnect there, a later cancel would queue a
  // change for a state that has already been left.
  _dialogCanceled =
      NativePlatformContext::GetDialogsPlugin()->OnNativeDialogCanceled.Add(this, &NativeDialogStateComponent::Close);
}

void NativeDialogStateComponent::OnExit() {
  _dialogCanceled.Disconnect();
  BaseState::OnExit();
}

void NativeDialogStateComponent::Close() {
  GetSceneStateMachineManager()->QueueStateChange(SceneSM::NativeDialog::DefaultState);
}

void InterstitialNativeDialogState::OnEnter(Shared<StateData> stateData) {
  NativeDialogStateComponent::OnEnter(stateData);
  // Closed before then, it shows none: nothing would hide it again.
  StopWith(Ref(this), ShowInterstitial(stateData.As<InterstitialStateData>()));
}

// The data is taken by value, so the task holds its own share of it across the two frames it
// waits.
Task<> InterstitialNativeDialogState::ShowInterstitial(Shared<InterstitialStateData> data) {
  co_await NextFrame();
  co_await NextFrame();
  ManagerSystem::Instance()->GetInterstitialAdManager()->ShowInterstitial(
      {data->SourceStateName, data->DestinationStateName});
}

void InterstitialNativeDialogState::OnExit() {
  NativeDialogStateComponent::OnExit();
  // Runs even if the state is left before the ad was asked for.
  ManagerSystem::Instance()->GetInterstitialAdManager()->HideInterstitial();
}

void VideoAdNativeDialogState::OnEnter(Shared<StateData> stateData) {
  NativeDialogStateComponent::OnEnter(stateData);
  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  const VideoAdPlacementId id = stateData.As<RewardedVideoStateData>()->VideoAdPlacementId;
  // The developer setting turns the real video off and the outcome buttons on, never both.
  const bool showsVideo = !managers->GetGameVideoAdManager()->GetDeveloperMenuShowRewardedVideoSettings();
  _deviceUi->SetActive(showsVideo);
  _outcomes->SetActive(!showsVideo);

  const auto videos = managers->GetVideoAdManager();
  // Connected before the video is asked for, so that even an immediate completion closes the
  // dialog.
  _videoCompleted = videos->OnVideoClipCompletion.Add(this, [this](auto&&...) { Close(); });
  if (showsVideo) return videos->ShowVideoClip(id);
  _pretendedVideo = id;
}

void VideoAdNativeDialogState::OnExit() {
  NativeDialogStateComponent::OnExit();
  // Disconnected before the outcome is reported, so a completion raised by that report can't call
  // Close on a state that is already leaving.
  _videoCompleted.Disconnect();
  // Counts as a cancel only if no button has chosen an outcome yet; otherwise the id is already
  // gone and nothing happens. Real videos never set it.
  EndAs(VideoAdStatus::NativeCancel);
}

void VideoAdNativeDialogState::EndAs(VideoAdStatus status) {
  // The id is emptied before the call, so coming back here through Close and the exit handler
  // finds nothing, and one pretended video gets one outcome.
  if (const auto id = std::exchange(_pretendedVideo, std::nullopt))
    ManagerSystem::Instance()->GetVideoAdManager()->DebugPretendVideo(*id, status);
}

void UserSupportState::OnEnter(Shared<StateData> stateData) {
  BaseState::OnEnter(stateData);
  const Shared<UserSupportManager> support = ManagerSystem::Instance()->GetUserSupportManager();
  support->IsMessagePending() ? support->ShowPendingMessage()
                              : support->ShowCenter(GetLayerState()->GetCurrentStateName());
  QueueStateChange(SceneSM::NativeDialog::DefaultState);
}

REGISTER(NativeDialogStateComponent)
REGISTER(InterstitialNativeDialogState)
REGISTER(VideoAdNativeDialogState, &VideoAdNativeDialogState::EndAs)
REGISTER(UserSupportState)

}  // namespace Corvane::World
