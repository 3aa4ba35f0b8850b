/*
 * Keeps the shown count and the next show time of one placement, and writes each to the
 * preferences whenever it changes. The limits aren't stored here: each question looks them up
 * anew, from the configuration that was set or else the position's default, and from whether ads
 * are enabled. SetVideoShown is the call after a video: it counts and then starts the cooldown.
 */
#include "game/monetization/ads/VideoAdPlacement.h"

#include <climits>

#include "engine/core/Format.h"
#include "game/platform/plugins/AdPlugin.h"
#include "game/platform/preferences/IPreferences.h"
#include "game/platform/util/TimeUtils.h"
#include "game/serialization/VideoAdRecords.h"

namespace Corvane::Enterprise {

VideoAdPlacement::VideoAdPlacement(Shared<IPreferences> preferences, Ref<IAdPlugin> adPlugin,
                                   const VideoAdPlacementPosition<int>& position)
    : _preferences(std::move(preferences)), _adPlugin(adPlugin), _position(position) {
  adPlugin->OnAdsEnabledChanged.Add(this, &VideoAdPlacement::OnAdsEnabledChanged).Keep();
  _shownCount = _preferences->GetInt(GetPrefsTag(ShownCountKey), 0);
  _nextShowTime = _preferences->GetDateTime(GetPrefsTag(NextShownTimeKey), DateTime::MinValue());
}

std::string VideoAdPlacement::GetPrefsTag(const char* subtag) const {
  // The key ends in the position's id, which keeps placements apart: id 3 has its count under
  // "vid-placement-VideoAdPlacementType-shown-count-3-". Another format would lose what is already
  // stored.
  return Format("vid-placement-{0}-{1}-", subtag, _position.Id);
}

Shared<BaseVideoPlacementConfig> VideoAdPlacement::GetVideoPlacementConfig() const {
  return _videoPlacementConfig ? _videoPlacementConfig : _position.DefaultConfig;
}

int VideoAdPlacement::GetCap() const {
  const Shared<BaseVideoPlacementConfig> config = GetVideoPlacementConfig();
  return _adPlugin->GetAdsEnabled() ? config->_dailyCap : config->_paidUserCap;
}

TimeSpan VideoAdPlacement::GetCooldown() const {
  const Shared<BaseVideoPlacementConfig> config = GetVideoPlacementConfig();
  return TimeSpan::FromMinutes(_adPlugin->GetAdsEnabled() ? config->_cooldown : config->_paidUserCooldown);
}

bool VideoAdPlacement::IsOnCooldown() const { return !TimeUtils::IsOver(_nextShowTime, GetCooldown()); }

void VideoAdPlacement::IncrementShowCounter() {
  // One more than INT_MAX would overflow, which is undefined for a signed int, so the count stays
  // there.
  if (_shownCount < INT_MAX) SetShownCount(_shownCount + 1);
}

void VideoAdPlacement::SetVideoShown() {
  IncrementShowCounter();
  RestartCooldown();
}

void VideoAdPlacement::SetShownCount(int count) {
  _shownCount = count;
  _preferences->Set(GetPrefsTag(ShownCountKey), count);
}

void VideoAdPlacement::RestartCooldown() {
  _nextShowTime = TimeUtils::GetUtcNow() + GetCooldown();
  _preferences->Set(GetPrefsTag(NextShownTimeKey), _nextShowTime);
}

void VideoAdPlacement::OnAdsEnabledChanged(bool adsEnabled) {
  // Only the switch to enabled clears the count. The cooldown runs on.
  if (adsEnabled) ResetShowCounter();
}

}  // namespace Corvane::Enterprise
