#include "native/desktop/DesktopAds.h"

#include <utility>

#include "engine/core/Log.h"
#include "engine/device/Machine.h"
#include "engine/run/MainLoop.h"
#include "native/desktop/DesktopPhone.h"
#include "native/screens/PhoneAd.h"

namespace Native {

// _wereEnabled is worked out from _phone and _store, so it must stay declared after them.
DesktopAds::DesktopAds(DesktopPhone& phone, DesktopStore& store)
    : _phone(phone), _store(store), _wereEnabled(AreEnabled()) {
  _ownershipChanged = store.OnOwnershipChanged.Add(this, &DesktopAds::TellWhetherEnabled);

  Service& ads = phone.Provide("getAdManager");
  ads.Define("isAdsEnabled", [this] { return AreEnabled(); });
  ads.Define("loadInterstitialAd", [this] { Load(_interstitial); });
  ads.Define("showInterstitialAd", [this] { Show(/*isRewarded=*/false); });
  ads.Define("loadRewardedAd", [this] { Load(_video); });
  ads.Define("showRewardedAd", [this] { Show(/*isRewarded=*/true); });
  ads.Accept<bool>("setBannerAdVisible");
  ads.Accept<int>("setBannerAdPosition");
}

bool DesktopAds::AreEnabled() const { return _phone.Settings.HasAds && !_store.HasRemovedAds(); }

void DesktopAds::TellWhetherEnabled() {
  const bool areEnabled = AreEnabled();
  // Stores the new state and compares the old one, so a purchase that leaves ads as they were
  // sends nothing.
  if (std::exchange(_wereEnabled, areEnabled) != areEnabled) _phone.SendFlag("_OnAdsEnabled", areEnabled);
}

void DesktopAds::Load(Slot& slot) {
  if (_phone.Settings.Ads == AdOutcome::NoFill || Machine::IsPretendingOffline()) return;
  slot.IsLoaded = true;
  _phone.Send(slot.LoadedMessage);
}

Task<> DesktopAds::Show(bool isRewarded) {
  Slot& slot = isRewarded ? _video : _interstitial;
  // The order matters: a call during another ad is refused before the exchange and keeps its
  // loaded ad, while Drop comes after it and uses the ad up.
  if (_isShowing || !std::exchange(slot.IsLoaded, false) || _phone.Settings.Ads == AdOutcome::Drop) {
    co_return _phone.Send("_NativeDialogCancelled");
  }

  // The pause is an answer too, so it never comes inside the call.
  _isShowing = true;
  co_await NextFrame();
  const std::string notice = _phone.Translate("On a phone, an ad plays here.");
  const Task<bool> ad = PhoneAd::Play(notice, _phone.Settings.AdSeconds, slot.IsRewarded);
  MainLoop::SetIsCovered(true);
  const bool wasWatched = co_await ad;
  // Cleared before the closed message goes out, so a game that answers it with the next ad isn't
  // refused.
  _isShowing = false;
  MainLoop::SetIsCovered(false);

  if (!slot.IsRewarded) co_return _phone.Send(slot.ClosedMessage);
  _phone.Send(slot.ClosedMessage, wasWatched ? R"({"result":"completed","reward":true,"adProvider":"desktop"})"
                                             : R"({"result":"skipped","reward":false,"adProvider":"desktop"})");
}

}  // namespace Native
