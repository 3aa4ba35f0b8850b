#pragma once

#include "engine/assets/Asset.h"
#include "engine/assets/AssetReference.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Material;
class Mesh;
class Texture;
}  // namespace Engine

namespace Corvane::Enterprise {
class AssetLoader;
}

namespace Corvane::World {

class CharacterRigPart;
class ColorVariationSet;

/// What covers one part of a rig, be it authored or painted by the player.
class ICharacterSkinPart {
 public:
  virtual ~ICharacterSkinPart() = default;

  virtual Ref<CharacterRigPart> GetRigPart() const = 0;
  virtual Ref<Material> GetMaterial() const = 0;
  /// Whether it takes the colour that is chosen for its option.
  virtual bool GetRecolorable() const = 0;
  /// Either may be none. What is loaded belongs to the loader. A close-up is the same picture drawn much larger.
  virtual void GetSkinPartRendererData(Shared<AssetLoader> assetLoader, Ref<Mesh>& mesh, Ref<Texture>& texture,
                                       bool isCloseUp = false) const = 0;
};

/// An authored skin part: a mesh of its own, or else a texture on a mesh that many share.
class CharacterSkinPart : public Asset, public ICharacterSkinPart {
 public:
  Ref<CharacterRigPart> GetRigPart() const override { return _rigPart; }
  Ref<Material> GetMaterial() const override { return _material; }
  bool GetRecolorable() const override { return _recolorable; }
  void GetSkinPartRendererData(Shared<AssetLoader> assetLoader, Ref<Mesh>& mesh, Ref<Texture>& texture,
                               bool isCloseUp = false) const override;

  bool GetUseCommonCharacterMesh() const { return _useCommonCharacterMesh; }
  AssetReference GetMeshReference() const { return _meshReference; }
  Ref<Mesh> GetCommonCharacterMesh() const { return _commonCharacterMesh; }
  AssetReference GetSkinPartTextureReference() const { return _skinPartTextureReference; }
  Ref<ColorVariationSet> GetColorVariationSet() const { return _colorVariationSet; }

 private:
  Ref<CharacterRigPart> _rigPart;
  bool _useCommonCharacterMesh = false;
  AssetReference _meshReference;
  Ref<Mesh> _commonCharacterMesh;
  AssetReference _skinPartTextureReference;
  AssetReference _closeUpTextureReference;  // unset for what is never looked at closely
  Ref<Material> _material;
  bool _recolorable = false;
  Ref<ColorVariationSet> _colorVariationSet;

  FIELDS(Asset, _rigPart, _useCommonCharacterMesh, _meshReference, _commonCharacterMesh, _skinPartTextureReference,
         _closeUpTextureReference, _material, _recolorable, _colorVariationSet)
};

}  // namespace Corvane::World
