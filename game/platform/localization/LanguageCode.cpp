/*
 * Narrows a device's language code down to one that the settings list, comparing in lower case. An
 * exact match wins, then the Chinese scripts are settled, and only then are prefixes tried.
 */
#include "game/platform/localization/LanguageCode.h"

#include "game/platform/localization/LocalizationSettings.h"

namespace Corvane::LocalizationV2 {

std::string LanguageCode::Parse(const Text& rawLangCode, Ref<LocalizationSettings> localizationSettings) {
  std::string code = ToLowerAscii(Trim(rawLangCode.OrEmpty()));
  if (code.empty()) return Default;
  if (localizationSettings->IsLanguageSupported(code)) return code;

  // "zh-hans-hk" becomes "zh" here, so its "hk" no longer counts as a mark of traditional Chinese.
  code = ConvertChinese(code);
  // This must come before the loop, where "zh-tw" would match the prefix "zh" and get simplified
  // texts.
  if (IsTraditionalChinese(code)) return localizationSettings->IsLanguageSupported("zh-hant") ? "zh-hant" : Default;

  for (const Shared<Language> language : localizationSettings->GetLanguages()) {
    if (code.starts_with(ToLowerAscii(language->GetLanguageCode()))) return language->GetLanguageCode();
  }
  return Default;
}

std::string LanguageCode::ConvertChinese(std::string code) {
  if (!code.starts_with("zh")) return code;
  if (code.find("hant") != code.npos) return "zh-hant";
  return code.find("hans") != code.npos ? "zh" : code;
}

bool LanguageCode::IsTraditionalChinese(std::string_view code) {
  const auto has = [code](std::string_view mark) { return code.find(mark) != code.npos; };
  return code.starts_with("zh") && (has("hant") || has("tw") || has("hk") || has("mo"));
}

}  // namespace Corvane::LocalizationV2
