#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"
#include "game/Gameplay/relays/HoverTimers.h"
#include "game/data/customization/CharacterCustomizationGroup.h"

namespace Corvane::World {

/// Takes off what a character wears of one group when its prop is held over that character, as a wipe does with paint.
class UnequipSkinPartOptionGroupHoverComponent : public SteadyHoverTag {
  void Act(Ref<RaycastTarget> target) override {
    const auto customization = target->GetProp()->GetCharacterCustomizationComponent();
    if (!customization || !customization->GetUnsavedCharacterRecipe()->HasSlot(_customizationGroupToUnequip)) return;
    customization->Drop({_customizationGroupToUnequip});
    _onUnequipped.Raise();
  }

  Ref<CharacterCustomizationGroup> _customizationGroupToUnequip;
  AuthoredEvent<> _onUnequipped;

  FIELDS(SteadyHoverTag, _customizationGroupToUnequip, _onUnequipped)
};

REGISTER(UnequipSkinPartOptionGroupHoverComponent)

}  // namespace Corvane::World
