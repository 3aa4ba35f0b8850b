#pragma once

#include "engine/json/JsonRecord.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// One text in each language.
struct LocalizedStringConfiguration {
  Text DeString;
  Text RuString;
  Text KoString;
  Text PtString;
  Text EnString;
  Text ItString;
  Text FrString;
  Text ZhString;
  Text EsString;
  Text ArString;
  Text TwString;
  Text JaString;
  Text TrString;

  /// The text under exactly this key, also when it is absent; for any other locale the English one.
  Text GetStringForLocale(const Text& locale) const;

  template <class Json>
  void Members(Json& json) {
    json("de", DeString)("ru", RuString)("ko", KoString)("pt", PtString)("en", EnString)("it", ItString);
    json("fr", FrString)("zh", ZhString)("es", EsString)("ar", ArString)("zh_TW", TwString)("ja", JaString);
    json("tr", TrString);
  }
};

/// The address of the list of other parties' content.
struct SettingsUrlConfiguration {
  Shared<LocalizedStringConfiguration> ThirdPartyUrl;

  template <class Json>
  void Members(Json& json) {
    json("tPU", ThirdPartyUrl);
  }
};

/// The onboarding that is assigned to this player.
struct OnboardingFlowAbTest {
  Text FlowId;

  template <class Json>
  void Members(Json& json) {
    json("flowId", FlowId);
  }
};

/// The settings' share of the section that also holds the game's.
struct ConfigurationsContainer {
  Shared<World::SettingsUrlConfiguration> SettingsUrlConfiguration;
  Shared<World::OnboardingFlowAbTest> OnboardingFlowAbTest;

  template <class Json>
  void Members(Json& json) {
    json("sUC", SettingsUrlConfiguration)("onboardingFlowABTest", OnboardingFlowAbTest);
  }
};

/// The address of the privacy policy.
struct PrivacyConfiguration {
  Text PrivacyPolicyUrl;

  template <class Json>
  void Members(Json& json) {
    json("pPU", PrivacyPolicyUrl);
  }
};

/// The settings screen's view of the remote configuration.
struct RemoteConfiguration {
  Text ReportingId;
  Shared<World::PrivacyConfiguration> PrivacyConfiguration;
  Shared<World::ConfigurationsContainer> ConfigurationsContainer;

  template <class Json>
  void Members(Json& json) {
    json("reportingId", ReportingId)("pC", PrivacyConfiguration)("cq", ConfigurationsContainer);
  }
};

}  // namespace Corvane::World
