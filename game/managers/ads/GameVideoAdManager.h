#pragma once

#include <functional>

#include "engine/core/Event.h"
#include "engine/core/OrderedMap.h"
#include "game/data/unlocks/RewardedVideoConfig.h"
#include "game/monetization/ads/VideoAdTypes.h"
#include "game/states/SceneStateMachine.h"

namespace Corvane::Enterprise {
class BackendConfigurationManager;
template <class Placement>
class VideoAdManager;
}  // namespace Corvane::Enterprise

namespace Corvane::World {

struct BackendConfiguration;

/// Tells the buttons that offer a rewarded video whether there is one, shows it, and hands the outcome to the one that
/// asked.
class GameVideoAdManager : public SharedObject {
 public:
  using VideoAdTypeDescriptor = Enterprise::VideoAdTypeDescriptor<VideoAdPlacementId>;
  using AvailabilityDelegate = std::function<void(VideoAdTypeDescriptor)>;
  using OnRewardedVideoCompletionDelegate =
      std::function<void(const Text& providerId, VideoAdPlacementId, VideoAdStatus)>;

  struct Subscriber {
    Ref<Object> Owner;
    AvailabilityDelegate OnAvailabilityChanged;
  };

  /// By the store group. Where they aren't, there is no such manager: ask this first.
  static bool AreVideoAdsEnabled();
  static List<VideoAdPlacementPosition<VideoAdPlacementId>> CreateVideoAdPlacementPositionsList(
      const Shared<BackendConfiguration>& backendConfiguration, Ref<RewardedVideoConfig> rewardedVideoConfig);

  GameVideoAdManager(const Shared<BackendConfigurationManager>& backendConfigurationManager,
                     Shared<VideoAdManager<VideoAdPlacementId>> videoAdManager,
                     Ref<RewardedVideoConfig> rewardedVideoConfig, Ref<StateMachineManager> stateMachineManager);

  /// The delegate is called at once and then at every change, until it is unregistered or its object is gone.
  void RegisterAndTriggerVideoAvailabilityDelegate(VideoAdPlacementId id, Ref<Object> objectReference,
                                                   AvailabilityDelegate onAvailabilityChanged);
  void UnregisterVideoAvailabilityDelegate(VideoAdPlacementId id, Ref<Object> objectReference);

  /// Opens the video's dialog. The delegate hears the outcome once, unless the object is gone by then. While another
  /// video is on its way, nothing happens.
  void ShowVideo(VideoAdPlacementId id, OnRewardedVideoCompletionDelegate onVideoClipCompletion,
                 Ref<Object> onVideoCompletionTargetObject);
  bool IsVideoUnderWay() const { return bool(_onVideoClipCompletion); }

  RewardedVideoData GetRewardedVideoData(VideoAdPlacementId id) const;
  int GetVideoCap(VideoAdPlacementId id) const;
  /// Despite its name, how many were shown today.
  int GetCurrentVideoTriesLeft(VideoAdPlacementId id) const;
  bool CanVideoBeShown(VideoAdPlacementId id) const { return GetCurrentVideoTriesLeft(id) < GetVideoCap(id); }
  bool IsVideoPositionEnabled(VideoAdPlacementId id) const;

  // For the developer menu.
  bool GetDeveloperMenuForceAllAdsResponseNoFill() const { return _developerMenuForceAllAdsResponseNoFill; }
  void SetDeveloperMenuForceAllAdsResponseNoFill(bool force) { _developerMenuForceAllAdsResponseNoFill = force; }
  bool GetDeveloperMenuForceAutoCompleteAllAds() const { return _developerMenuForceAutoCompleteAllAds; }
  void SetDeveloperMenuForceAutoCompleteAllAds(bool force) { _developerMenuForceAutoCompleteAllAds = force; }
  /// Whether the dialog of a video shows none, and asks how it should end.
  bool GetDeveloperMenuShowRewardedVideoSettings() const { return _developerMenuShowRewardedVideoSettings; }
  void SetDeveloperMenuShowRewardedVideoSettings(bool show) { _developerMenuShowRewardedVideoSettings = show; }
  auto GetDeveloperMenuSubscribersByPlacementId() const { return _subscribersByPlacementId; }

 private:
  void OnAvailabilityChanged(VideoAdTypeDescriptor descriptor);
  void OnRewardedVideoCompletion(const Text& providerId, VideoAdPlacementId id, VideoAdStatus status);
  void OnBackendConfigurationChanged(const Shared<BackendConfiguration>& backendConfiguration);

  Shared<VideoAdManager<VideoAdPlacementId>> _videoAdManager;
  Ref<RewardedVideoConfig> _rewardedVideoConfig;
  Ref<StateMachineManager> _stateMachineManager;
  OrderedMap<VideoAdPlacementId, List<Shared<Subscriber>>> _subscribersByPlacementId;
  OrderedMap<VideoAdPlacementId, VideoAdTypeDescriptor> _videoAdTypeDescriptorsByPlacementId;
  OnRewardedVideoCompletionDelegate _onVideoClipCompletion;
  Ref<Object> _onVideoCompletionTargetObject;
  Connection _videoCompleted;
  bool _developerMenuForceAllAdsResponseNoFill = false;
  bool _developerMenuForceAutoCompleteAllAds = false;
  bool _developerMenuShowRewardedVideoSettings = false;
};

}  // namespace Corvane::World
