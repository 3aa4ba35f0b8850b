#pragma once

#include <string>

#include "engine/core/Ref.h"
#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::LocalizationV2 {

class LocalizationSettings;

/// Finds the game's language for a device's.
class LanguageCode {
 public:
  static constexpr const char* Default = "en";

  /// The same code, else the first one that it begins with ("pt" for "pt-BR"), else the default. Traditional Chinese
  /// never falls back to simplified.
  static std::string Parse(const Text& rawLangCode, Ref<LocalizationSettings> localizationSettings);

 private:
  // Both take lower case.
  static std::string ConvertChinese(std::string code);
  static bool IsTraditionalChinese(std::string_view code);
};

}  // namespace Corvane::LocalizationV2
