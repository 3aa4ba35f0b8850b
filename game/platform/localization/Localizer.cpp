/*
 * Passes the game's calls on to the one LocalizationManager instance. Each goes through
 * GetManager, which throws while there is none, so Initialize has to come first.
 */
#include "game/platform/localization/Localizer.h"

#include "game/platform/localization/LocalizationManager.h"

namespace Corvane::LocalizationV2 {

// A second call replaces the manager. The new one starts without keys or a language, so a language
// must be selected again before GetText works.
void Localizer::Initialize(Shared<Enterprise::AssetManager> assetManager,
                           Ref<LocalizationSettings> localizationSettings) {
  LocalizationManager::SetInstance(MakeShared<LocalizationManager>(assetManager, localizationSettings));
}

Shared<LocalizationManager> Localizer::GetManager() {
  if (!LocalizationManager::Instance()) throw InvalidOperationError("Initialize not called yet");
  return LocalizationManager::Instance();
}

Shared<Language> Localizer::GetSelectedLanguage() { return GetManager()->GetSelectedLanguage(); }

Task<> Localizer::SetSelectedLanguageAsync(const Text& languageCode) {
  return GetManager()->SetSelectedLanguageAsync(languageCode);
}

std::string Localizer::LookUp(const Text& key, std::span<const FormatArgument> arguments) {
  return GetManager()->GetText(key, arguments);
}

}  // namespace Corvane::LocalizationV2
