#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Graphic.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Image;
class Mesh;
class MeshRenderer;
class Sprite;
}  // namespace Engine

namespace Corvane::World {

class CharacterSkinPart;
class ColorLookupMaterialModifier;
class ColorVariationSet;
class OptionThumbnail;

/// One layer of a thumbnail. It takes the option's colour when both it and the option allow that.
class OptionThumbnailPart : public Component {
 public:
  /// The colour has changed.
  virtual void UpdateMaterial() = 0;

  FIELDS(Component)
};

class SpriteOptionThumbnailPart : public OptionThumbnailPart {
 public:
  /// The position is that of its centre before it is turned about the pivot, by degrees.
  void Initialize(Ref<OptionThumbnail> thumbnail, Ref<Sprite> sprite, bool recolorable, bool hasGradient,
                  Vector2 position, Vector2 pivot, float zRotation);
  void UpdateMaterial() override;

  Ref<RectTransform> GetRectTransform() const { return _rectTransform; }
  Ref<OptionThumbnail> GetThumbnail() const { return _thumbnail; }
  Ref<Sprite> GetSprite() const { return _sprite; }
  bool IsRecolorable() const { return _recolorable; }

 private:
  Ref<RectTransform> _rectTransform;
  Ref<Image> _image;
  Ref<ColorLookupMaterialModifier> _materialModifier;

  Ref<OptionThumbnail> _thumbnail;
  Ref<Sprite> _sprite;
  bool _recolorable = false;

  FIELDS(OptionThumbnailPart, _rectTransform, _image, _materialModifier)
};

class MeshOptionThumbnailPart : public OptionThumbnailPart {
 public:
  void Initialize(Ref<OptionThumbnail> thumbnail, Ref<Mesh> mesh, Ref<CharacterSkinPart> skinPart, bool recolorable,
                  Vector2 position, Vector2 pivot, float zRotation);
  void UpdateMaterial() override;

 protected:
  void Destroyed() override;

 private:
  Ref<MeshRenderer> _meshRenderer;

  Ref<OptionThumbnail> _thumbnail;
  Ref<Material> _materialInstance;  // only where it is recoloured

  FIELDS(OptionThumbnailPart, _meshRenderer)
};

/// Gives a sprite part its colour, in a material of its own: all parts start from the same one.
class ColorLookupMaterialModifier : public Component, public IMaterialModifier {
 public:
  void Initialize(Ref<SpriteOptionThumbnailPart> part) { _part = part; }
  Ref<Material> GetModifiedMaterial(Ref<Material> baseMaterial) override;

 protected:
  void Destroyed() override;

 private:
  Ref<SpriteOptionThumbnailPart> _part;

  Ref<Material> _material;

  FIELDS(Component, _part)
};

}  // namespace Corvane::World
