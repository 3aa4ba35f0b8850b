#pragma once

#include <optional>

#include "engine/assets/AssetReference.h"
#include "engine/graphics/DrawList.h"
#include "engine/types/Fields.h"
#include "game/util/Namespaces.h"

namespace Engine {
class RenderTexture;
}

namespace Corvane::Enterprise {
class AssetLoader;
}

namespace Corvane::World {

/// Paints strokes into a render texture, a segment at a time.
class IDrawTool {
 public:
  /// One segment. Places are pixels of the target, from its bottom left; scales multiply the tool's size.
  struct ToolDrawProperties {
    Vector2 DrawCoordinatesBegin;
    Vector2 DrawCoordinatesEnd;
    Quaternion RotationBegin{1, 0, 0, 0};
    Quaternion RotationEnd{1, 0, 0, 0};
    Vector2 ScaleBegin{1, 1};
    Vector2 ScaleEnd{1, 1};
    Matrix4 PixelToWorldMatrix{1};  // for the material
  };

  virtual ~IDrawTool() = default;

  /// In pixels.
  virtual Vector2 GetSize() const = 0;
  virtual void Init(Shared<AssetLoader> assetLoader) = 0;
  virtual void Apply(Ref<RenderTexture> target, const ToolDrawProperties& properties) = 0;
};

/// Stamps its material at even distances. What is left after the last stamp counts for the next segment, so a stroke
/// begins with one of no length: that gives one stamp, and leaves nothing.
class TextureDrawTool : public Record, public IDrawTool {
 public:
  Vector2 GetSize() const override { return _size; }
  float GetSpacing() const { return _spacing; }
  Ref<Material> GetDrawMaterial() const { return _drawMaterial; }
  void SetDrawMaterial(Ref<Material> material) { _drawMaterial = material; }
  AssetReference GetSoundStateControllerPrefabReference() const { return _soundStateControllerPrefabReference; }

  /// Loads the material, if content names one.
  void Init(Shared<AssetLoader> assetLoader) override;
  void SetConfiguration(Ref<Material> drawMaterial, Vector2 size, float spacing);
  /// Without a material the clone gets a copy of this one's, which whoever asked unloads.
  Shared<TextureDrawTool> Clone(Ref<Material> drawMaterialOverride = nullptr, std::optional<Vector2> sizeOverride = {},
                                std::optional<float> spacingOverride = {}) const;

  /// The material's "_PixelToWorldMatrix" is set for it.
  void Apply(Ref<RenderTexture> target, const ToolDrawProperties& properties) override;

 private:
  void StampAlong(const ToolDrawProperties& segment);
  void DrawStampAt(Vector3 position, Quaternion rotation, Vector2 scale);

  Ref<Material> _drawMaterial;
  AssetReference _drawMaterialReference;
  Vector2 _size{1, 1};
  float _spacing = 0.1f;  // of its width, but never less than a pixel
  AssetReference _soundStateControllerPrefabReference;

  float _residualDistance = 0;  // pixels since the last stamp
  Geometry _stamps;             // both are members, so that their memory serves again
  DrawList _drawList;

  FIELDS(Record, _drawMaterial, _drawMaterialReference, _size, _spacing, _soundStateControllerPrefabReference)
};

}  // namespace Corvane::World
