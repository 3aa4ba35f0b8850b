/*
 * Passes consent requests to the object behind getComplianceManagerWrapper and raises events when
 * the phone reports back. The yes-or-no questions are answered by the call's own return value,
 * while collecting the preferences returns nothing and its end is told by a message.
 */
#include "game/platform/plugins/CompliancePlugin.h"

#include "game/platform/bridge/AndroidPluginManager.h"

namespace Corvane::Enterprise {

void CompliancePlugin::CollectUserCompliancePreferences() {
  AndroidPluginManager::Instance().CallAnActivityRef(Getter, "collectUserCompliancePreferences");
}

bool CompliancePlugin::CanShowComplianceSettings() {
  return AndroidPluginManager::Instance().CallAnActivityRef<bool>(Getter, "canShowCompliancePreferencesSettings");
}

void CompliancePlugin::ShowComplianceSettings() {
  AndroidPluginManager::Instance().CallAnActivityRef(Getter, "showCompliancePreferencesSettings");
}

bool CompliancePlugin::IsCompliant(const Text& complianceCheck, const Text& id) {
  return AndroidPluginManager::Instance().CallAnActivityRef<bool>(Getter, "isCompliant", complianceCheck, id);
}

void CompliancePlugin::_OnCompliancePreferenceCollectionReady() { OnPreferenceCollectionReady.Raise(); }

// The event carries no result, so a listener has to ask for what it needs, for instance through
// IsCompliant.
void CompliancePlugin::_OnUserCompliancePreferencesCollected() { OnUserCompliancePreferencesCollected.Raise(); }

REGISTER(CompliancePlugin, &CompliancePlugin::_OnCompliancePreferenceCollectionReady,
         &CompliancePlugin::_OnUserCompliancePreferencesCollected)

}  // namespace Corvane::Enterprise
