#pragma once

#include <span>
#include <string>

#include "engine/core/Event.h"
#include "engine/core/Format.h"
#include "engine/core/Shared.h"
#include "engine/core/Task.h"
#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {
class AssetLoader;
class AssetManager;
}  // namespace Corvane::Enterprise

namespace Corvane::LocalizationV2 {

class Language;
class LocalizationAsset;
class LocalizationSettings;

/// Holds the keys, and the texts of the selected language. The game asks it through Localizer.
class LocalizationManager : public SharedObject {
 public:
  /// With the language before, which is none at first, and the new one.
  Event<Shared<Language>, Shared<Language>> OnSelectedLanguageChanged;

  LocalizationManager(Shared<Enterprise::AssetManager> assetManager, Ref<LocalizationSettings> localizationSettings);

  /// None until localization is initialized.
  static Shared<LocalizationManager> Instance() { return _instance; }
  static void SetInstance(Shared<LocalizationManager> instance) { _instance = std::move(instance); }

  /// None until the first one has loaded.
  Shared<Language> GetSelectedLanguage() const { return _selectedLanguage; }
  /// Gives up the present texts first. Until the new ones are there, and after a failure, keys show themselves.
  Task<> SetSelectedLanguageAsync(Text languageCode);

  /// Throws ArgumentError until the first language has loaded.
  std::string GetText(const Text& key, std::span<const FormatArgument> args) const;

 private:
  /// So that a price or a name in an Arabic sentence keeps its own order.
  static std::string IsolateArguments(std::string_view pattern);
  static std::string GetKeyAsText(const Text& key, std::span<const FormatArgument> args);
  Task<Ref<LocalizationAsset>> LoadLanguageAsync(std::string languageCode);
  void UnloadTranslations();

  static inline Shared<LocalizationManager> _instance;

  Shared<Enterprise::AssetLoader> _assetLoader;
  Ref<LocalizationSettings> _localizationSettings;
  Ref<LocalizationAsset> _keys;
  Ref<LocalizationAsset> _languageTranslations;  // of the selected language, or none
  Shared<Language> _selectedLanguage;
};

}  // namespace Corvane::LocalizationV2
