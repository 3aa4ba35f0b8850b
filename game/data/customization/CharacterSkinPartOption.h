#pragma once

#include "engine/math/Vector.h"
#include "game/data/customization/CharacterOption.h"
#include "game/data/customization/ICharacterOption.h"

namespace Engine {
class SceneObject;
}

namespace Corvane::World {

class CharacterRig;
class CharacterRigPart;
class CharacterSkinPart;
class ICharacterSkinPart;
class PropCatalogEntry;

/// The skin parts of an option on one rig.
class RigVariant : public Record, public IRigVariant {
 public:
  Ref<CharacterRig> GetRig() const override { return _rig; }
  List<Ref<PropCatalogEntry>> GetAddonParts() const override { return _addonParts; }
  void GetSkinParts(List<Ref<ICharacterSkinPart>>& skinParts) const override;
  ReadOnlyList<Ref<CharacterSkinPart>> GetSkinParts() const { return _skinParts; }

 private:
  Ref<CharacterRig> _rig;
  List<Ref<CharacterSkinPart>> _skinParts;
  List<Ref<PropCatalogEntry>> _addonParts;

  FIELDS(Record, _rig, _skinParts, _addonParts)
};

/// The variants that an option has instead of its own while another option is worn.
class CharacterRigVariantOverride : public Record {
 public:
  Ref<CharacterOption> GetOption() const { return _option; }
  ReadOnlyList<Shared<RigVariant>> GetRigVariants() const { return _rigVariants; }

 private:
  Ref<CharacterOption> _option;
  List<Shared<RigVariant>> _rigVariants;

  FIELDS(Record, _option, _rigVariants)
};

/// Turns what a character takes off into folded clothes, where the usual way doesn't do.
class FoldedPropSpawnStrategy : public Record {
 public:
  /// Appends what it has spawned to `spawnedObjects`.
  virtual void SpawnAsFoldedPropObjects(Ref<SceneObject> spawner, Ref<ICharacterSkinPartOption> option,
                                        Vector3 position, List<Ref<SceneObject>> spawnedObjects,
                                        bool fallToSurface) const = 0;

  FIELDS(Record)
};

/// An option that is drawn on the character: a face, hair, clothes.
class CharacterSkinPartOption : public CharacterOption, public ICharacterSkinPartOption {
 public:
  void GetVariants(List<Shared<IRigVariant>>& variants) const override;

  ReadOnlyList<Shared<RigVariant>> GetVariants() const { return _variants; }
  ReadOnlyList<Shared<CharacterRigVariantOverride>> GetRigVariantOverrides() const { return _rigVariantOverrides; }
  ReadOnlyList<Ref<CharacterRigPart>> GetRigPartsToHide() const { return _rigPartsToHide; }
  bool CanDropAsFoldedProp() const { return _canDropAsFoldedProp; }
  Shared<FoldedPropSpawnStrategy> GetFoldedPropSpawnStrategy() const { return _foldedPropSpawnStrategy; }
  Ref<PropCatalogEntry> GetFoldedProp() const { return _foldedProp; }

 private:
  List<Shared<RigVariant>> _variants;                              // one for each rig that it fits
  List<Shared<CharacterRigVariantOverride>> _rigVariantOverrides;  // the first whose option is worn counts
  List<Ref<CharacterRigPart>> _rigPartsToHide;
  bool _canDropAsFoldedProp = false;
  Shared<FoldedPropSpawnStrategy> _foldedPropSpawnStrategy;
  Ref<PropCatalogEntry> _foldedProp;

  FIELDS(CharacterOption, _variants, _rigVariantOverrides, _rigPartsToHide, _canDropAsFoldedProp,
         _foldedPropSpawnStrategy, _foldedProp)
};

}  // namespace Corvane::World
