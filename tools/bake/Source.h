#pragma once

#include <algorithm>
#include <deque>
#include <filesystem>
#include <map>
#include <string>

#include "engine/assets/BundleFile.h"
#include "engine/json/JsonValue.h"

namespace Bake {

/// An asset on its way from the content folder into a bundle.
struct Source {
  std::string File;            // below the content folder; what messages name
  Engine::JsonValue Document;  // "is" and the fields
  Engine::StoredAsset Stored;
  std::string Folder;                          // whose bundle holds it, where that isn't the folder of its path
  std::map<std::string, std::string> Answers;  // which one filled a field, by the field's place in messages

  /// Each folder of the content is one bundle.
  std::string GetBundle() const {
    return BundleOfFolder(Folder.empty() ? std::filesystem::path(Stored.Path).parent_path().string() : Folder);
  }

  static std::string PathOfFile(const std::string& file) { return std::filesystem::path(file).replace_extension(); }

  static std::string BundleOfFolder(std::string folder) {
    std::ranges::replace(folder, '/', '-');
    return folder.empty() ? "content" : folder;
  }
};

/// All assets of a bake. They stay where they are in memory.
class Sources {
 public:
  /// Throws BakeError when another file gives an asset of this path.
  Source& Add(const std::string& file, const std::string& path, Engine::JsonValue document);

  /// Null when there is none.
  Source* Find(const std::string& path) const;

  std::deque<Source>& GetAll() { return _all; }
  const std::deque<Source>& GetAll() const { return _all; }

 private:
  std::deque<Source> _all;
  std::map<std::string, Source*> _byPath;
};

}  // namespace Bake
