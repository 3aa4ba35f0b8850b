#pragma once

#include <span>
#include <string>

#include "engine/core/Format.h"
#include "engine/core/Shared.h"
#include "engine/core/Task.h"
#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {
class AssetManager;
}

namespace Corvane::LocalizationV2 {

class Language;
class LocalizationManager;
class LocalizationSettings;

/// Gives the game its texts in the selected language. Throws InvalidOperationError until it is initialized.
class Localizer {
 public:
  static void Initialize(Shared<Enterprise::AssetManager> assetManager, Ref<LocalizationSettings> localizationSettings);

  /// None until the first one has loaded.
  static Shared<Language> GetSelectedLanguage();
  /// Takes a device's code, such as "es-MX". One that the game doesn't speak gives English.
  static Task<> SetSelectedLanguageAsync(const Text& languageCode);

  /// The arguments fill "{0}" and "{1}". A key without a text is reported and shows itself: "shop.title (3)". A text
  /// from right to left comes shaped, for RichTextExtensions::SetLocalizedText; it must not become an argument of
  /// another.
  template <class... Arguments>
  static std::string GetText(const Text& key, const Arguments&... arguments) {
    const std::initializer_list<FormatArgument> list = {FormatArgument(arguments)...};
    return LookUp(key, {list.begin(), list.size()});
  }

 private:
  static Shared<LocalizationManager> GetManager();
  static std::string LookUp(const Text& key, std::span<const FormatArgument> arguments);
};

}  // namespace Corvane::LocalizationV2
