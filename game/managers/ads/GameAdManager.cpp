/*
 * Decides by store group whether interstitials exist at all, and for each change of screen whether
 * one can be shown now.
 */
#include "game/managers/ads/GameAdManager.h"

#include "engine/core/Frame.h"
#include "game/monetization/ads/AdManager.h"
#include "game/monetization/ads/InterstitialAdManager.h"
#include "game/platform/plugins/Publishing.h"

namespace Corvane::World {

bool GameAdManager::AreInterstitialsEnabled() {
  const StoreGroup group = Publishing::GetGroup();
  return group == StoreGroup::GooglePlay || group == StoreGroup::ChinaAndroid || group == StoreGroup::Huawei;
}

bool GameAdManager::CanShowInterstitial(const Text& previousStateName, const Text& currentStateName,
                                        std::string& failReason) {
  // Ads that are switched off are no missed opportunity, so nothing is reported or added to the
  // text.
  if (!_adManager->GetAdsEnabled() || s_developerMenuForceDisableAllAds) return false;

  const Text reason = _interstitialAdManager->CannotShowReason();
  // No reason means that nothing stands in the way.
  if (!reason) return true;

  failReason += "Interstitial ad cannot show: " + *reason + "\n";
  _interstitialAdManager->ReportOpportunityMissReason({previousStateName, currentStateName}, reason);
  return false;
}

// The switch is static and would otherwise carry over.
ON_RESET(Game, [] { GameAdManager::SetDeveloperMenuForceDisableAllAds(false); })

}  // namespace Corvane::World
