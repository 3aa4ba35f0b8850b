/*
 * Decides when rewarded videos are offered, shows them and settles how each one ended. Every
 * update resets the daily counters on a new date, checks whether a shown video has run out of
 * time, and tells listeners whose availability changed. A video begins in Show and ends by the
 * plugin's closing event, a cancelled dialog or a timeout. All of these meet in
 * TriggerVideoClipCompletion, which lets just the first one through, counts a success and then
 * tells the subclass.
 */
#include "game/monetization/ads/VideoAdManager.h"

#include "engine/core/Clock.h"
#include "engine/json/Json.h"
#include "game/monetization/ads/AdLabelManager.h"
#include "game/platform/backend/BackendConfigurationManager.h"
#include "game/platform/events/AdEvents.h"
#include "game/platform/lifecycle/LifecycleEventHandler.h"
#include "game/platform/plugins/AppPlugin.h"
#include "game/platform/plugins/DialogsPlugin.h"
#include "game/platform/plugins/Publishing.h"
#include "game/platform/plugins/VideoAdPlugin.h"
#include "game/platform/preferences/IPreferences.h"
#include "game/platform/timing/IAppSession.h"
#include "game/platform/timing/IAppTiming.h"
#include "game/platform/util/TimeUtils.h"
#include "game/serialization/CommonBackendConfiguration.h"
#include "game/serialization/VideoAdRecords.h"

