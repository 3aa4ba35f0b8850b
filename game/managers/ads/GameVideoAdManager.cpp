/*
 * Sits between the screens that offer rewarded videos and the VideoAdManager that knows about
 * them. Availability comes in through OnAvailabilityChanged, is kept for each placement and passed
 * on to the subscribers, so that a late one can be told the latest state at once. ShowVideo queues
 * the dialog's state and keeps one handler until OnRewardedVideoCompletion has called or dropped
 * it. That handler doubles as the sign that a video is under way. Limits follow the remote
 * configuration whenever it changes.
 */
#include "game/managers/ads/GameVideoAdManager.h"

#include "engine/core/WhileAlive.h"
#include "game/data/remote/BackendConfiguration.h"
#include "game/managers/ads/AdStateData.h"
#include "game/managers/ads/GameAdManager.h"
#include "game/monetization/ads/VideoAdManager.h"
#include "game/platform/backend/BackendConfigurationManager.h"
#include "game/states/SceneSM.h"
#include "game/states/StateMachineManager.h"

namespace Corvane::World {

// Takes the interstitials' answer, so a store group has both kinds of ads or neither.
bool GameVideoAdManager::AreVideoAdsEnabled() { return GameAdManager::AreInterstitialsEnabled(); }

// Needs a configuration that has its _configQ and the rewarded video section, since both are
// followed without a check. None has no limits of its own and shares the config and the offer type
// of Scene.
List<VideoAdPlacementPosition<VideoAdPlacementId>> GameVideoAdManager::CreateVideoAdPlacementPositionsList(
    const Shared<BackendConfiguration>& backendConfiguration, Ref<RewardedVideoConfig> rewardedVideoConfig) {
  using enum VideoAdPlacementId;
  const auto limits = backendConfiguration->_configQ->_rewardedVideoConfiguration;
  const auto nameOf = [&](VideoAdPlacementId id) { return rewardedVideoConfig->GetRewardedVideoData(id)._offerType; };
  return {
      {None, limits->_sceneConfig, nameOf(Scene)},
      {Scene, limits->_sceneConfig, nameOf(Scene)},
      {CharacterSlot, limits->_characterSlotConfig, nameOf(CharacterSlot)},
      {CharacterCustomization, limits->_characterCustomizationConfig, nameOf(CharacterCustomization)},
      {BuilderItem, limits->_builderItemConfig, nameOf(BuilderItem)},
  };
}

GameVideoAdManager::GameVideoAdManager(const Shared<BackendConfigurationManager>& backendConfigurationManager,
                                       Shared<VideoAdManager<VideoAdPlacementId>> videoAdManager,
                                       Ref<RewardedVideoConfig> rewardedVideoConfig,
                                       Ref<StateMachineManager> stateMachineManager)
    : _videoAdManager(std::move(videoAdManager)),
      _rewardedVideoConfig(rewardedVideoConfig),
      _stateMachineManager(stateMachineManager) {
  // The empty list must be there before the delegate is registered: registering also triggers it,
  // and OnAvailabilityChanged looks the list up by the placement.
  for (const VideoAdPlacementId id : GetEnumValues<VideoAdPlacementId>()) {
    _subscribersByPlacementId.Add(id, {});
    _videoAdManager->RegisterAndTriggerVideoAvailabilityDelegate(
        id, WhileAlive(this, &GameVideoAdManager::OnAvailabilityChanged));
  }
  backendConfigurationManager->RegisterAndTriggerConfigurationChanged<BackendConfiguration>(
      this, &GameVideoAdManager::OnBackendConfigurationChanged);
}

void GameVideoAdManager::OnBackendConfigurationChanged(const Shared<BackendConfiguration>& backendConfiguration) {
  // A configuration without these sections changes nothing, and the limits set before stay in
  // force. The same goes for a single placement whose config is missing.
  if (!backendConfiguration->_configQ || !backendConfiguration->_configQ->_rewardedVideoConfiguration) return;

  const auto limits = backendConfiguration->_configQ->_rewardedVideoConfiguration;
  const auto apply = [this](VideoAdPlacementId id, const Shared<BaseVideoPlacementConfig>& config) {
    if (config) _videoAdManager->SetVideoAdPlacementConfig(id, config);
  };
  apply(VideoAdPlacementId::Scene, limits->_sceneConfig);
  apply(VideoAdPlacementId::CharacterSlot, limits->_characterSlotConfig);
  apply(VideoAdPlacementId::CharacterCustomization, limits->_characterCustomizationConfig);
  apply(VideoAdPlacementId::BuilderItem, limits->_builderItemConfig);
}

// Offering

void GameVideoAdManager::RegisterAndTriggerVideoAvailabilityDelegate(VideoAdPlacementId id, Ref<Object> objectReference,
                                                                     AvailabilityDelegate onAvailabilityChanged) {
  // With all ads forced off, the delegate hears Unavailable once and is not added to the
  // subscribers.
  if (GameAdManager::GetDeveloperMenuForceDisableAllAds()) {
    return onAvailabilityChanged({id, VideoAdAvailabilityStatus::Unavailable});
  }

  List<Shared<Subscriber>> subscribers = _subscribersByPlacementId[id];
  // Registering is also when entries whose owner is gone are swept out; until then
  // OnAvailabilityChanged passes over them.
  subscribers.RemoveAll([](const Shared<Subscriber>& subscriber) { return !subscriber->Owner; });
  subscribers.Add(MakeShared<Subscriber>(Subscriber{objectReference, onAvailabilityChanged}));
  // The subscriber is already added here, so the forced answer replaces only this first call and
  // later changes still reach it.
  if (_developerMenuForceAllAdsResponseNoFill) {
    return onAvailabilityChanged({id, VideoAdAvailabilityStatus::UnavailableDueToNoFill});
  }
  onAvailabilityChanged(_videoAdTypeDescriptorsByPlacementId[id]);
}

void GameVideoAdManager::UnregisterVideoAvailabilityDelegate(VideoAdPlacementId id, Ref<Object> objectReference) {
  List<Shared<Subscriber>> subscribers = _subscribersByPlacementId[id];
  // Takes out the first entry of this owner and stops. An owner that registered twice for a
  // placement has to unregister twice.
  for (int i = 0; i < subscribers.Count(); ++i) {
    if (subscribers[i]->Owner == objectReference) return subscribers.RemoveAt(i);
  }
}

void GameVideoAdManager::OnAvailabilityChanged(VideoAdTypeDescriptor descriptor) {
  // Stored before anyone is told, so a delegate that registers another one during the loop gets
  // the new descriptor.
  _videoAdTypeDescriptorsByPlacementId.Set(descriptor.Type, descriptor);
  const List<Shared<Subscriber>> subscribers = _subscribersByPlacementId[descriptor.Type];
  // A delegate may register or unregister while it is called, so the loop runs over a clone. The
  // check against the real list skips those removed by an earlier delegate in the same round.
  for (const auto subscriber : subscribers.Clone()) {
    if (subscriber->Owner && subscribers.Contains(subscriber)) subscriber->OnAvailabilityChanged(descriptor);
  }
}

RewardedVideoData GameVideoAdManager::GetRewardedVideoData(VideoAdPlacementId id) const {
  return _rewardedVideoConfig->GetRewardedVideoData(id);
}

int GameVideoAdManager::GetVideoCap(VideoAdPlacementId id) const { return _videoAdManager->GetCap(id); }

int GameVideoAdManager::GetCurrentVideoTriesLeft(VideoAdPlacementId id) const {
  return _videoAdManager->GetShownCount(id);
}

bool GameVideoAdManager::IsVideoPositionEnabled(VideoAdPlacementId id) const {
  // Depends on the cap and not on how many were shown. With a cap of 5 and 5 shown the position is
  // still enabled, while CanVideoBeShown compares 5 < 5 and says no.
  return !GameAdManager::GetDeveloperMenuForceDisableAllAds() && GetVideoCap(id) > 0;
}

// Showing

void GameVideoAdManager::ShowVideo(VideoAdPlacementId id, OnRewardedVideoCompletionDelegate onVideoClipCompletion,
                                   Ref<Object> onVideoCompletionTargetObject) {
  // A handler that is still held means a video is under way. The new request is dropped and its
  // delegate is not called.
  if (_onVideoClipCompletion) return;

  _stateMachineManager->QueueStateChange(SceneSM::NativeDialog::VideoAdNativeDialogState,
                                         MakeShared<RewardedVideoStateData>(id));
  // Another of the phone's dialogs has been quicker.
  if (!_stateMachineManager->IsStateQueued(SceneSM::NativeDialog::VideoAdNativeDialogState))
    return onVideoClipCompletion("", id, VideoAdStatus::NativeCancel);

  // Kept only once the dialog is surely queued. Had it been stored before a refused request, no
  // completion would come to clear it and each later video would be turned away.
  _onVideoClipCompletion = std::move(onVideoClipCompletion);
  _onVideoCompletionTargetObject = onVideoCompletionTargetObject;
  _videoCompleted = _videoAdManager->OnVideoClipCompletion.Add(this, &GameVideoAdManager::OnRewardedVideoCompletion);
}

void GameVideoAdManager::OnRewardedVideoCompletion(const Text& providerId, VideoAdPlacementId id,
                                                   VideoAdStatus status) {
  // The connection lasts for one video; ShowVideo makes a new one for the next.
  _videoCompleted.Disconnect();
  // Forgotten only afterwards: a video that was asked for inside the call would lose its handler with all the others.
  if (_onVideoCompletionTargetObject && _onVideoClipCompletion) {
    Barrier([&] { _onVideoClipCompletion(providerId, id, status); });
  }
  // Cleared even when the target object is gone and nobody was called, or else IsVideoUnderWay
  // would stay true.
  _onVideoClipCompletion = nullptr;
  _onVideoCompletionTargetObject = nullptr;
}

}  // namespace Corvane::World
