#include "game/monetization/ads/AdManager.h"

#include "game/platform/plugins/AdPlugin.h"

namespace Corvane::Enterprise {

bool AdManager::GetAdsEnabled() const { return _adPlugin->GetAdsEnabled(); }

}  // namespace Corvane::Enterprise
