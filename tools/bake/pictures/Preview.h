#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/json/JsonValue.h"
#include "engine/math/Color.h"
#include "tools/bake/pictures/Gallery.h"

namespace Bake {

/// The picture of a whole prop, and the path and folder of the asset that it becomes.
struct Preview {
  std::string Path;
  std::string Folder;
  Picture Drawn;
};

/// Draws all of a prop in one picture: closed, switched off and by day.
class PreviewArtist {
 public:
  /// `root` is the content folder.
  PreviewArtist(const std::filesystem::path& root, Gallery& gallery) : _root(root), _gallery(gallery) {}

  /// Nothing for a prop without a picture. `prop` is its whole template, and `file` what the picture is called. It is
  /// anchored where the prop is, and made smaller when one side is longer than that many points.
  std::optional<Picture> Draw(const Engine::JsonValue& prop, const std::string& file, float longestSide);

 private:
  /// What a material makes of a colour that was drawn. None leaves the picture as it is.
  using Paint = std::function<Engine::Color(const Engine::Color&)>;

  struct Piece {
    std::string Path;
    glm::mat3 ToProp;  // points, downwards
    bool IsInFront;
    float Depth;
    Paint Colors;
  };

  void Collect(const Engine::JsonValue& object, glm::mat3 toProp, bool isInFront, float depth);
  Paint FindPaint(const Engine::JsonValue& object);
  /// None for a vessel that begins empty.
  std::optional<Engine::Color> FindColorOfLiquid();
  /// The greys of a picture become the colours of a row, all of them tinted.
  Paint PaintFromPalette(const std::string& palette, size_t row, Engine::Color tint) const;
  const Engine::JsonValue& ReadAsset(const std::string& path);
  /// `number` sets it apart from the other pieces.
  std::string Describe(const Piece& piece, size_t number) const;

  std::filesystem::path _root;
  Gallery& _gallery;
  std::map<std::string, Engine::JsonValue> _assets;
  const Engine::JsonValue* _prop = nullptr;
  std::vector<Piece> _pieces;
};

}  // namespace Bake
