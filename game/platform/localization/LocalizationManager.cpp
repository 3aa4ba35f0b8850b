/*
 * Switches the selected language and turns keys into texts. Keys and translations are parallel
 * lists, so a key's index in the one is its text's index in the other. A switch drops the old
 * texts, loads the new ones, checks that the counts agree and only then changes the language and
 * raises the event. GetText reads what the last switch left behind.
 */
#include "game/platform/localization/LocalizationManager.h"

#include "engine/core/Frame.h"
#include "engine/text/RightToLeft.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/platform/localization/LanguageCode.h"
#include "game/platform/localization/LocalizationSettings.h"

namespace Corvane::LocalizationV2 {

ERROR_KIND(MissingReferenceError, Error, "An asset is missing.");

LocalizationManager::LocalizationManager(Shared<Enterprise::AssetManager> assetManager,
                                         Ref<LocalizationSettings> localizationSettings)
    : _localizationSettings(localizationSettings) {
  if (!assetManager) ThrowArgumentNull("assetManager");
  if (!localizationSettings) ThrowArgumentNull("localizationSettings");
  _assetLoader = MakeShared<Enterprise::AssetLoader>(assetManager);
}

Task<> LocalizationManager::SetSelectedLanguageAsync(Text languageCode) {
  const std::string code = LanguageCode::Parse(languageCode, _localizationSettings);
  // The same code counts as done only while its texts are held, so a language whose loading failed
  // can be selected again.
  if (_languageTranslations && _selectedLanguage->GetLanguageCode() == code) co_return;

  // UnloadTranslations finds the asset through _selectedLanguage, which must still be the old
  // language here.
  if (_languageTranslations) UnloadTranslations();
  const auto loading = LoadLanguageAsync(code);
  const Ref<LocalizationAsset> translations = co_await loading;

  // Texts and language are both in place before the event is raised, so listeners can already call
  // GetText for the new language.
  _languageTranslations = translations;
  const Shared<Language> previous = std::exchange(_selectedLanguage, _localizationSettings->GetLanguage(code));
  OnSelectedLanguageChanged.Raise(previous, _selectedLanguage);
}

Task<Ref<LocalizationAsset>> LocalizationManager::LoadLanguageAsync(std::string languageCode) {
  const AssetReference translationAsset = _localizationSettings->GetLanguage(languageCode)->GetTranslationAsset();
  // The keys are the same for all languages and are loaded once; later switches pass them on as a
  // finished task and wait for the translations alone.
  auto keys =
      _keys ? CompletedTask(_keys) : _assetLoader->LoadAsync<LocalizationAsset>(_localizationSettings->GetKeysAsset());
  const auto translations = _assetLoader->LoadAsync<LocalizationAsset>(translationAsset);
  const auto both = All(keys, translations);
  co_await both;

  // Keys that have loaded are kept even when the translation fails the checks below, and from then
  // on GetText shows keys instead of throwing.
  _keys = keys.GetResult();
  if (!_keys) throw MissingReferenceError("Invalid localization key asset");
  const Ref<LocalizationAsset> loaded = translations.GetResult();
  if (!loaded) throw MissingReferenceError("Invalid localization translation asset for language=" + languageCode);

  // Equal counts keep each key's index valid in the texts: 300 keys with 299 texts are refused, as
  // the last key would point past the end.
  if (_keys->GetValues().Count() != loaded->GetValues().Count()) {
    throw OutOfRangeError(Format("Number of keys does not match number of translations!\nKey: {0}, {1}: {2}",
                                 _keys->GetValues().Count(), languageCode, loaded->GetValues().Count()));
  }
  co_return loaded;
}

void LocalizationManager::UnloadTranslations() {
  _languageTranslations = nullptr;
  _assetLoader->Unload(_selectedLanguage->GetTranslationAsset());
}

std::string LocalizationManager::GetText(const Text& key, std::span<const FormatArgument> args) const {
  if (!_keys) throw ArgumentNullError("No language has been loaded yet.");

  const int index = _keys->GetValues().IndexOf(key);
  if (index < 0 && !key.IsNullOrEmpty()) Log::Error(Format("No text has the key '{0}'.", key));
  const Text translation = index >= 0 && _languageTranslations ? _languageTranslations->GetValues()[index] : Text();
  if (translation.IsNullOrEmpty()) return GetKeyAsText(key, args);

  const bool isRightToLeft = _selectedLanguage->IsRightToLeftLanguage();
  std::string text = *translation;
  // The marks go around the placeholders, so isolating comes before filling in, and shaping comes
  // last because it needs the whole sentence. Without arguments the text isn't formatted at all,
  // and "{{" stays two braces.
  if (!args.empty()) text = FormatList(isRightToLeft ? IsolateArguments(text) : text, args.data(), args.size());
  return isRightToLeft ? ShapeRightToLeft(text) : text;
}

std::string LocalizationManager::IsolateArguments(std::string_view pattern) {
  constexpr std::string_view begin = "\u2068";
  constexpr std::string_view end = "\u2069";
  std::string result;
  for (size_t i = 0; i < pattern.size(); ++i) {
    const bool isBrace = pattern[i] == '{' || pattern[i] == '}';
    // At the last character the substring after it is empty, so a closing brace there never passes
    // for a doubled one.
    if (isBrace && pattern.substr(i + 1, 1) == pattern.substr(i, 1)) {
      result += pattern[i++];  // "{{" and "}}" are no arguments
      result += pattern[i];
      continue;
    }
    if (pattern[i] == '{') result += begin;
    result += pattern[i];
    if (pattern[i] == '}') result += end;
  }
  return result;
}

std::string LocalizationManager::GetKeyAsText(const Text& key, std::span<const FormatArgument> args) {
  std::string text = key.ToString();
  // The address tells the first argument from the rest: "shop.title" with 3 and 5 gives
  // "shop.title (3, 5)".
  for (const FormatArgument& argument : args) text += (&argument == args.data() ? " (" : ", ") + argument.Write("");
  return args.empty() ? text : text + ")";
}

ON_RESET(Game, [] { LocalizationManager::SetInstance(nullptr); })

}  // namespace Corvane::LocalizationV2
