#pragma once

#include <string_view>

namespace Corvane::Enterprise {

/// The languages of the legal pages.
class UrlData {
 public:
  /// The licence agreement exists in these.
  static constexpr std::string_view EulaLanguageSet[] = {"ar", "de", "en", "es", "fr", "hi", "it",     "ja",
                                                         "ko", "pt", "ru", "tr", "vi", "zh", "zh-hant"};

  /// "zh" may be in any case, the script or region after it only in lower case.
  static bool IsTraditionalChinese(std::string_view rawLangCode);
};

}  // namespace Corvane::Enterprise
