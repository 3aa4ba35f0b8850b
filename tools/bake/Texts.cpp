/*
 * Gathers translated texts by key and turns them into assets: one list of keys and one list of
 * texts per language. Read must have taken in all files before MakeAssets runs, as that checks the
 * keys named in the other assets against the complete set. The lists are tied together by position
 * alone.
 */
#include "tools/bake/Texts.h"

#include <algorithm>
#include <set>

#include "tools/bake/BakeError.h"
#include "tools/bake/Document.h"

namespace Bake {

using Engine::JsonValue;

namespace {

const JsonValue& RequireTextsField(const JsonValue& json, const std::string& name, const Source& settings) {
  const JsonValue* field = FindField(json, name);
  if (!field) throw BakeError(settings.File, name + ": it is needed");
  return *field;
}

/// The digits of "{0}", "{1:F2}" and their like.
std::set<char> ArgumentsOfText(const std::string& text) {
  // A set, so order and repetition don't count: "{1} {0} {0}" has the same arguments as "{0} {1}".
  std::set<char> digits;
  for (size_t i = 1; i < text.size(); ++i) {
    if (text[i - 1] == '{' && text[i] >= '0' && text[i] <= '9') digits.insert(text[i]);
  }
  return digits;
}

Source MakeListOfTexts(const Source& settings, const JsonValue& path, JsonValue values) {
  // Carries the file of the settings, so that messages about the made asset name the place that
  // asked for it.
  Source source{settings.File, JsonValue::MakeObject()};
  source.Stored.Path = path.AsString();
  source.Document.Set("is", "LocalizationAsset");
  source.Document.Set("values", std::move(values));
  return source;
}

}  // namespace

bool Texts::IsFileOfTexts(const std::filesystem::path& file) {
  // "texts.json" counts in any folder, other names only directly in the top folder "texts":
  // "texts/menu.json" does, "texts/a/menu.json" doesn't.
  return file.filename() == "texts.json" || (file.parent_path() == "texts" && file.extension() == ".json");
}

void Texts::Read(const std::filesystem::path& root, const std::string& file) {
  const JsonValue document = ReadDocument(root, file);
  for (const auto& [key, languages] : document.Entries()) {
    if (!languages.IsObject()) throw BakeError(file, key + ": an object of texts by language is needed");
    // A key belongs to one file; its languages can't be spread over several.
    if (const auto [other, isNew] = _entries.emplace(key, Entry{file, languages}); !isNew) {
      throw BakeError(file, key + ": " + other->second.File + " has it too");
    }
  }
}

std::vector<Source> Texts::MakeAssets(const std::deque<Source>& sources) const {
  const auto settings = std::ranges::find_if(
      sources, [](const Source& source) { return Says(source.Document, "is", "LocalizationSettings"); });
  // Without settings or without texts nothing is made, and the keys in the sources go unchecked.
  if (settings == sources.end() || _entries.empty()) return {};
  for (const Source& source : sources) CheckKeysIn(source.Document, source.File);

  JsonValue keys = JsonValue::MakeArray();
  // ListLanguage walks the same entries in the same order, so the text at a position belongs to
  // the key at that position.
  for (const auto& [key, entry] : _entries) keys.Items().emplace_back(key);
  std::vector<Source> assets;
  assets.push_back(MakeListOfTexts(*settings, RequireTextsField(settings->Document, "keysAsset", *settings), keys));

  for (const JsonValue& language : RequireTextsField(settings->Document, "languages", *settings).Items()) {
    assets.push_back(MakeListOfTexts(*settings, RequireTextsField(language, "translationAsset", *settings),
                                     ListLanguage(RequireTextsField(language, "languageCode", *settings).AsString())));
  }
  return assets;
}

JsonValue Texts::ListLanguage(const std::string& code) const {
  JsonValue texts = JsonValue::MakeArray();
  for (const auto& [key, entry] : _entries) {
    const JsonValue* text = entry.Languages.Find(code);
    if (!text || !text->IsString() || text->AsString().empty()) {
      throw BakeError(entry.File, key + ": a text in \"" + code + "\" is needed");
    }
    // Compares with every language written for the key, including those that the settings don't
    // list. Values that are no text are passed over.
    for (const auto& [otherCode, other] : entry.Languages.Entries()) {
      if (!other.IsString() || ArgumentsOfText(other.AsString()) == ArgumentsOfText(text->AsString())) continue;
      throw BakeError(entry.File, key + ": \"" + code + "\" and \"" + otherCode + "\" have different arguments");
    }
    texts.Items().push_back(*text);
  }
  return texts;
}

void Texts::CheckKeysIn(const JsonValue& json, const std::string& file) const {
  if (json.IsArray()) {
    for (const JsonValue& item : json.Items()) CheckKeysIn(item, file);
  }
  if (!json.IsObject()) return;

  // The plain name "key" means a text only in this class, so the endings below don't cover it.
  if (const JsonValue* key = Says(json, "is", "RichTextLocalizer") ? FindField(json, "key") : nullptr) {
    CheckKeys(*key, file);
  }
  for (const auto& [name, value] : json.Entries()) {
    const bool namesKeys =
        name.ends_with("LocalizationKey") || name.ends_with("LocalizationKeys") || name.ends_with("L10NKey");
    // The value of such a field is taken as a key or a list of keys; other values are searched
    // deeper.
    namesKeys ? CheckKeys(value, file) : CheckKeysIn(value, file);
  }
}

void Texts::CheckKeys(const JsonValue& keys, const std::string& file) const {
  if (keys.IsArray()) {
    for (const JsonValue& key : keys.Items()) CheckKeys(key, file);
  } else if (keys.IsString() && !keys.AsString().empty() && !_entries.contains(keys.AsString())) {
    throw BakeError(file, "there is no text '" + keys.AsString() + "'");
  }
}

}  // namespace Bake
