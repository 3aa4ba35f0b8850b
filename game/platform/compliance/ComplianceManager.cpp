/*
 * Passes the plugin's two events on to registered callbacks and keeps a flag for whether a
 * collection may begin. The ready event raises the flag; asking for a collection, or the end of
 * one, lowers it.
 */
#include "game/platform/compliance/ComplianceManager.h"

#include "game/platform/plugins/CompliancePlugin.h"

namespace Corvane::Enterprise {

ComplianceManager::ComplianceManager(Ref<ICompliancePlugin> compliancePlugin, Shared<IPreferences> preferences)
    : _compliancePlugin(compliancePlugin), _preferences(std::move(preferences)) {
  _phoneIsReady =
      _compliancePlugin->OnPreferenceCollectionReady.Add(this, &ComplianceManager::HandlePreferencesCollectionReady);
  _phoneHasCollected = _compliancePlugin->OnUserCompliancePreferencesCollected.Add(
      this, &ComplianceManager::HandleCompliancePreferencesCollected);
}

void ComplianceManager::RegisterAndTriggerPreferenceCollectionReadyDelegate(
    std::function<void()> onPreferenceCollectionReady) {
  // Kept as well as called, so a callback registered while the flag is up runs now and again at
  // each later ready event.
  _readyDelegates.Add(onPreferenceCollectionReady).Keep();
  if (_preferenceCollectionReady) onPreferenceCollectionReady();
}

void ComplianceManager::RegisterUserCompliancePreferencesCollectedDelegate(
    std::function<void()> onPreferenceCollectionCollected) {
  _collectedDelegates.Add(std::move(onPreferenceCollectionCollected)).Keep();
}

void ComplianceManager::CollectUserCompliancePreferences() {
  _compliancePlugin->CollectUserCompliancePreferences();
  _preferenceCollectionReady = false;
}

void ComplianceManager::HandlePreferencesCollectionReady() {
  // Set before the callbacks run, so that one reading the flag or registering another finds the
  // phone ready.
  _preferenceCollectionReady = true;
  _readyDelegates.Raise();
}

void ComplianceManager::HandleCompliancePreferencesCollected() {
  _preferenceCollectionReady = false;
  _collectedDelegates.Raise();
  // Last, so that the callbacks can tell the first collection from later ones.
  _preferences->Set("ComplianceManager.InitialCollected", true);
}

}  // namespace Corvane::Enterprise
