#pragma once

#include "engine/core/Enum.h"
#include "game/data/props/VfxCatalog.h"

namespace Corvane::World {

class Identifier;
class MudMachineVFXHolder;
class PropComponent;
enum class PropLabel : int;

ENUM(PropCategoryEnum, Character, Pet, Food);

/// A form of an effect that sticks to a prop.
class VfxPropPrefabDefinition : public VfxPrefabDefinition {
 public:
  virtual bool CanApplyTo(Ref<PropComponent> prop) const = 0;
  /// May be none, even where it can be applied.
  virtual Ref<MudMachineVFXHolder> GetHolderFromProp(Ref<PropComponent> prop) const = 0;

  FIELDS(VfxPrefabDefinition)
};

/// For the whole of any prop of one category. It goes on the prop's last holder.
class PropLevelVfxPrefabDefinition : public VfxPropPrefabDefinition {
 public:
  static PropLabel ToPropLabel(PropCategoryEnum category);

  bool CanApplyTo(Ref<PropComponent> prop) const override;
  Ref<MudMachineVFXHolder> GetHolderFromProp(Ref<PropComponent> prop) const override;

 private:
  PropCategoryEnum _propCategory = PropCategoryEnum::Character;

  FIELDS(VfxPropPrefabDefinition, _propCategory)
};

/// For one holder of effects, on any prop that has it.
class SubPropLevelVfxPrefabDefinition : public VfxPropPrefabDefinition {
 public:
  bool TryGetHolderFromProp(Ref<PropComponent> prop, Ref<MudMachineVFXHolder>& holder) const;

  bool CanApplyTo(Ref<PropComponent> prop) const override;
  Ref<MudMachineVFXHolder> GetHolderFromProp(Ref<PropComponent> prop) const override;

 private:
  Ref<Identifier> _holderIdentifier;

  FIELDS(VfxPropPrefabDefinition, _holderIdentifier)
};

}  // namespace Corvane::World
