#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "tools/bake/Source.h"
#include "tools/bake/Workshop.h"
#include "tools/bake/pictures/Page.h"
#include "tools/bake/pictures/Preview.h"

namespace Bake {

/// Turns the content's SVG files into sprites and their textures, and adds what the bake draws by itself: silhouettes,
/// close-ups, and each prop as a whole. Everything throws BakeError.
class Pictures {
 public:
  /// `root` is the content folder. The pixels are ordered from the workshop.
  Pictures(std::filesystem::path root, Workshop& workshop, Sources& sources)
      : _root(std::move(root)), _workshop(workshop), _sources(sources) {}

  /// `settings` is what import.json says of the file.
  void Read(const std::string& file, Engine::JsonValue settings);

  /// When all assets are there that name a picture: they decide who shares a page, and what is drawn besides. Gets what
  /// menus show of the props, and those that have an outline.
  void Finish(const std::vector<Preview>& previews, const std::vector<Preview>& outlined);

 private:
  void AddSharedPages();
  void AddPreviews(const std::vector<Preview>& previews);
  void AddSilhouettes(const std::vector<Preview>& outlined);
  void AddCloseUps();
  std::vector<Picture> FindPicturesWanted(std::string_view ending) const;
  void AddPage(const std::string& path, const Page& page, Engine::JsonValue fields);
  Source& AddTexture(const std::string& path, const Page& page, Engine::JsonValue fields);

  std::filesystem::path _root;
  Workshop& _workshop;
  Sources& _sources;
  std::map<std::filesystem::path, std::vector<Picture>> _sharingPages;  // by folder
};

}  // namespace Bake
