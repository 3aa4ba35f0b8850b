#pragma once

#include <functional>

#include "engine/core/Event.h"
#include "engine/core/Ref.h"
#include "engine/core/Shared.h"
#include "game/platform/preferences/IPreferences.h"

namespace Corvane::Enterprise {

class ICompliancePlugin;

/// Lets the phone collect the parents' consents, and tells when it may begin and when it has ended. Callbacks are
/// never taken off.
class ComplianceManager : public SharedObject {
 public:
  ComplianceManager(Ref<ICompliancePlugin> compliancePlugin, Shared<IPreferences> preferences);

  /// From the phone's word that it is ready until a collection is asked for.
  bool GetPreferenceCollectionReady() const { return _preferenceCollectionReady; }
  void SetPreferenceCollectionReady(bool isReady) { _preferenceCollectionReady = isReady; }

  /// Also calls it at once when the phone is ready.
  void RegisterAndTriggerPreferenceCollectionReadyDelegate(std::function<void()> onPreferenceCollectionReady);
  void RegisterUserCompliancePreferencesCollectedDelegate(std::function<void()> onPreferenceCollectionCollected);
  void CollectUserCompliancePreferences();

 private:
  void HandlePreferencesCollectionReady();
  void HandleCompliancePreferencesCollected();

  Ref<ICompliancePlugin> _compliancePlugin;
  Shared<IPreferences> _preferences;
  bool _preferenceCollectionReady = false;
  Event<> _readyDelegates;
  Event<> _collectedDelegates;
  Connection _phoneIsReady;
  Connection _phoneHasCollected;
};

}  // namespace Corvane::Enterprise
