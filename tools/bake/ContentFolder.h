#pragma once

#include <deque>
#include <filesystem>
#include <set>
#include <string>

#include "tools/bake/Source.h"
#include "tools/bake/Texts.h"
#include "tools/bake/Workshop.h"
#include "tools/bake/authoring/Authoring.h"
#include "tools/bake/pictures/Pictures.h"

namespace Bake {

/// Turns the files that authors make into assets.
class ContentFolder {
 public:
  /// Reads everything below `root`. The pixels of pages and the sounds of recipes are ordered from the workshop, and
  /// are there once that has finished. Throws BakeError.
  ContentFolder(std::filesystem::path root, Workshop& workshop);

  std::deque<Source>& GetSources() { return _sources.GetAll(); }
  const std::set<std::string>& GetSavedIds() const { return _authoring.GetSavedIds(); }

 private:
  void ReadFolder(const std::filesystem::path& folder);
  void ReadAsset(const std::string& file, Engine::JsonValue settings);
  void StoreDocuments();

  std::filesystem::path _root;
  Workshop& _workshop;
  Sources _sources;
  Pictures _pictures;
  Authoring _authoring;
  Texts _texts;
};

}  // namespace Bake
