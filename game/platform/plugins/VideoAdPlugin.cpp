/*
 * Passes load and show requests to the phone through AdPlugin::Getter, and raises the phone's two
 * messages as events. The calls return nothing, so callers learn how an ad fared from those
 * events.
 */
#include "game/platform/plugins/VideoAdPlugin.h"

#include "game/platform/bridge/AndroidPluginManager.h"
#include "game/platform/plugins/AdPlugin.h"

namespace Corvane::Enterprise {

void VideoAdPlugin::LoadRewardedAd() {
  AndroidPluginManager::Instance().CallAnActivityRef(AdPlugin::Getter, "loadRewardedAd");
}

void VideoAdPlugin::ShowRewardedAd() {
  AndroidPluginManager::Instance().CallAnActivityRef(AdPlugin::Getter, "showRewardedAd");
}

void VideoAdPlugin::_OnRewardedAdLoaded() { OnRewardedAdLoaded.Raise(); }

void VideoAdPlugin::_OnRewardedAdClosed(const Text& json) { OnRewardedAdClosed.Raise(json); }

REGISTER(VideoAdPlugin, &VideoAdPlugin::_OnRewardedAdLoaded, &VideoAdPlugin::_OnRewardedAdClosed)

}  // namespace Corvane::Enterprise
