#pragma once

#include "engine/assets/Asset.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class CharacterRig;

/// A place of a rig that one skin part covers.
class CharacterRigPart : public Asset {
 public:
  Ref<CharacterRig> GetRig() const { return _rig; }
  const Text& GetNameDescriptor() const { return _nameDescriptor; }
  bool IsBodyPart() const { return _isBodyPart; }
  const Text& GetMainInfluencingBone() const { return _mainInfluencingBone; }
  void SetMainInfluencingBone(Text value) { _mainInfluencingBone = std::move(value); }

 private:
  Ref<CharacterRig> _rig;
  Text _nameDescriptor;      // of its object below the character
  bool _isBodyPart = false;  // it shows skin, and takes the head's colour
  Text _mainInfluencingBone;

  FIELDS(Asset, _rig, _nameDescriptor, _isBodyPart, _mainInfluencingBone)
};

/// The parts that a body is drawn in. Content names one by its descriptor: "catalogs/characters/big-rig#Head".
class CharacterRig : public Asset {
 public:
  ReadOnlyList<Ref<CharacterRigPart>> GetParts() const { return _parts; }

  Object* FindInside(std::string_view nameDescriptor) override;

 private:
  List<Ref<CharacterRigPart>> _parts;

  FIELDS(Asset, _parts)
};

}  // namespace Corvane::World
