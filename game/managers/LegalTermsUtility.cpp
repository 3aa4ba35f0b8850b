/*
 * Builds the web addresses of the terms of use from a language code and the build's host.
 */
#include "game/managers/LegalTermsUtility.h"

#include "engine/core/Format.h"
#include "game/platform/plugins/AppPlugin.h"
#include "game/util/BuildConfig.h"

namespace Corvane::World {

std::string LegalTermsUtility::GetEulaUrl(const Text& language) {
  // The Chinese folders differ from their codes, so they are chosen apart from the loop. The whole
  // code must match: "fr" gives fr, while "pt-br" stays with en.
  std::string_view folder = language == "zh" ? "zh-simp" : language == "zh-hant" ? "zh-trad" : "en";
  for (const char* code : {"ko", "es", "it", "tr", "ru", "fr", "de", "ar", "pt", "ja"}) {
    if (language == code) folder = code;
  }
  return Format("https://{0}/eula/{1}/", BuildConfig::FamilyHost, folder);
}

std::string LegalTermsUtility::GetEulaUrl() { return GetEulaUrl(AppPlugin::GetAppLanguage()); }

std::string LegalTermsUtility::GetThirdPartyContentUrl() {
  const std::string terms = GetEulaUrl();
  // Trailing slashes are cut before the anchor: "/eula/fr/" becomes "/eula/fr#third-party".
  return terms.substr(0, terms.find_last_not_of('/') + 1) + "#third-party";
}

}  // namespace Corvane::World
