#include "game/data/characters/CharacterSkinPart.h"

#include "engine/graphics/Material.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/Texture.h"
#include "game/data/characters/CharacterRig.h"
#include "game/data/colors/ColorVariationSet.h"
#include "game/platform/assets/AssetLoaderExtensions.h"

namespace Corvane::World {

void CharacterSkinPart::GetSkinPartRendererData(Shared<AssetLoader> assetLoader, Ref<Mesh>& mesh,
                                                Ref<Texture>& texture) const {
  mesh = AssetLoaderExtensions::LoadSafe<Mesh>(assetLoader, _meshReference);
  texture = nullptr;
  if (mesh || !_useCommonCharacterMesh) return;

  mesh = _commonCharacterMesh;
  texture = AssetLoaderExtensions::LoadSafe<Texture>(assetLoader, _skinPartTextureReference);
}

REGISTER(CharacterSkinPart)

}  // namespace Corvane::World