namespace Corvane::Enterprise {

VideoAdManagerBase::VideoAdManagerBase(Shared<IPreferences> preferences, Ref<IVideoAdPlugin> videoAdPlugin,
                                       Ref<IDialogsPlugin> dialogsPlugin, Shared<IAppSession> appSession,
                                       Shared<IAppTiming> appTiming,
                                       const Shared<BackendConfigurationManager>& backendConfigurationManager,
                                       const List<VideoAdPlacementPosition<int>>& positions, Ref<IAdPlugin> adPlugin)
    : _preferences(preferences),
      _videoAdPlugin(videoAdPlugin),
      _appSession(std::move(appSession)),
      _appTiming(std::move(appTiming)),
      _adLabelManager(MakeShared<AdLabelManager>(backendConfigurationManager)),
      _dailyCapDay(preferences->GetDateTime(DailyCapDayKey, DateTime::MinValue())) {
  backendConfigurationManager->RegisterAndTriggerConfigurationChanged<CommonBackendConfiguration>(
      this, &VideoAdManagerBase::OnGridLoaded);
  videoAdPlugin->OnRewardedAdLoaded.Add(this, [this] { _isVideoLoaded = true; }).Keep();
  videoAdPlugin->OnRewardedAdClosed.Add(this, &VideoAdManagerBase::VideoAdClosed).Keep();
  dialogsPlugin->OnNativeDialogCanceled.Add(this, &VideoAdManagerBase::NativeDialogCanceled).Keep();
  LifecycleEventHandler::RegisterOnUpdate(this, &VideoAdManagerBase::OnUpdate);
  LifecycleEventHandler::RegisterOnPause(this, [this] { _timer.reset(); });  // it shows, for as long as it takes
  LifecycleEventHandler::RegisterOnResume(this, &VideoAdManagerBase::OnResume);
  LoadUnlessFirstIsDue();

  for (const auto& position : positions) {
    _videoData.Set(position.Id, MakeShared<VideoAdPlacement>(preferences, adPlugin, position));
  }
  // Must come after the placements are in the map. Before that, a new day would be recorded as
  // handled while no counter had been reset.
  TryToResetShowCounters();
}

void VideoAdManagerBase::OnUpdate() {
  TryToResetShowCounters();
  UpdateRewardTimeout();
  UpdateVideoAvailabilityStateChange();
}

void VideoAdManagerBase::OnResume() {
  // Returning at 100 seconds and frame 2000, the wait ends only once the clock reaches 105 and the
  // frame is past 2150. A stall of several seconds within a few frames thus doesn't cut off a late
  // answer.
  _timer = Clock::GetRealTime() + RewardTimeout;
  _resumeFrame = Clock::GetFrameCount() + RewardTimeoutFrames;
  _videoAdPlugin->LoadRewardedAd();
}

void VideoAdManagerBase::OnGridLoaded(const Shared<CommonBackendConfiguration>& configuration) {
  LoadUnlessFirstIsDue();
  if (!configuration->Ext || !configuration->Ext->RewardVideoConfig) return;

  _initialSilence = configuration->Ext->RewardVideoConfig->InitialSilence;
  _initialSessionSilence = configuration->Ext->RewardVideoConfig->InitialSessionSilence;
}

void VideoAdManagerBase::LoadUnlessFirstIsDue() {
  // The stored flag is true once the first video has been asked for, so nothing is loaded here
  // until TryLoadFirstRewardedVideoAd has run.
  if (_preferences->GetBool(LoadFirstVideoAdKey, false)) _videoAdPlugin->LoadRewardedAd();
}

void VideoAdManagerBase::TryLoadFirstRewardedVideoAd() {
  if (_preferences->GetBool(LoadFirstVideoAdKey, false)) return;

  _videoAdPlugin->LoadRewardedAd();
  _preferences->Set(LoadFirstVideoAdKey, true);
  _preferences->Save();
}

void VideoAdManagerBase::TryToResetShowCounters() {
  const DateTime today = TimeUtils::GetNow().GetDate();
  // Any other date counts as a new day, an earlier one too. With no stored day the minimum date
  // differs from today, so the first run resets as well.
  if (_dailyCapDay == today) return;

  _dailyCapDay = today;
  _preferences->Set(DailyCapDayKey, today);
  for (const auto placement : _videoData.Values()) placement->ResetShowCounter();
}

// Offering

bool VideoAdManagerBase::IsInitialConditionMet() {
  // Either limit is enough: with 3 sessions and 300 seconds, session 3 passes at once and session
  // 1 after 300 seconds. Once met it stays met, even if a later configuration raises the limits.
  _isInitialConditionMet = _isInitialConditionMet || _appSession->GetSessionId() >= _initialSessionSilence ||
                           _appTiming->GetFirstStartRunningDuration().GetTotalSeconds() >= _initialSilence;
  return _isInitialConditionMet;
}

bool VideoAdManagerBase::AreVideosOffered() {
  const StoreGroup group = Publishing::GetGroup();
  if (group == StoreGroup::Bemobi || group == StoreGroup::Gameloft || group == StoreGroup::AppleArcade) return false;
  return IsInitialConditionMet();
}

bool VideoAdManagerBase::CanShow(int id) const { return _videoData.ContainsKey(id) && _videoData[id]->CanShow(); }

void VideoAdManagerBase::Listen(int id, Listener listener) {
  // Checked before the listener is added, because every later update looks up the placement of
  // each listener.
  if (!_videoData.ContainsKey(id)) throw KeyNotFoundError();
  _registeredPlacementCallbacks.Add(MakeShared<AvailabilityListener>(AvailabilityListener{std::move(listener), id}));
  // A new listener has no last availability, which differs from every status, so this pass calls
  // it at once.
  OnUpdate();
}

void VideoAdManagerBase::UpdateVideoAvailabilityStateChange() {
  if (_registeredPlacementCallbacks.IsEmpty()) return;

  using enum VideoAdAvailabilityStatus;
  const bool areOffered = AreVideosOffered();
  // Missing fill is named only where a video would otherwise be allowed. A placement that can't
  // show is Unavailable whether or not a video is loaded.
  const VideoAdAvailabilityStatus ifAllowed = _isVideoLoaded ? Available : UnavailableDueToNoFill;
  // Goes by index and reads the count anew, since a listener may register another one during the
  // loop.
  for (int i = 0; i < _registeredPlacementCallbacks.Count(); ++i) {
    const Shared<AvailabilityListener> listener = _registeredPlacementCallbacks[i];
    const Shared<VideoAdPlacement> placement = GetPlacement(listener->Id);
    const VideoAdAvailabilityStatus availability = areOffered && placement->CanShow() ? ifAllowed : Unavailable;
    if (listener->LastAvailability == availability) continue;

    if (availability != Available) ReportVideoOpportunityFailEvent(*placement);
    // Stored before the call: if the listener causes another pass, that pass finds no change and
    // doesn't call it again for the same status.
    listener->LastAvailability = availability;
    listener->Changed(availability, _adLabelManager->GetVideoButtonStyle(placement->GetPlacementName()));
  }
}

void VideoAdManagerBase::ReportVideoOpportunityFailEvent(const VideoAdPlacement& placement) const {
  if (const char* reason = FindFailReason(placement)) {
    AdsVideoOpportunityFail::Create(placement.GetPlacementName(), reason).Post();
  }
}

const char* VideoAdManagerBase::FindFailReason(const VideoAdPlacement& placement) const {
  // The first match wins, so a placement at its daily cap is reported as that even when the phone
  // is offline. If nothing matches, as when videos just aren't offered yet, the result is null and
  // no event is posted.
  if (!placement.IsCapped()) return "placement-disabled";
  if (placement.HasReachedDailyCap()) return "daily-cap-reached";
  if (placement.IsOnCooldown()) return "on-cooldown";
  if (!AppPlugin::IsNetworkAvailable()) return "no-internet";
  return _isVideoLoaded ? nullptr : "no-fill";
}

// Showing

void VideoAdManagerBase::Show(int id) {
  // The loaded video counts as used from here, so the next update no longer offers one until the
  // plugin reports another load.
  _isVideoLoaded = false;
  _completionTriggered = false;
  _type = id;
  // This wait covers a request that is never answered. A pause clears it, and the resume sets the
  // shorter one.
  _timer = Clock::GetRealTime() + AnswerTimeout;
  _resumeFrame = Clock::GetFrameCount();
  _showingVideoClip = true;
  _videoAdPlugin->ShowRewardedAd();
}

void VideoAdManagerBase::PretendVideo(int id, VideoAdStatus status) {
  // Goes through the same completion as a real video, so a pretended success raises the
  // placement's count too.
  _type = id;
  _completionTriggered = false;
  TriggerVideoClipCompletion(status, "");
}

void VideoAdManagerBase::UpdateRewardTimeout() {
  if (!_showingVideoClip || !_timer) return;
  if (*_timer <= Clock::GetRealTime() && Clock::GetFrameCount() > _resumeFrame) {
    TriggerVideoClipCompletion(VideoAdStatus::TimeOut, "");
  }
}

void VideoAdManagerBase::VideoAdClosed(const Text& json) {
  const auto closed = FromJson<VideoAdClosedData>(json.OrEmpty());
  _showingVideoClip = false;
  TriggerVideoClipCompletion(closed.Reward ? VideoAdStatus::Success : VideoAdStatus::NoReward, closed.AdProvider);
}

void VideoAdManagerBase::NativeDialogCanceled() {
  if (std::exchange(_showingVideoClip, false)) TriggerVideoClipCompletion(VideoAdStatus::NativeCancel, "");
}

void VideoAdManagerBase::TriggerVideoClipCompletion(VideoAdStatus status, const Text& providerId) {
  // Show and PretendVideo arm this again. A closing event that arrives after a timeout therefore
  // neither counts nor tells anyone.
  if (std::exchange(_completionTriggered, true)) return;

  _timer.reset();
  const int id = std::exchange(_type, 0);
  // Only a success is counted, and before the handlers run, so they already see the new count.
  if (status == VideoAdStatus::Success) GetPlacement(id)->SetVideoShown();
  // The next video is asked for when the game comes back from a pause, but these two cause none.
  if (status == VideoAdStatus::NativeCancel || status == VideoAdStatus::TimeOut) _videoAdPlugin->LoadRewardedAd();
  // Last, because a handler may show another video. By then the id is taken and the timer cleared,
  // so nothing here undoes what Show sets.
  TellCompletion(providerId, id, status);
}

}  // namespace Corvane::Enterprise
