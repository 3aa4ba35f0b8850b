#include "game/Gameplay/colors/RendererColorManipulationComponent.h"

#include "engine/graphics/Renderer.h"
#include "engine/graphics/Texture.h"
#include "game/Gameplay/colors/RecolorableMaterialUtils.h"

namespace Corvane::World {

void RendererColorManipulationComponent::Created() {
  if (!_renderer) _renderer = GetComponent<Renderer>();
  CommitDataToRenderer();
}

void RendererColorManipulationComponent::ApplyColorVariation(Guid colorVariationGuid) {
  _variation = colorVariationGuid;
  CommitDataToRenderer();
}

void RendererColorManipulationComponent::ApplyColorVariationIndex(int index) {
  if (!_colorVariationSet || index < 0 || index >= _colorVariationSet->GetVariations().Count()) return;
  _variation = _colorVariationSet->GetVariations()[index]->GetGuid();
  ApplyRow(index);
}

void RendererColorManipulationComponent::CommitDataToRenderer() {
  if (_colorVariationSet) ApplyRow(_colorVariationSet->GetVariationIndex(_variation));
}

void RendererColorManipulationComponent::ApplyRow(int row) {
  const Ref<Texture> lookupTexture = _colorVariationSet->GetLookupTexture();
  if (!_renderer || !lookupTexture) return;

  PropertyBlock block = _renderer->GetPropertyBlock();
  RecolorableMaterialUtils::SetProperties(block, lookupTexture, _colorVariationSet->GetGradientsTexture(),
                                          ColorVariationUtils::ComputeVariationV(row, lookupTexture));
  _renderer->SetPropertyBlock(std::move(block));
}

REGISTER(RendererColorManipulationComponent, &RendererColorManipulationComponent::ApplyColorData,
         &RendererColorManipulationComponent::ApplyColorVariation,
         &RendererColorManipulationComponent::ApplyColorVariationIndex)

}  // namespace Corvane::World
