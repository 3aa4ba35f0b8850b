#pragma once

#include "engine/assets/Asset.h"
#include "engine/assets/AssetReference.h"
#include "game/util/Namespaces.h"

namespace Corvane::LocalizationV2 {

/// One language that the game speaks.
class Language : public Record {
 public:
  /// In lower case: "en", "zh-hant".
  const std::string& GetLanguageCode() const { return _languageCode; }
  bool IsRightToLeftLanguage() const { return _isRightToLeftLanguage; }
  /// OpenType tags.
  ReadOnlyList<Text> GetFontFeatures() const { return _fontFeatures; }
  AssetReference GetTranslationAsset() const { return _translationAsset; }

 private:
  std::string _languageCode;
  bool _isEasternLanguage = false;
  bool _isRightToLeftLanguage = false;
  List<Text> _fontFeatures;
  AssetReference _translationAsset;

  FIELDS(Record, _languageCode, _isEasternLanguage, _isRightToLeftLanguage, _fontFeatures, _translationAsset)
};

/// The languages of the game. "en" must be among them.
class LocalizationSettings : public Asset {
 public:
  ReadOnlyList<Shared<Language>> GetLanguages() const { return _languages; }
  AssetReference GetKeysAsset() const { return _keysAsset; }

  /// The one with exactly this code, or none.
  Shared<Language> GetLanguage(std::string_view languageCode) const;
  bool IsLanguageSupported(std::string_view langCode) const { return GetLanguage(langCode) != nullptr; }

 private:
  List<Shared<Language>> _languages;
  AssetReference _keysAsset;

  FIELDS(Asset, _languages, _keysAsset)
};

/// All keys, or their texts in one language at the same places.
class LocalizationAsset : public Asset {
 public:
  ReadOnlyList<Text> GetValues() const { return _values; }

 private:
  List<Text> _values;

  FIELDS(Asset, _values)
};

}  // namespace Corvane::LocalizationV2
