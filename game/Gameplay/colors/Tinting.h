#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Graphic.h"
#include "game/data/colors/ColorPair.h"

// Small components that put a plain colour on what is drawn. Where content names no target, it is the one on their own
// object.

namespace Engine {
class SpriteRenderer;
}

namespace Corvane::World {

/// Gives particles the colours of a prop.
class MapColorPairToParticleSystem : public Component {
 public:
  MEMBER_ENUM(MappingMode, PrimaryAsMainModuleSolidColor, AsColorOverLifetimeModuleGradient);

  void SetColorData(const ColorPair& colorPair, Guid colorVariationGuid);

 private:
  Ref<ParticleSystem> _particleSystem;
  MappingMode _mappingMode = MappingMode::PrimaryAsMainModuleSolidColor;

  FIELDS(Component, _particleSystem, _mappingMode)
};

/// Gives a sprite another colour, and its former one back.
class SpriteRendererColorSetter : public Component {
 public:
  void SetSpriteColor();
  void RevertSpriteColor();

 protected:
  void Created() override;

 private:
  Ref<SpriteRenderer> _targetSpriteRenderer;
  Color _color;

  Color _previousColor;

  FIELDS(Component, _targetSpriteRenderer, _color)
};

/// Tints the mesh of its object, and no other of that material.
class TemporaryTintSetter : public Component {
 protected:
  void Created() override;

 private:
  Color _color;

  FIELDS(Component, _color)
};

/// Tints a sprite through its material, apart from the sprite's own colour. An animation may drive it.
class SpriteRendererHelper : public Component {
 public:
  Ref<SpriteRenderer> GetSpriteRenderer() const { return _spriteRenderer; }
  void SetSpriteRenderer(Ref<SpriteRenderer> spriteRenderer) { _spriteRenderer = spriteRenderer; }
  Color GetColor() const { return _color; }
  void SetColor(Color color);
  void ApplyColor();

 protected:
  void Created() override;
  void FieldsChanged() override;

 private:
  Ref<SpriteRenderer> _spriteRenderer;
  Color _color;

  bool _wasCreated = false;

  FIELDS(Component, _spriteRenderer, _color)
};

/// Tints a graphic of the interface by another material. While the tint is white the graphic keeps its own.
class ImageHelper : public Component, public IMaterialModifier {
 public:
  void SetColor(Color color);
  void SetMaterialDirty();
  void ReleaseMaterialInstance();

  Ref<Material> GetModifiedMaterial(Ref<Material> baseMaterial) override;

 protected:
  void Destroyed() override { ReleaseMaterialInstance(); }

 private:
  bool IsMaterialModificationNecessary() const { return !(_color == Color::White); }

  Color _color;

  Ref<Material> _baseMaterial;
  Ref<Material> _materialInstance;

  FIELDS(Component, _color)
};

}  // namespace Corvane::World
