#include "game/Gameplay/colors/Tinting.h"

#include "engine/graphics/Material.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/particles/ParticleSystem.h"

namespace Corvane::World {

void MapColorPairToParticleSystem::SetColorData(const ColorPair& colorPair, Guid) {
  const Ref<ParticleSystem> particles = _particleSystem ? _particleSystem : GetComponent<ParticleSystem>();
  if (_mappingMode == MappingMode::PrimaryAsMainModuleSolidColor) {
    return particles->SetStartColor(colorPair.GetPrimaryColor());
  }

  const Gradient& gradient = particles->GetColorOverLifetime();
  std::vector<Gradient::ColorKey> keys = gradient.GetColorKeys();
  if (keys.empty()) keys = {{0}, {1}};
  keys.front().Value = colorPair.GetPrimaryColor();
  keys.back().Value = colorPair.GetSecondaryColor();
  particles->SetColorOverLifetime(Gradient(keys, gradient.GetAlphaKeys(), gradient.GetMode()));
}

void SpriteRendererColorSetter::Created() {
  if (!_targetSpriteRenderer) _targetSpriteRenderer = GetComponent<SpriteRenderer>();
  _previousColor = _targetSpriteRenderer->GetColor();
}

void SpriteRendererColorSetter::SetSpriteColor() {
  _previousColor = _targetSpriteRenderer->GetColor();
  _targetSpriteRenderer->SetColor(_color);
}

void SpriteRendererColorSetter::RevertSpriteColor() { _targetSpriteRenderer->SetColor(_previousColor); }

void TemporaryTintSetter::Created() {
  GetComponent<MeshRenderer>()->GetMaterial()->SetColor(BaseProperties::Tint, _color);
}

void SpriteRendererHelper::Created() {
  if (!_spriteRenderer) _spriteRenderer = GetComponent<SpriteRenderer>();
  _wasCreated = true;
  FieldsChanged();
}

void SpriteRendererHelper::FieldsChanged() {
  if (_wasCreated && _spriteRenderer) ApplyColor();
}

void SpriteRendererHelper::SetColor(Color color) {
  _color = color;
  ApplyColor();
}

void SpriteRendererHelper::ApplyColor() { _spriteRenderer->GetMaterial()->SetColor(BaseProperties::Tint, _color); }

void ImageHelper::SetColor(Color color) {
  _color = color;
  if (!IsMaterialModificationNecessary()) ReleaseMaterialInstance();
  SetMaterialDirty();
}

void ImageHelper::SetMaterialDirty() { GetComponent<Graphic>()->SetMaterialDirty(); }

void ImageHelper::ReleaseMaterialInstance() {
  if (_materialInstance) _materialInstance->Unload();
}

Ref<Material> ImageHelper::GetModifiedMaterial(Ref<Material> baseMaterial) {
  if (!IsMaterialModificationNecessary()) return baseMaterial;

  if (std::exchange(_baseMaterial, baseMaterial) != baseMaterial) ReleaseMaterialInstance();
  if (!_materialInstance) _materialInstance = baseMaterial->Clone();
  _materialInstance->SetColor(BaseProperties::Tint, _color);
  return _materialInstance;
}

REGISTER(MapColorPairToParticleSystem, &MapColorPairToParticleSystem::SetColorData)
REGISTER(SpriteRendererColorSetter, &SpriteRendererColorSetter::SetSpriteColor,
         &SpriteRendererColorSetter::RevertSpriteColor)
REGISTER(TemporaryTintSetter)
REGISTER(SpriteRendererHelper, &SpriteRendererHelper::SetColor, &SpriteRendererHelper::ApplyColor)
REGISTER(ImageHelper, &ImageHelper::SetColor)

}  // namespace Corvane::World
