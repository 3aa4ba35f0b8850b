/*
 * Builds the table of button styles from the backend configuration, again whenever a changed one
 * arrives.
 */
#include "game/monetization/ads/AdLabelManager.h"

#include "game/platform/backend/BackendConfigurationManager.h"
#include "game/serialization/CommonBackendConfiguration.h"

namespace Corvane::Enterprise {

AdLabelManager::AdLabelManager(const Shared<BackendConfigurationManager>& backendConfigurationManager) {
  backendConfigurationManager->RegisterAndTriggerConfigurationChanged<CommonBackendConfiguration>(
      this, &AdLabelManager::UpdateGridConfig);
}

void AdLabelManager::UpdateGridConfig(const Shared<CommonBackendConfiguration>& configuration) {
  // A configuration without this section leaves the labels of the one before in force.
  if (!configuration->Ext || !configuration->Ext->AdLabelPlacementConfiguration) return;

  // Cleared first, so that a placement missing from the new list falls back to the default style.
  _adLabelMap.Clear();
  for (const auto label : configuration->Ext->AdLabelPlacementConfiguration) {
    if (label && label->Id) _adLabelMap.Set(label->Id, ParseStyle(label->Type));
  }
}

VideoButtonStyle AdLabelManager::ParseStyle(const Text& labelType) {
  if (labelType == "caru") return VideoButtonStyle::Caru;
  if (labelType == "ad" || labelType == "on") return VideoButtonStyle::AdLabel;
  // An unknown type gives Default, so a new one in the configuration does no harm to the button.
  return labelType == "caru_ad" ? VideoButtonStyle::CaruAdLabel : VideoButtonStyle::Default;
}

}  // namespace Corvane::Enterprise
