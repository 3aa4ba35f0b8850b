#pragma once

#include <string>

#include "engine/core/Shared.h"
#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {
class AdManager;
class InterstitialAdManager;
}  // namespace Corvane::Enterprise

namespace Corvane::World {

/// Tells whether there is an interstitial to show between two screens.
class GameAdManager : public SharedObject {
 public:
  /// By the store group. Where they aren't, there is no such manager.
  static bool AreInterstitialsEnabled();

  /// Rewarded videos too.
  static bool GetDeveloperMenuForceDisableAllAds() { return s_developerMenuForceDisableAllAds; }
  static void SetDeveloperMenuForceDisableAllAds(bool disable) { s_developerMenuForceDisableAllAds = disable; }

  GameAdManager(Shared<InterstitialAdManager> interstitialAdManager, Shared<AdManager> adManager)
      : _adManager(std::move(adManager)), _interstitialAdManager(std::move(interstitialAdManager)) {}

  /// Where ads are on and none is ready, a line is added to the text and the miss is reported.
  bool CanShowInterstitial(const Text& previousStateName, const Text& currentStateName, std::string& failReason);

 private:
  static inline bool s_developerMenuForceDisableAllAds = false;

  Shared<AdManager> _adManager;
  Shared<InterstitialAdManager> _interstitialAdManager;
};

}  // namespace Corvane::World
