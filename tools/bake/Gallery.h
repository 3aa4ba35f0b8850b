#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "engine/math/Rect.h"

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

/// Measures the pictures of the content, each once.
class Gallery {
 public:
  explicit Gallery(std::filesystem::path root) : _root(std::move(root)) {}

  /// Null when there is no picture of this path. Throws BakeError for a damaged one.
  const Measures* Find(const std::string& path);
  /// What is drawn of a picture that there is, to the pixel.
  Engine::Rect MeasureExactly(const std::string& path);

 private:
  std::string ReadAnchor(const std::filesystem::path& file) const;

  std::filesystem::path _root;
  std::map<std::string, Measures> _measured;
  std::map<std::string, Engine::Rect> _exactly;
};

}  // namespace Bake
