#pragma once

#include <deque>
#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "tools/bake/Source.h"

namespace Bake {

/// Gathers the texts that authors write key by key, in many files, into the game's one list a language.
class Texts {
 public:
  static bool IsFileOfTexts(const std::filesystem::path& file);

  /// Throws BakeError for a key that another file has too.
  void Read(const std::filesystem::path& root, const std::string& file);

  /// The assets that the content's LocalizationSettings name; none without settings or texts. Throws BakeError for a
  /// text that lacks a language or an argument, and for a source that names a key without a text.
  std::vector<Source> MakeAssets(const std::deque<Source>& sources) const;

 private:
  struct Entry {
    std::string File;
    Engine::JsonValue Languages;
  };

  void CheckKeysIn(const Engine::JsonValue& json, const std::string& file) const;
  void CheckKeys(const Engine::JsonValue& keys, const std::string& file) const;
  Engine::JsonValue ListLanguage(const std::string& code) const;

  std::map<std::string, Entry> _entries;
};

}  // namespace Bake
