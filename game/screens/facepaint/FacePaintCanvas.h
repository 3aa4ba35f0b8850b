#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/scene/Component.h"
#include "game/shell/util/Namespaces.h"

namespace Engine {
class Material;
class Renderer;
class RenderTexture;
class Texture;
}  // namespace Engine

namespace Corvane::World {

class CharacterBodyHeightOption;
class FacePaintStickerItem;
class TextureDrawTool;

/// How a stroke changes the paint: in the tool's colour, by uncovering a picture, or by taking paint away.
ENUM(FacePaintToolMode, Basic, Reveal, Eraser);

/// The paint of a face, in a texture that lies over a rectangle of it. It shows nothing itself: the face's material
/// reads the texture, so each stroke is seen at once. What can't be done is written to the log, and answers false.
class FacePaintCanvas : public Component {
 public:
  /// Empties it. Does nothing for a size below 1.
  void Initialize(Ref<Texture> maskTexture, Vector2Int textureSize, Ref<Texture> revealTexture);
  /// Bodies have their faces in other places. One that no override names keeps the rectangle.
  void ApplyPaintRect(Ref<CharacterBodyHeightOption> bodyHeightOption);
  void Clear();
  /// Of any size. False, and nothing changes, when it is no PNG.
  bool LoadTexture(std::string_view png);

  /// One segment of a stroke. Where a screen position is given, what lies below it on the face counts.
  bool ApplyTool(Shared<TextureDrawTool> drawTool, FacePaintToolMode toolMode, Vector3 previousWorldPosition,
                 Vector3 currentWorldPosition, std::optional<Vector2> previousScreenPosition = {},
                 std::optional<Vector2> currentScreenPosition = {});
  /// Paints it where it lies now, within the mask. The sticker stays.
  bool ApplySticker(Ref<FacePaintStickerItem> sticker);
  /// From a point in the source's space to one of the paint, from (0, 0) at its bottom left to (1, 1).
  bool TryGetLocalToCanvasUvMatrix(Ref<Transform> sourceTransform, Matrix4& matrix) const;

  /// The paint within the mask, as a PNG; empty without a mask.
  std::string GetTextureBytes() const;
  /// The name of the player's file that holds it now; none without a mask.
  Text SaveTextureToDisk() const;

  Ref<RenderTexture> GetPaintTexture() const { return _paintTexture; }
  Ref<Texture> GetMaskTexture() const { return _maskTexture; }
  Ref<Texture> GetRevealTexture() const { return _revealTexture; }
  void SetRevealTexture(Ref<Texture> texture) { _revealTexture = texture; }
  /// The face. Its transform's space is that of the paint rectangle.
  Ref<Renderer> GetInputRenderer() const { return _inputRenderer; }
  void SetInputRenderer(Ref<Renderer> renderer) { _inputRenderer = renderer; }

 private:
  Ref<Renderer> _inputRenderer;
  Ref<RenderTexture> _paintTexture;
  Ref<Texture> _maskTexture;
  Ref<Texture> _revealTexture;
};

}  // namespace Corvane::World
