#pragma once

#include <optional>
#include <string>

#include "engine/core/Task.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Material;
class MeshRenderer;
class RenderTexture;
class Texture;
}  // namespace Engine

namespace Corvane::World {

class FacePaintStickerItem;
class TextureDrawTool;

/// How a stroke changes the paint: in the tool's colour, by uncovering a picture, or by taking paint away.
ENUM(FacePaintToolMode, Basic, Reveal, Eraser);

/// The paint of a face, in a texture that lies over the square mesh of a renderer on it. It shows nothing itself: that
/// renderer's material reads the texture, so each stroke is seen at once. What can't be done answers false, and most of
/// it is written to the log.
class FacePaintCanvas : public Component {
 public:
  /// Empties it. Does nothing for a size below 1.
  void Initialize(Ref<Texture> maskTexture, Vector2Int textureSize);
  /// On the face, where its mesh is the square that can be painted.
  void SetInputRenderer(Ref<MeshRenderer> renderer) { _inputRenderer = renderer; }
  /// Paints nothing with it. That compiles its shader, for which the first dab would have to wait.
  void TryOut(Ref<Material> material, Ref<Texture> picture = nullptr) const;
  void Clear();
  /// Goes on from such a picture, which may have any size. That is no change.
  void LoadTexture(Ref<Texture> picture);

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
  /// Makes that PNG ahead of time. GetTextureBytes then takes long only if it isn't ready, or the paint has changed.
  Task<> PrepareTextureBytes();
  /// Whether anything was painted or cleared since it was initialised.
  bool HasChanged() const { return _changeCount > 0; }

  Ref<RenderTexture> GetPaintTexture() const { return _paintTexture; }
  Ref<Texture> GetMaskTexture() const { return _maskTexture; }
  void SetRevealTexture(Ref<Texture> texture) { _revealTexture = texture; }
  Ref<MeshRenderer> GetInputRenderer() const { return _inputRenderer; }

 protected:
  void Destroyed() override;

 private:
  /// A place on the face: in the world, and as a share of the paint's size, which may lie beyond its edges.
  struct Place {
    Vector3 Projected;
    Vector2 Uv;

    bool IsOnPaint() const { return Uv.x >= 0 && Uv.y >= 0 && Uv.x <= 1 && Uv.y <= 1; }
  };

  bool CanPaint() const;
  Place FindPlace(Vector3 worldPosition, std::optional<Vector2> screenPosition) const;
  Vector3 ProjectOntoFace(Vector3 worldPosition, std::optional<Vector2> screenPosition) const;
  Matrix4 GetWorldToUv() const;
  bool Reaches(const Place& from, const Place& to, Vector2 brushSize) const;
  void LogMiss(const Place& place) const;
  Ref<RenderTexture> DrawWithinMask() const;

  Ref<Material> _compositeMaterial;
  Ref<Material> _stickerMaterial;

  Ref<MeshRenderer> _inputRenderer;
  Ref<RenderTexture> _paintTexture;
  Ref<Texture> _maskTexture;
  Ref<Texture> _revealTexture;
  int _changeCount = 0;
  std::string _png;            // of the paint as it was
  int _changeCountOfPng = -1;  // after so many changes

  FIELDS(Component, _compositeMaterial, _stickerMaterial)
};

}  // namespace Corvane::World
