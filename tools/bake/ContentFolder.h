#pragma once

#include <deque>
#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "tools/bake/Authoring.h"
#include "tools/bake/Page.h"
#include "tools/bake/Source.h"
#include "tools/bake/Texts.h"
#include "tools/bake/Workshop.h"

namespace Bake {

/// Turns the files that authors make into assets.
class ContentFolder {
 public:
  /// Reads everything below `root`. The pixels of pages and the sounds of recipes are ordered from the workshop, and
  /// are there once that has finished. Throws BakeError.
  ContentFolder(std::filesystem::path root, Workshop& workshop);

  std::deque<Source>& GetSources() { return _sources; }
  const std::set<std::string>& GetSavedIds() const { return _authoring.GetSavedIds(); }

 private:
  void ReadFolder(const std::filesystem::path& folder);
  void AddSharedPages();
  void ReadAsset(const std::string& file, Engine::JsonValue settings, std::vector<Picture>& sharingPages);
  void ReadPicture(const std::string& file, Engine::JsonValue settings, std::vector<Picture>& sharingPages);
  std::vector<Picture> FindPicturesWanted(std::string_view ending) const;
  void AddSilhouettes();
  void AddCloseUps();
  void AddPreviews();
  void AddPage(const std::string& path, const Page& page, Engine::JsonValue fields);
  Source& AddTexture(const std::string& path, const Page& page, Engine::JsonValue fields);
  Source& Add(const std::string& file, const std::string& path, Engine::JsonValue document);
  void StoreDocuments();

  std::filesystem::path _root;
  Workshop& _workshop;
  Authoring _authoring;
  Texts _texts;
  std::deque<Source> _sources;
  std::map<std::string, Source*> _sourcesByPath;
  std::map<std::filesystem::path, std::vector<Picture>> _sharingPages;  // by folder
};

}  // namespace Bake
