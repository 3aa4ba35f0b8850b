#pragma once

#include "engine/core/Event.h"
#include "engine/core/Shared.h"
#include "engine/core/Task.h"
#include "native/Value.h"

namespace Native {

class DesktopPhone;
class DesktopStore;

/// Full-screen ads and rewarded videos that advertise nothing. The game is told to pause while one shows.
class DesktopAds : public SharedObject {
 public:
  DesktopAds(DesktopPhone& phone, DesktopStore& store);

 private:
  struct Slot {
    const char* LoadedMessage;
    const char* ClosedMessage;
    bool IsRewarded;
    bool IsLoaded = false;
  };

  bool AreEnabled() const;
  void TellWhetherEnabled();
  void Load(Slot& slot);
  Task<> Show(bool isRewarded);

  DesktopPhone& _phone;
  DesktopStore& _store;
  Slot _interstitial{"_OnInterstitialAdLoaded", "_OnInterstitialAdClosed", false};
  Slot _video{"_OnRewardedAdLoaded", "_OnRewardedAdClosed", true};
  bool _wereEnabled;  // as the game last heard it
  bool _isShowing = false;
  Connection _ownershipChanged;
};

}  // namespace Native
