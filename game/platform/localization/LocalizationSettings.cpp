/*
 * Finds a language by walking the list and comparing codes exactly, case included, so the first of
 * two equal codes wins; also registers the three localization types.
 */
#include "game/platform/localization/LocalizationSettings.h"

namespace Corvane::LocalizationV2 {

Shared<Language> LocalizationSettings::GetLanguage(std::string_view languageCode) const {
  for (const Shared<Language> language : _languages) {
    if (language->GetLanguageCode() == languageCode) return language;
  }
  return nullptr;
}

REGISTER(Language)
REGISTER(LocalizationSettings)
REGISTER(LocalizationAsset)

}  // namespace Corvane::LocalizationV2
