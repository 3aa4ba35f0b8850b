/*
 * Carries the player's drawings from PNG bytes to saved records and on to textures, and back from
 * textures to records. A picture is known by the hash of its bytes, which is also how its file is
 * found. If a file can't be written, its bytes wait in pendingPictures, where TryLoad looks before
 * it goes to the disk, until StorePendingPictures gets them written. Textures loaded here are of
 * the type UserTexture, and that type is what tells them from authored ones when they are saved or
 * unloaded.
 */
#include "game/Gameplay/characters/customization/UserGeneratedCharacterSkinPartUtils.h"

#include <map>

#include "engine/graphics/Png.h"
#include "engine/graphics/Texture.h"
#include "game/data/customization/CharacterOption.h"
#include "game/data/props/PropMetadataTag.h"
#include "game/log/CvLog.h"
#include "game/managers/saving/UserCreatedTexturesManager.h"

namespace Corvane::World::UserGeneratedCharacterSkinPartUtils {
namespace {

// In pixels, for width and height alike. A side of 4096 still passes; 4097 makes the picture count
// as missing.
constexpr int LargestSide = 4096;

/// It knows its file, and keeps it: the same pixels, encoded again, might get another name.
class UserTexture : public Texture {
 public:
  const Text& GetHash() const { return _hash; }
  void SetHash(const Text& hash) {
    _hash = hash;
    // Set along with _hash, so that the name and the hold are about the same file.
    _file.emplace(hash);
  }

 private:
  Text _hash;
  std::optional<UserCreatedTexturesManager::Hold> _file;
};

/// The bytes of files that are still to be written, by their names.
std::map<std::string, std::string> pendingPictures;

/// False when the disk refuses. That is reported, and nobody's picture is lost for it.
bool TryOnDisk(auto action) {
  try {
    action();
    return true;
  } catch (const std::exception& error) {
    CvLog::Report.NotifyException(Error(error.what()));
    return false;
  }
}

bool TryStore(const std::string& png) {
  return TryOnDisk([&] { UserCreatedTexturesManager::Save(png); });
}

/// None for a file that is missing, damaged or too large.
Ref<Texture> TryLoad(const Text& hash) {
  if (hash.IsNullOrEmpty()) return nullptr;
  try {
    // Bytes in this map are there because writing them failed, so the disk may not have them.
    const auto pending = pendingPictures.find(*hash);
    const auto png = pending == pendingPictures.end() ? UserCreatedTexturesManager::Load(hash) : pending->second;
    if (!png) return nullptr;

    Pixels pixels = DecodePng(*png);
    if (pixels.Width > LargestSide || pixels.Height > LargestSide) return nullptr;
    const Ref<UserTexture> texture = MakeAsset<UserTexture>();
    texture->ChangePixels() = std::move(pixels);
    texture->SetHasSmallerLevels(true);  // a doll shows it at a quarter of its size
    texture->SetHash(hash);
    return texture;
  } catch (const std::exception&) {
    return nullptr;
  }
}

/// "art/shirts/Top.tone" stands in for "Top".
std::string KeyOf(Ref<Texture> fallback) {
  // The key runs from behind the last slash to the first dot after it. Without a slash, rfind
  // gives npos, and adding 1 wraps it to 0, so the whole name is kept; without a dot, substr takes
  // all that is left.
  const std::string file = fallback->GetName().substr(fallback->GetName().rfind('/') + 1);
  return file.substr(0, file.find('.'));
}

List<Ref<Texture>> GetFallbackTextures(Ref<CharacterOption> definition) {
  for (const Shared<PropMetadataTag>& tag : definition->GetMetaData()) {
    if (const auto fallbacks = tag.As<FallbackTextureDataTag>()) return fallbacks->FallbackTextures;
  }
  // Without the tag the runtime map stays empty, even if pictures were saved, because its keys
  // come from this list alone.
  return {};
}

}  // namespace

UserGeneratedSkinPartMap ConvertToSavedRigPartDescriptorToSkinPartTexture(const std::vector<DrawnSkinPart>& drawings) {
  // Comes before the new files are written and is told how many there will be. If it fails, that
  // is reported and the drawings are stored all the same.
  TryOnDisk([&] { UserCreatedTexturesManager::TryTrim(static_cast<int>(drawings.size())); });

  UserGeneratedSkinPartMap saved;
  for (const auto& [item, png] : drawings) {
    const Text hash = UserCreatedTexturesManager::ComputeHashString(png);
    // A picture lands in pendingPictures only when its write failed. Its record is added below
    // either way, so the saved map is the same in both cases.
    if (hash && !TryStore(png)) pendingPictures[*hash] = png;
    const Vector2Int size = item->GetGeneratedTextureSize();
    saved.Add(item->GetSkinPartKey(), MakeShared<SavedTextureData>(size.x, size.y, hash));
  }
  return saved;
}

UserGeneratedSkinPartMap ConvertToSavedRigPartDescriptorToSkinPartTexture(const SkinPartTextureMap& textures) {
  UserGeneratedSkinPartMap saved;
  for (const auto& [key, texture] : textures) {
    const Ref<UserTexture> drawn = texture.As<UserTexture>();
    if (drawn) saved.Add(key, MakeShared<SavedTextureData>(drawn->GetWidth(), drawn->GetHeight(), drawn->GetHash()));
  }
  return saved;
}

SkinPartTextureMap ConvertToRuntimeRigPartDescriptorToSkinPartTexture(const UserGeneratedSkinPartMap& savedTextures,
                                                                      Ref<CharacterOption> optionDefinition) {
  SkinPartTextureMap textures;
  // Goes through the fallbacks and not the saved pictures, so a saved key that no fallback has is
  // dropped.
  for (Ref<Texture> fallback : GetFallbackTextures(optionDefinition)) {
    const std::string key = KeyOf(fallback);
    const Shared<SavedTextureData> saved = savedTextures.GetOrDefault(key);
    const Ref<Texture> drawn = saved ? TryLoad(saved->Hash) : nullptr;
    textures.Add(key, drawn ? drawn : fallback);
  }
  return textures;
}

void UnloadUserTextures(const SkinPartTextureMap& textures) {
  for (const auto& [key, texture] : textures) {
    if (texture.As<UserTexture>()) texture->Unload();
  }
}

void StorePendingPictures() {
  // Tries each waiting picture again and removes those that are now written. The others stay for
  // the next call.
  std::erase_if(pendingPictures, [](const auto& picture) { return TryStore(picture.second); });
}

}  // namespace Corvane::World::UserGeneratedCharacterSkinPartUtils
