#pragma once

#include <string>
#include <vector>

#include "engine/math/Vector.h"
#include "game/data/saved/CharacterRecipe.h"

namespace Engine {
class Texture;
}

namespace Corvane::World {

/// By the name of a rig part, or "Folded" for the garment that lies about; so are the keys of the saved map.
using SkinPartTextureMap = OrderedMap<std::string, Ref<Texture>>;

/// A piece of a garment that the player paints.
class IDrawableSkinPart {
 public:
  virtual ~IDrawableSkinPart() = default;

  virtual std::string GetSkinPartKey() const = 0;
  virtual Vector2Int GetGeneratedTextureSize() const = 0;
};

/// Such a piece, with the bytes of its PNG file.
struct DrawnSkinPart {
  Ref<IDrawableSkinPart> Item;
  std::string Png;
};

/// Between what the player has drawn, its saved form, and textures.
namespace UserGeneratedCharacterSkinPartUtils {

/// Writes the files. One that can't be written is reported, and serves from memory until StorePendingPictures succeeds.
UserGeneratedSkinPartMap ConvertToSavedRigPartDescriptorToSkinPartTexture(const std::vector<DrawnSkinPart>& drawings);
/// Names the files that the player's textures came from. Authored textures are left out.
UserGeneratedSkinPartMap ConvertToSavedRigPartDescriptorToSkinPartTexture(const SkinPartTextureMap& textures);
/// Has the keys of the definition's fallback textures, which stand in for each picture that is missing or damaged.
SkinPartTextureMap ConvertToRuntimeRigPartDescriptorToSkinPartTexture(const UserGeneratedSkinPartMap& savedTextures,
                                                                      Ref<CharacterOption> optionDefinition);
/// Leaves the fallbacks loaded.
void UnloadUserTextures(const SkinPartTextureMap& textures);

/// For whoever saves a map of pictures.
void StorePendingPictures();

}  // namespace UserGeneratedCharacterSkinPartUtils
}  // namespace Corvane::World
