/*
 * Decides what a skin part is drawn with, and loads it through the caller's loader.
 */
#include "game/data/characters/CharacterSkinPart.h"

#include "engine/graphics/Material.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/Texture.h"
#include "game/data/characters/CharacterRig.h"
#include "game/data/colors/ColorVariationSet.h"
#include "game/platform/assets/AssetLoaderExtensions.h"

namespace Corvane::World {

void CharacterSkinPart::GetSkinPartRendererData(Shared<AssetLoader> assetLoader, Ref<Mesh>& mesh, Ref<Texture>& texture,
                                                bool isCloseUp) const {
  mesh = AssetLoaderExtensions::LoadSafe<Mesh>(assetLoader, _meshReference);
  texture = nullptr;
  // A mesh of its own comes without a texture. If there is neither such a mesh nor leave to use
  // the common one, both results are none.
  if (mesh || !_useCommonCharacterMesh) return;

  mesh = _commonCharacterMesh;
  // A close-up without a picture of its own falls back to the ordinary texture.
  const bool hasCloseUp = isCloseUp && _closeUpTextureReference.RuntimeKeyIsValid();
  texture = AssetLoaderExtensions::LoadSafe<Texture>(assetLoader,
                                                     hasCloseUp ? _closeUpTextureReference : _skinPartTextureReference);
}

REGISTER(CharacterSkinPart)

}  // namespace Corvane::World
