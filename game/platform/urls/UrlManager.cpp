/*
 * Builds the page addresses in the constructor from publisher, store group and language, then lets
 * the remote configuration overwrite some of them. A built address stands until a configuration
 * brings a non-empty one, and a replaced address stays when a later configuration leaves its field
 * empty. The Privo pages and the family guide have no built address: they are set anew, or made
 * absent, with each configuration.
 */
#include "game/platform/urls/UrlManager.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "game/platform/backend/BackendConfigurationManager.h"
#include "game/platform/plugins/AppPlugin.h"
#include "game/platform/urls/UrlData.h"
#include "game/serialization/CommonBackendConfiguration.h"
#include "game/util/BuildConfig.h"

namespace Corvane::Enterprise {
namespace {

/// Where the pages of the builds for other stores lie.
constexpr const char* CustomBuildsFolder = "customs-privacy/";

std::string AddressOn(std::string_view host, std::string_view path) { return Format("https://{0}/{1}", host, path); }

std::string ChineseOrEnglish(std::string_view language) { return language.starts_with("zh") ? "zh" : "en"; }

Text AbsentIfEmpty(const Text& address) { return address.IsNullOrEmpty() ? Text() : address; }

// Keeps the present address for an absent or empty replacement, so a configuration cannot blank a
// page that must have one.
void ReplaceUnlessEmpty(std::string& address, const Text& replacement) {
  if (!replacement.IsNullOrEmpty()) address = *replacement;
}

}  // namespace

UrlManager::UrlManager(const Shared<BackendConfigurationManager>& backendConfigurationManager,
                       const Text& systemLanguage, const Text& pathGameRewards)
    : _gameId(BuildConfig::ProductName),
      _language(systemLanguage.OrEmpty()),
      _publisher(Publishing::GetPublisher()),
      _pathGameRewards(pathGameRewards) {
  // The id goes into the query of the support address, where a space may not stand: "My Game"
  // becomes "My+Game".
  std::ranges::replace(_gameId, ' ', '+');
  // This must come before the registration below, which may deliver a configuration at once; run
  // later, it would overwrite the addresses from there.
  SetUrls();
  backendConfigurationManager->RegisterAndTriggerConfigurationChanged<CommonBackendConfiguration>(
      this, [this](Shared<CommonBackendConfiguration> configuration) { OnConfig(*configuration); });
}

std::string UrlManager::GetQueryParams() {
  const Text parameters = AppPlugin::GetFormattedWebQueryParams();
  return parameters.IsNullOrEmpty() ? "" : "?" + *parameters;
}

// Only traditional Chinese is renamed: "zh-hant" gives "zh-trad", while "zh" and "de" stay as they
// are.
std::string UrlManager::ResolveCnLanguagePath(const std::string& language) {
  return UrlData::IsTraditionalChinese(language) ? "zh-trad" : language;
}

void UrlManager::SetUrls() {
  _eula = MakeEula();
  _gameSupport = MakeGameSupport();
  _corvaneHomepage = AddressOn(BuildConfig::MakerHost, "");
  _probabilities = MakeProbabilities();
  _privacyPolicy = MakePrivacyPolicy();
  _interestBasedAds = AddressOn(BuildConfig::FamilyHost, "privacy-general/iba-notices");
}

std::string UrlManager::GetEulaLanguagePath() const {
  // The match is exact, so "de-at" or "DE" falls back to "en". The set's "zh-hant" passes and
  // comes out as "zh-trad".
  return ResolveCnLanguagePath(std::ranges::count(UrlData::EulaLanguageSet, _language) > 0 ? _language : "en");
}

std::string UrlManager::MakeEula() const {
  if (_publisher == Publisher::Lunaris) return AddressOn(BuildConfig::LunarisHost, MakeEulaPath());
  if (_publisher == Publisher::Ostrel) return AddressOn(BuildConfig::ChinaHost, MakeEulaPath());
  return AddressOn(BuildConfig::FamilyHost, MakeEulaPath());
}

std::string UrlManager::MakeEulaPath() const {
  const StoreGroup group = Publishing::GetGroup();
  const bool isCustom = Publishing::IsSubscriptionBasedGroup() || group == StoreGroup::ChinaAndroid;
  const std::string folder = isCustom ? CustomBuildsFolder : "";
  if (_publisher != Publisher::Ostrel || !Publishing::IsChina()) return folder + "eula/" + GetEulaLanguagePath();

  // The Chinese App Store group goes round the language set: "zh-CN" is not in it and would turn
  // into "en", but in lower case it starts with "zh" and picks the Chinese page.
  const std::string language = group == StoreGroup::ChinaAppStore ? ToLowerAscii(_language) : GetEulaLanguagePath();
  return folder + "eula-cv-ostrel/" + ChineseOrEnglish(language);
}

std::string UrlManager::MakePrivacyPolicy() const {
  // Both conditions are needed: Ostrel's builds in other store groups fall through to the family
  // host below.
  if (_publisher == Publisher::Ostrel && Publishing::GetGroup() == StoreGroup::ChinaAndroid) {
    return AddressOn(BuildConfig::ChinaHost, Format("{0}cv-ostrel-privacypolicy/{1}", CustomBuildsFolder,
                                                    ChineseOrEnglish(GetEulaLanguagePath())));
  }
  if (_publisher == Publisher::Lunaris) return AddressOn(BuildConfig::LunarisHost, "privacy");
  return AddressOn(BuildConfig::FamilyHost, "privacy-policy-games/" + _language);
}

std::string UrlManager::MakeGameSupport() const {
  const bool isArcade = Publishing::GetGroup() == StoreGroup::AppleArcade;
  // The arcade group stays out of the custom folder even where it counts as a custom build.
  const char* folder = Publishing::IsCustomBuild() && !isArcade ? CustomBuildsFolder : "";
  return AddressOn(BuildConfig::FamilyHost,
                   Format("{0}support?t=game&g={1}&p={2}&{3}", folder, _gameId, isArcade ? "arcade" : "android",
                          AppPlugin::GetFormattedWebQueryParams()));
}

// Unlike the licence, this takes the language without checking it against a set; only traditional
// Chinese is mapped.
std::string UrlManager::MakeProbabilities() const {
  return AddressOn(_publisher == Publisher::Lunaris ? BuildConfig::LunarisHost : BuildConfig::FamilyHost,
                   Format("{0}/{1}", _pathGameRewards, ResolveCnLanguagePath(_language)));
}

void UrlManager::OnConfig(const CommonBackendConfiguration& configuration) {
  _privoCoppa = AbsentIfEmpty(configuration.PrivoCoppaUrl);
  _privoGdpr = AbsentIfEmpty(configuration.PrivoGdprUrl);
  _familyGuide = configuration._complianceData ? AbsentIfEmpty(configuration._complianceData->FamilyGuideUrl) : Text();

  if (const auto& privacy = configuration.PrivacyConfiguration) {
    ReplaceUnlessEmpty(_privacyPolicy, privacy->PrivacyPolicyUrl);
    ReplaceUnlessEmpty(_interestBasedAds, privacy->ComplianceInfoUrl);
  }
  if (configuration.Ext && configuration.Ext->GameConfiguration) {
    ReplaceUnlessEmpty(_probabilities, configuration.Ext->GameConfiguration->DiscloseProbabilitiesUrl);
  }
}

}  // namespace Corvane::Enterprise
