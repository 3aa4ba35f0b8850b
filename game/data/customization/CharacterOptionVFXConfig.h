#pragma once

#include "engine/assets/AssetReference.h"
#include "engine/types/Fields.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// An effect that a character shows while it wears an option.
class CharacterOptionVFXConfig : public Record {
 public:
  AssetReference GetVFXPrefabReference() const { return _vfxPrefabReference; }
  const Text& GetJointName() const { return _jointName; }

 protected:
  CharacterOptionVFXConfig() = default;

 private:
  AssetReference _vfxPrefabReference;
  Text _jointName;  // the effect follows it

  FIELDS(Record, _vfxPrefabReference, _jointName)
};

/// An effect that plays while the character is moved.
class PropMoveCharacterOptionVFXConfig : public CharacterOptionVFXConfig {
  FIELDS(CharacterOptionVFXConfig)
};

}  // namespace Corvane::World
