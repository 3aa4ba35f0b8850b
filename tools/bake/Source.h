#pragma once

#include <algorithm>
#include <string>

#include "engine/assets/BundleFile.h"
#include "engine/json/JsonValue.h"

namespace Bake {

/// An asset on its way from the content folder into a bundle.
struct Source {
  std::string File;            // below the content folder; what messages name
  Engine::JsonValue Document;  // "is" and the fields
  Engine::StoredAsset Stored;
  std::string Folder;  // whose bundle holds it, where that isn't the folder of its path

  /// Each folder of the content is one bundle.
  std::string GetBundle() const {
    return BundleOfFolder(Folder.empty() ? std::filesystem::path(Stored.Path).parent_path().string() : Folder);
  }

  static std::string BundleOfFolder(std::string folder) {
    std::ranges::replace(folder, '/', '-');
    return folder.empty() ? "content" : folder;
  }
};

}  // namespace Bake
