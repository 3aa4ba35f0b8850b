/*
 * Runs the cycle of one interstitial ad. OnUpdate asks the plugin for a load whenever ads are
 * enabled and none is ready or on its way, and the plugin's status event ends that wait. Showing
 * one listens for a cancelled native dialog, and HideInterstitial or that cancellation marks the
 * ad as used, which lets the next update load another.
 */
#include "game/monetization/ads/InterstitialAdManager.h"

#include "game/monetization/ads/AdManager.h"
#include "game/platform/events/AdEvents.h"
#include "game/platform/lifecycle/LifecycleEventHandler.h"
#include "game/platform/plugins/AdPlugin.h"
#include "game/platform/plugins/DialogsPlugin.h"

namespace Corvane::Enterprise {

InterstitialAdManager::InterstitialAdManager(Ref<IAdPlugin> adPlugin, Ref<IDialogsPlugin> dialogsPlugin,
                                             Shared<AdManager> adManager)
    : _adManager(std::move(adManager)), _adPlugin(adPlugin), _dialogsPlugin(dialogsPlugin) {
  adPlugin->OnInterstitialAdStatusChanged.Add(this, &InterstitialAdManager::HandleInterstitialAdStatusChanged).Keep();
  LifecycleEventHandler::RegisterOnUpdate(this, &InterstitialAdManager::OnUpdate);
}

bool InterstitialAdManager::GetAdReady() const { return _adManager->GetAdsEnabled() && _adReady; }

void InterstitialAdManager::SetAdReady(bool isReady) {
  _adReady = isReady;
  _adPreparing = false;
}

void InterstitialAdManager::OnUpdate() {
  if (!_adManager->GetAdsEnabled() || _adPreparing || _adReady) return;
  // Without a callback nothing holds the load back, whereas CanPrepare() answers false in that
  // case.
  if (_canPrepare && !_canPrepare()) return;

  // Set before the request, so that an answer given within the call isn't overwritten. Until an
  // answer comes, it keeps later updates from asking again.
  _adPreparing = true;
  _adPlugin->LoadInterstitialAd();
}

void InterstitialAdManager::HandleInterstitialAdStatusChanged(bool ready) {
  // The state changes before the event, so a listener that calls GetAdReady sees the new one.
  SetAdReady(ready);
  InterstitialAvailabilityChanged.Raise(ready);
}

void InterstitialAdManager::ShowInterstitial(const ScreenTransition& transition) {
  AdsInterstitialTransition::Create(transition.From, transition.To).Post();
  _screenTransition = transition;
  _adShown = true;
  _dialogCanceled = _dialogsPlugin->OnNativeDialogCanceled.Add(this, &InterstitialAdManager::OnNativeDialogCanceled);
  _adPlugin->ShowInterstitialAd();
}

void InterstitialAdManager::HideInterstitial() {
  SetAdReady(false);
  _adShown = false;
  _dialogCanceled.Disconnect();
  ResetLastMissOpportunity();
}

void InterstitialAdManager::OnNativeDialogCanceled() {
  // Only the first cancellation of a shown ad counts; one that comes after HideInterstitial is
  // ignored.
  if (!std::exchange(_adShown, false)) return;

  SetAdReady(false);
  ReportOpportunityMissReason(_screenTransition, "canceled-by-native");
  ResetLastMissOpportunity();
}

void InterstitialAdManager::ReportOpportunityMissReason(const ScreenTransition& transition, const Text& reason) {
  // Compares with the last report alone. The same miss twice in a row is posted once, but misses
  // A, B, A are posted three times.
  if (transition == _lastOpportunityMissScreenTransition && reason == _lastOpportunityMissReason) return;

  _lastOpportunityMissScreenTransition = transition;
  _lastOpportunityMissReason = reason;
  AdsInterstitialOpportunityFail::Create(transition.From.ToString() + "_" + transition.To.ToString(), reason).Post();
}

void InterstitialAdManager::ResetLastMissOpportunity() {
  _lastOpportunityMissScreenTransition = {};
  _lastOpportunityMissReason = nullptr;
}

}  // namespace Corvane::Enterprise
