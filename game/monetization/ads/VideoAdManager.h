#pragma once

#include <functional>
#include <optional>

#include "engine/core/DateTime.h"
#include "engine/core/Event.h"
#include "engine/core/List.h"
#include "engine/core/Log.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Ref.h"
#include "game/monetization/ads/VideoAdPlacement.h"

namespace Corvane::Enterprise {

class AdLabelManager;
class BackendConfigurationManager;
class IAdPlugin;
class IAppSession;
class IAppTiming;
class IDialogsPlugin;
class IPreferences;
class IVideoAdPlugin;
struct CommonBackendConfiguration;

/// All of VideoAdManager that doesn't depend on the game's placements, which are numbers here.
class VideoAdManagerBase : public SharedObject {
 public:
  /// A new player is left alone until enough sessions or enough time have passed.
  bool IsInitialConditionMet();
  /// Whether the phone has a video loaded.
  bool IsReady() const { return _isVideoLoaded; }
  /// Once in the life of the installation. From then on every start loads one by itself.
  void TryLoadFirstRewardedVideoAd();

 protected:
  using Listener = std::function<void(VideoAdAvailabilityStatus, VideoButtonStyle)>;

  VideoAdManagerBase(Shared<IPreferences> preferences, Ref<IVideoAdPlugin> videoAdPlugin,
                     Ref<IDialogsPlugin> dialogsPlugin, Shared<IAppSession> appSession, Shared<IAppTiming> appTiming,
                     const Shared<BackendConfigurationManager>& backendConfigurationManager,
                     const List<VideoAdPlacementPosition<int>>& positions, Ref<IAdPlugin> adPlugin);

  Shared<VideoAdPlacement> GetPlacement(int id) const { return _videoData[id]; }
  bool CanShow(int id) const;
  void Listen(int id, Listener listener);
  void Show(int id);
  void PretendVideo(int id, VideoAdStatus status);
  virtual void TellCompletion(const Text& providerId, int id, VideoAdStatus status) = 0;

 private:
  struct AvailabilityListener {
    Listener Changed;
    int Id = 0;
    std::optional<VideoAdAvailabilityStatus> LastAvailability;
  };

  static constexpr const char* DailyCapDayKey = "VideoAdManager.DailyCapDayKey";
  static constexpr const char* LoadFirstVideoAdKey = "VideoAdManager.loadFirstVideoAd";
  // A phone that shows an ad pauses the game. One that does neither that nor answers has forgotten the request.
  static constexpr double AnswerTimeout = 60;  // seconds
  // After the return from an ad, so many seconds and so many frames must both pass before the wait is given up.
  static constexpr double RewardTimeout = 5;
  static constexpr int RewardTimeoutFrames = 150;

  void OnUpdate();
  void OnResume();
  void OnGridLoaded(const Shared<CommonBackendConfiguration>& configuration);
  void LoadUnlessFirstIsDue();
  void TryToResetShowCounters();

  void UpdateVideoAvailabilityStateChange();
  bool AreVideosOffered();
  void ReportVideoOpportunityFailEvent(const VideoAdPlacement& placement) const;
  const char* FindFailReason(const VideoAdPlacement& placement) const;

  void UpdateRewardTimeout();
  void VideoAdClosed(const Text& json);
  void NativeDialogCanceled();
  void TriggerVideoClipCompletion(VideoAdStatus status, const Text& providerId);

  Shared<IPreferences> _preferences;
  Ref<IVideoAdPlugin> _videoAdPlugin;
  Shared<IAppSession> _appSession;
  Shared<IAppTiming> _appTiming;
  Shared<AdLabelManager> _adLabelManager;
  OrderedMap<int, Shared<VideoAdPlacement>> _videoData;
  List<Shared<AvailabilityListener>> _registeredPlacementCallbacks;
  DateTime _dailyCapDay;  // local

  int _initialSilence = 0;  // seconds of running time
  int _initialSessionSilence = 0;
  bool _isInitialConditionMet = false;

  bool _isVideoLoaded = false;
  int _type = 0;  // the placement of the video that is shown
  bool _showingVideoClip = false;
  bool _completionTriggered = false;
  std::optional<double> _timer;  // the real time at which the wait ends
  int _resumeFrame = 0;
};

/// Offers and shows rewarded videos. The positions must include the enumeration's zero. An operation on a placement
/// that they don't include throws KeyNotFoundError.
template <class Placement>
class VideoAdManager : public VideoAdManagerBase {
 public:
  using VideoAdTypeDescriptor = Enterprise::VideoAdTypeDescriptor<Placement>;

  /// Once for each video, with its provider, when it has been counted. All handlers are dropped afterwards.
  Event<Text, Placement, VideoAdStatus> OnVideoClipCompletion;

  VideoAdManager(Shared<IPreferences> preferences, Ref<IVideoAdPlugin> videoAdPlugin, Ref<IDialogsPlugin> dialogsPlugin,
                 Shared<IAppSession> appSession, Shared<IAppTiming> appTiming,
                 const Shared<BackendConfigurationManager>& backendConfigurationManager,
                 const List<VideoAdPlacementPosition<Placement>>& videoAdPlacementPositions, Ref<IAdPlugin> adPlugin)
      : VideoAdManagerBase(preferences, videoAdPlugin, dialogsPlugin, appSession, appTiming,
                           backendConfigurationManager, Number(videoAdPlacementPositions), adPlugin) {}

  /// The listener is called at once and then at every change. It is never taken off.
  void RegisterAndTriggerVideoAvailabilityDelegate(Placement id, std::function<void(VideoAdTypeDescriptor)> listener) {
    Listen(int(id), [id, listener](auto availability, auto style) { listener({id, availability, style}); });
  }
  /// Whether one is available or not.
  void ShowVideoClip(Placement id) { Show(int(id)); }

  /// Its cap and its cooldown allow a video. False for an unknown placement.
  bool AreRewardConditionsMet(Placement id) const { return CanShow(int(id)); }
  /// None goes back to the default.
  void SetVideoAdPlacementConfig(Placement id, Shared<BaseVideoPlacementConfig> config) {
    GetPlacement(int(id))->SetVideoPlacementConfig(config);
  }
  int GetCap(Placement id) const { return GetPlacement(int(id))->GetCap(); }
  /// Since local midnight.
  int GetShownCount(Placement id) const { return GetPlacement(int(id))->GetShownCount(); }

  /// Nothing is shown, and a video counts as ended so.
  void DebugPretendVideo(Placement id, VideoAdStatus status) { PretendVideo(int(id), status); }
  void DebugResetShowCounter(Placement id) { GetPlacement(int(id))->ResetShowCounter(); }
  void DebugIncrementShowCounter(Placement id) { GetPlacement(int(id))->IncrementShowCounter(); }

 private:
  static List<VideoAdPlacementPosition<int>> Number(const List<VideoAdPlacementPosition<Placement>>& positions) {
    List<VideoAdPlacementPosition<int>> numbered;
    for (const auto& position : positions) numbered.Add({int(position.Id), position.DefaultConfig, position.Name});
    return numbered;
  }

  void TellCompletion(const Text& providerId, int id, VideoAdStatus status) override {
    // The screen that waits for the video must hear of its end, whatever the handlers before it do.
    OnVideoClipCompletion.RaiseThrough(Barrier, providerId, Placement(id), status);
    OnVideoClipCompletion.Clear();
  }
};

}  // namespace Corvane::Enterprise
