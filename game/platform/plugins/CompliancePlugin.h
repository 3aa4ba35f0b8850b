#pragma once

#include "engine/core/Event.h"
#include "engine/core/Text.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// The consents that a children's game needs, collected by the phone's own dialogs.
class ICompliancePlugin {
 public:
  Event<> OnPreferenceCollectionReady;
  Event<> OnUserCompliancePreferencesCollected;

  virtual ~ICompliancePlugin() = default;

  virtual void CollectUserCompliancePreferences() = 0;
};

/// ICompliancePlugin on the phone.
class CompliancePlugin : public Component, public ICompliancePlugin {
 public:
  void CollectUserCompliancePreferences() override;

  bool CanShowComplianceSettings();
  void ShowComplianceSettings();
  bool IsCompliant(const Text& complianceCheck, const Text& id);

 private:
  static constexpr const char* Getter = "getComplianceManagerWrapper";

  // The phone's messages.
  void _OnCompliancePreferenceCollectionReady();
  void _OnUserCompliancePreferencesCollected();

  FIELDS(Component)
};

}  // namespace Corvane::Enterprise
