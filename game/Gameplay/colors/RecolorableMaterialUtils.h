#pragma once

#include "engine/core/Ref.h"
#include "engine/graphics/PropertyId.h"
#include "game/util/Namespaces.h"

// A grey picture takes its colours from one row of a palette.

namespace Engine {
class Material;
class PropertyBlock;
class Texture;
}  // namespace Engine

namespace Corvane::World {

class ColorVariationSet;

namespace ColorLookupConstants::ShaderProperties {
inline const PropertyId LookupTextureId = "_LookupTex";
inline const PropertyId GradientsTextureId = "_GradientsTex";
inline const PropertyId VariationVId = "_VariationV";
}  // namespace ColorLookupConstants::ShaderProperties

namespace ColorVariationUtils {
/// The height of the middle of that row; of the nearest one for an index outside the texture.
float ComputeVariationV(int variationIndex, Ref<Texture> lookupTexture);
}  // namespace ColorVariationUtils

namespace RecolorableMaterialUtils {
/// The caller unloads it.
Ref<Material> CreateRecolorableMaterialInstance(Ref<Material> source, Ref<ColorVariationSet> colorVariationSet,
                                                float uvV);
/// Of a material, or of a renderer's block. Without a gradients texture the one that is there stays.
void SetProperties(PropertyBlock& properties, Ref<Texture> lookupTexture, Ref<Texture> gradientsTexture, float uvV);
void SetUvV(PropertyBlock& properties, float uvV);
}  // namespace RecolorableMaterialUtils

}  // namespace Corvane::World
