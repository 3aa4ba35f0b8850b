#include "game/Gameplay/colors/RecolorableMaterialUtils.h"

#include <algorithm>

#include "engine/graphics/Material.h"
#include "engine/graphics/Texture.h"
#include "game/data/colors/ColorVariationSet.h"

namespace Corvane::World {

float ColorVariationUtils::ComputeVariationV(int variationIndex, Ref<Texture> lookupTexture) {
  const int height = std::max(lookupTexture->GetHeight(), 1);
  return (std::clamp(variationIndex, 0, height - 1) + 0.5f) / height;
}

Ref<Material> RecolorableMaterialUtils::CreateRecolorableMaterialInstance(Ref<Material> source,
                                                                          Ref<ColorVariationSet> colorVariationSet,
                                                                          float uvV) {
  if (!source) throw ArgumentNullError("template");
  if (!colorVariationSet) throw ArgumentNullError("colorVariationSet");

  const Ref<Material> material = source->Clone();
  SetProperties(*material, colorVariationSet->GetLookupTexture(), colorVariationSet->GetGradientsTexture(), uvV);
  return material;
}

void RecolorableMaterialUtils::SetProperties(PropertyBlock& properties, Ref<Texture> lookupTexture,
                                             Ref<Texture> gradientsTexture, float uvV) {
  properties.SetTexture(ColorLookupConstants::ShaderProperties::LookupTextureId, lookupTexture);
  if (gradientsTexture)
    properties.SetTexture(ColorLookupConstants::ShaderProperties::GradientsTextureId, gradientsTexture);
  SetUvV(properties, uvV);
}

void RecolorableMaterialUtils::SetUvV(PropertyBlock& properties, float uvV) {
  properties.SetFloat(ColorLookupConstants::ShaderProperties::VariationVId, uvV);
}

}  // namespace Corvane::World
