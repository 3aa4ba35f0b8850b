/*
 * Answers from the ad plugin directly, without a copy of its state, and raises the plugin's change
 * event again for its own listeners.
 */
#include "game/monetization/ads/AdManager.h"

#include "game/platform/plugins/AdPlugin.h"

namespace Corvane::Enterprise {

AdManager::AdManager(Ref<IAdPlugin> adPlugin) : _adPlugin(adPlugin) {
  adPlugin->OnAdsEnabledChanged.Add(this, [this](bool areEnabled) { OnAdsEnabledChanged.Raise(areEnabled); }).Keep();
}

bool AdManager::GetAdsEnabled() const { return _adPlugin->GetAdsEnabled(); }

}  // namespace Corvane::Enterprise
