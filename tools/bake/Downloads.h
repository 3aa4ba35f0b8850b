#pragma once

#include <filesystem>
#include <string>

#include "engine/assets/AssetCatalog.h"

namespace Bake {

/// Which parts of the content are downloaded instead of shipped.
struct Downloads {
  static constexpr const char* FileName = "downloads.json";

  /// Nothing is downloaded when the content has no such file. Throws BakeError.
  static Downloads Read(const std::filesystem::path& content);

  /// The name of the DLC reference that lists a bundle's folder; empty for a shipped bundle.
  std::string FindReferenceOf(const std::string& bundle) const;

  std::string StorageKey = "content";
  Engine::DlcBuildType BuildType = Engine::DlcBuildType::Debug;
  bool UsesStorePacks = false;
  Engine::OrderedMap<std::string, Engine::List<std::string>> References;  // to the bundles of their folders
  Engine::List<std::string> Files;                                        // downloaded as they are
};

}  // namespace Bake
