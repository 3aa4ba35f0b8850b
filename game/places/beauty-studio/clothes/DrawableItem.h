#pragma once

#include "engine/core/Task.h"
#include "engine/math/Rect.h"
#include "engine/scene/Component.h"
#include "game/Gameplay/characters/customization/UserGeneratedCharacterSkinPartUtils.h"

namespace Engine {
class Material;
class Mesh;
class MeshRenderer;
class RenderTexture;
class Sprite;
}  // namespace Engine

namespace Corvane::World {

class CharacterRigPart;
class IDrawTool;

/// One piece of a garment to paint on: its front, a sleeve, or the picture of the folded garment. The paint may reach
/// beyond the piece's outline, which only cuts what is shown.
class DrawableItem : public Component, public IDrawableSkinPart {
 public:
  /// A folded piece can't be hit. It takes its paint from another.
  MEMBER_ENUM(ItemPart, Regular, Folded);

  static constexpr float PixelsPerUnit = 100;

  /// Begins white, with so many pixels for each unit of the world that it covers now.
  void Initialize();
  void Deinitialize();
  void Clear();

  /// One segment of a stroke. Does nothing before it is initialised.
  void ApplyTool(Shared<IDrawTool> drawTool, Vector3 previousWorldPoint, Vector3 currentWorldPoint,
                 Quaternion rotation = {1, 0, 0, 0}, Vector2 scale = {1, 1});
  /// Shows the part of the other's paint that lies where this piece lies.
  void SampleFromDrawableItem(Ref<DrawableItem> other);

  /// Within its outline.
  bool IsPointInsideCollider(Vector3 worldPoint) const;
  bool IsToolOverlappingDrawArea(Shared<IDrawTool> drawTool, Vector3 worldPoint) const;
  /// From (0, 0) at the bottom left of its rectangle to (1, 1), and beyond.
  Vector2 GetLocalUV(Vector3 worldPoint) const;

  /// As it is worn: cut by the outline, with its folds, and of the outline's size. Empty when that fails.
  Task<std::string> GeneratePngDataAsync();

  ItemPart GetPartType() const { return _partType; }
  std::string GetSkinPartKey() const override;
  Vector2Int GetGeneratedTextureSize() const override;
  Ref<Sprite> GetMask() const { return _mask; }
  /// None before it is initialised.
  Ref<RenderTexture> GetPaint() const { return _outputTexture; }
  /// In its own units.
  Rect GetRect() const;

 protected:
  void Destroyed() override { Deinitialize(); }

 private:
  Vector2 GetWorldScale() const;
  bool IsPointInShape(Vector2 localPoint) const;

  Ref<CharacterRigPart> _targetCharacterRigPart;  // that it dresses
  ItemPart _partType = ItemPart::Regular;
  Ref<MeshRenderer> _outputRenderer;
  Ref<Sprite> _mask;                // its shape, with an outline
  Ref<Texture> _overlayTexture;     // its folds, drawn over the paint
  Ref<Material> _samplingMaterial;  // only of a folded piece

  Ref<RenderTexture> _outputTexture;
  Ref<Mesh> _mesh;

  FIELDS(Component, _targetCharacterRigPart, _partType, _outputRenderer, _mask, _overlayTexture, _samplingMaterial)
};

}  // namespace Corvane::World
