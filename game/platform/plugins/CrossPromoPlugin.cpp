/*
 * Asks the phone to load and show the icons of the game wall, and turns its messages into events.
 * Loading returns nothing; the icons come through OnGameWallAdsLoaded, and the texts the phone
 * sends are handed to listeners unparsed.
 */
#include "game/platform/plugins/CrossPromoPlugin.h"

#include "game/platform/bridge/AndroidPluginManager.h"

namespace Corvane::Enterprise {

void CrossPromoPlugin::LoadGameWallIconAds() {
  AndroidPluginManager::Instance().CallAnActivityRef(Getter, "loadGameWallIconAds");
}

void CrossPromoPlugin::ShowGameWallIconAd(const Text& adId) {
  AndroidPluginManager::Instance().CallAnActivityRef(Getter, "showGameWallIconAd", adId);
}

void CrossPromoPlugin::_OnWelcomeScreenOpened() { OnWelcomeScreenOpened.Raise(); }

void CrossPromoPlugin::_OnWelcomeScreenClosed(const Text& target) { OnWelcomeScreenClosed.Raise(target); }

void CrossPromoPlugin::_OnAppInstalled(const Text& appId) { OnAppInstalled.Raise(appId); }

// Handler and event differ in name: OnGameWallIconAdsLoaded takes the message, OnGameWallAdsLoaded
// is what listeners subscribe to.
void CrossPromoPlugin::OnGameWallIconAdsLoaded(const Text& icons) { OnGameWallAdsLoaded.Raise(icons); }

void CrossPromoPlugin::OnGameWallIconAdClosed(const Text& adId) { OnGameWallAdClosed.Raise(adId); }

REGISTER(CrossPromoPlugin, &CrossPromoPlugin::_OnWelcomeScreenOpened, &CrossPromoPlugin::_OnWelcomeScreenClosed,
         &CrossPromoPlugin::_OnAppInstalled, &CrossPromoPlugin::OnGameWallIconAdsLoaded,
         &CrossPromoPlugin::OnGameWallIconAdClosed)

}  // namespace Corvane::Enterprise
