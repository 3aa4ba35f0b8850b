/*
 * Decides whether a form of an effect fits a prop and which holder it goes on. The form for a
 * whole prop goes by label alone, so it can apply where there is no holder. The form for one
 * holder searches the prop's tags by identifier, and applies just where that search finds
 * something.
 */
#include "game/Gameplay/covers/VfxPropPrefabDefinition.h"

#include "game/Gameplay/covers/MudMachineVFXHolder.h"
#include "game/data/props/Identifier.h"
#include "game/data/props/PropLabels.h"

namespace Corvane::World {

PropLabel PropLevelVfxPrefabDefinition::ToPropLabel(PropCategoryEnum category) {
  switch (category) {
    case PropCategoryEnum::Character:
      return PropLabel::Character;
    case PropCategoryEnum::Pet:
      return PropLabel::Pet;
    case PropCategoryEnum::Food:
      return PropLabel::Food;
  }
  // A category added to the enum needs a case above, or CanApplyTo throws for it.
  throw OutOfRangeError("category");
}

bool PropLevelVfxPrefabDefinition::CanApplyTo(Ref<PropComponent> prop) const {
  return prop->HasLabel(ToPropLabel(_propCategory));
}

Ref<MudMachineVFXHolder> PropLevelVfxPrefabDefinition::GetHolderFromProp(Ref<PropComponent> prop) const {
  return prop->GetTag<MudMachineVFXHolder>();
}

bool SubPropLevelVfxPrefabDefinition::TryGetHolderFromProp(Ref<PropComponent> prop,
                                                           Ref<MudMachineVFXHolder>& holder) const {
  holder = GetHolderFromProp(prop);
  return holder != nullptr;
}

bool SubPropLevelVfxPrefabDefinition::CanApplyTo(Ref<PropComponent> prop) const {
  Ref<MudMachineVFXHolder> holder;
  // Runs the whole search and drops the holder found; GetHolderFromProp searches again for it.
  return TryGetHolderFromProp(prop, holder);
}

Ref<MudMachineVFXHolder> SubPropLevelVfxPrefabDefinition::GetHolderFromProp(Ref<PropComponent> prop) const {
  for (const Ref<PropTag>& tag : prop->GetTags().GetAll()) {
    const auto holder = tag.As<MudMachineVFXHolder>();
    // If several holders share the identifier, the first in tag order is taken.
    if (holder && holder->GetIdentifier() == _holderIdentifier) return holder;
  }
  return nullptr;
}

REGISTER(VfxPropPrefabDefinition)
REGISTER(PropLevelVfxPrefabDefinition)
REGISTER(SubPropLevelVfxPrefabDefinition)

}  // namespace Corvane::World
