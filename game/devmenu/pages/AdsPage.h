/*
 * Declares a developer menu page about ads that also takes part in the menu's updates and owns a
 * timer. Its labels and its no-fill toggle are shared members rather than locals of Build, so that
 * methods running after Build can still reach them.
 */
#pragma once

#include "game/devmenu/framework/DeveloperMenuPage.h"
#include "game/util/SimpleTimer.h"

namespace Corvane::World {

using namespace DeveloperMenu;

/// Switches of videos and interstitials, and whether there are any.
class AdsPage : public DeveloperMenuPage, public IDeveloperMenuUpdate {
 public:
  explicit AdsPage(std::string name);

  void Update() override;

 protected:
  void Build() override;

 private:
  void OnTimerTick();
  void SendAvailabilityEventToAllButtons();
  static void ResetShowCountForAllVideos();
  static void SetAllDailyCapsToZero();
  static void OpenInterstitial();

  SimpleTimer _timer;
  Shared<DeveloperMenuLabel> _commonAdsEnabledLabel;
  Shared<DeveloperMenuLabel> _interstitialAdReadyLabel;
  Shared<DeveloperMenuLabel> _interstitialCanPrepareLabel;
  Shared<DeveloperMenuToggleButton> _noFillToggle;
};

}  // namespace Corvane::World
