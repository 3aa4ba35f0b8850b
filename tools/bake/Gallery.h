#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "engine/math/Rect.h"
#include "tools/bake/Picture.h"
#include "tools/bake/Workshop.h"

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
  std::string ReadAnchor(const std::filesystem::path& file) const;

  std::filesystem::path _root;
  Workshop& _workshop;
  std::map<std::string, Measures> _measured;
  std::map<std::string, Engine::Rect> _exactly;
};

}  // namespace Bake
