/*
 * Forwards ad requests to the phone's ad manager and raises events from the messages that come
 * back. Both directions share the cached answer to whether ads are on: the getter fills it, and a
 * later message replaces it. The calls that load or show an ad return nothing, so their outcome is
 * learned from the events.
 */
#include "game/platform/plugins/AdPlugin.h"

#include "game/platform/bridge/AndroidPluginManager.h"
#include "game/platform/bridge/MessagePayload.h"

namespace Corvane::Enterprise {

bool AdPlugin::GetAdsEnabled() {
  // The optional tells "not asked yet" from a cached false, so a false answer is not asked for
  // again.
  if (!_adsEnabled) _adsEnabled = AndroidPluginManager::Instance().CallAnActivityRef<bool>(Getter, "isAdsEnabled");
  return *_adsEnabled;
}

void AdPlugin::LoadInterstitialAd() {
  AndroidPluginManager::Instance().CallAnActivityRef(Getter, "loadInterstitialAd");
}

void AdPlugin::ShowInterstitialAd() {
  AndroidPluginManager::Instance().CallAnActivityRef(Getter, "showInterstitialAd");
}

void AdPlugin::SetBannerAdVisible(bool visible) {
  AndroidPluginManager::Instance().CallAnActivityRef(Getter, "setBannerAdVisible", visible);
}

void AdPlugin::SetBannerAdPosition(int position) {
  AndroidPluginManager::Instance().CallAnActivityRef(Getter, "setBannerAdPosition", position);
}

void AdPlugin::_OnAdsEnabled(const Text& flag) {
  const bool isEnabled = MessagePayload::IsTrue(flag);
  // Stored before the event is raised, so a listener that calls GetAdsEnabled gets the new value.
  _adsEnabled = isEnabled;
  OnAdsEnabledChanged.Raise(isEnabled);
}

void AdPlugin::_SetBannerAdHeight(const Text& pixels) {
  MessagePayload::RaiseWithInteger(OnBannerAdHeightChanged, pixels);
}

void AdPlugin::_SetBannerAdWidth(const Text& pixels) {
  MessagePayload::RaiseWithInteger(OnBannerAdWidthChanged, pixels);
}

void AdPlugin::_OnOfflineBannerAdClicked(const Text& adId) { OnOfflineBannerAdClicked.Raise(adId); }

void AdPlugin::_OnInterstitialAdLoaded() { OnInterstitialAdStatusChanged.Raise(true); }

void AdPlugin::_OnInterstitialAdClosed() { OnInterstitialAdStatusChanged.Raise(false); }

REGISTER(AdPlugin, &AdPlugin::_OnAdsEnabled, &AdPlugin::_SetBannerAdHeight, &AdPlugin::_SetBannerAdWidth,
         &AdPlugin::_OnOfflineBannerAdClicked, &AdPlugin::_OnInterstitialAdLoaded, &AdPlugin::_OnInterstitialAdClosed)

}  // namespace Corvane::Enterprise
