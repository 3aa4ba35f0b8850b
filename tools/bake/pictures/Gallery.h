#pragma once

#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/json/JsonValue.h"
#include "engine/math/Rect.h"
#include "tools/bake/Workshop.h"
#include "tools/bake/pictures/Picture.h"

namespace Bake {

/// The measures of a picture in units, upwards from its anchor.
struct Measures {
  /// A picture of the same folder that its "data-parts" or "data-behind" lays on it.
  struct LoosePart {
    std::string Path;
    Engine::Vector2 At;
    bool IsBehind;
  };

  Engine::Rect Canvas;
  Engine::Rect Drawn;  // without the air around it
  std::vector<LoosePart> LooseParts;
};

/// Measures the pictures of the content, each once until it changes.
class Gallery {
 public:
  Gallery(std::filesystem::path root, Workshop& workshop) : _root(std::move(root)), _workshop(workshop) {}

  /// Null when there is no picture of this path. Throws BakeError for a damaged one.
  const Measures* Find(const std::string& path);
  /// What is drawn of a picture that there is, to the pixel.
  Engine::Rect MeasureExactly(const std::string& path);

 private:
  using Measure = Engine::Rect (Picture::*)() const;

  Engine::Rect Take(Measure measure, const char* name, const Picture& picture);
  std::optional<Measures> MeasureFile(const std::string& file);
  std::string ReadAnchor(const std::filesystem::path& file);

  std::filesystem::path _root;
  Workshop& _workshop;
  std::map<std::string, std::optional<Measures>> _measured;  // none where there is no picture
  std::map<std::string, Engine::Rect> _exactly;
  std::map<std::filesystem::path, Engine::JsonValue> _imports;  // by folder
};

}  // namespace Bake
