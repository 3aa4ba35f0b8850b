#pragma once

#include <deque>
#include <filesystem>
#include <map>
#include <set>
#include <string>

#include "tools/bake/Downloads.h"
#include "tools/bake/Source.h"

namespace Bake {

/// All that a bake puts out: the bundles, their catalog, and the files for the content server.
class Shipment {
 public:
  /// Takes the bytes out of the checked sources. Throws BakeError.
  Shipment(std::deque<Source>& sources, Downloads downloads, const std::filesystem::path& content);

  /// Leaves alone the files that are as they should be, and removes those of earlier bakes. Answers how many it wrote.
  int WriteTo(const std::filesystem::path& folder) const;

 private:
  void FindDependencies(const std::deque<Source>& sources);
  void AddBundles(std::deque<Source>& sources);
  void AddPlainDownloads(const std::filesystem::path& content);
  void AddVideos(const std::filesystem::path& content);
  void AddReferences();
  Engine::BundleDetails AddFile(const std::string& name, std::string bytes, bool isDownloaded);

  Downloads _downloads;
  Engine::AssetCatalog _catalog;
  Engine::OrderedMap<std::string, Engine::List<std::string>> _dependencies;  // direct or not
  Engine::OrderedMap<std::string, Engine::DlcBundlePlace> _places;
  std::map<std::filesystem::path, std::string> _files;
};

}  // namespace Bake
