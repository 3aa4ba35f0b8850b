#pragma once

#include "engine/core/Enum.h"
#include "game/data/props/VfxCatalog.h"

namespace Corvane::World {

class Identifier;

ENUM(PropCategoryEnum, Character, Pet, Food);

/// A form of an effect that sticks to a prop.
class VfxPropPrefabDefinition : public VfxPrefabDefinition {
 protected:
  VfxPropPrefabDefinition() = default;

  FIELDS(VfxPrefabDefinition)
};

/// For the whole of any prop of one category.
class PropLevelVfxPrefabDefinition : public VfxPropPrefabDefinition {
 private:
  PropCategoryEnum _propCategory = PropCategoryEnum::Character;

  FIELDS(VfxPropPrefabDefinition, _propCategory)
};

/// For one holder of effects, on any prop that has it.
class SubPropLevelVfxPrefabDefinition : public VfxPropPrefabDefinition {
 private:
  Ref<Identifier> _holderIdentifier;

  FIELDS(VfxPropPrefabDefinition, _holderIdentifier)
};

}  // namespace Corvane::World
