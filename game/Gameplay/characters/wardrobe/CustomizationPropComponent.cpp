#include "game/Gameplay/characters/wardrobe/CustomizationPropComponent.h"

#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"
#include "game/Gameplay/children/OnChildChangedComponent.h"
#include "game/Gameplay/reactions/TappableComponent.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/customization/CharacterOption.h"

namespace Corvane::World {

/// Notes in its character's recipe what is put on one of its surfaces, and what is taken off it.
class OnChildChangedSaveRecipeSlot : public OnChildChangedComponent {
  void OnChildAdded(Ref<PropComponent> child) override {
    const auto worn = child->GetTag<CustomizationPropComponent>();
    if (!worn) return;
    const Ref<CharacterPropOption> option = worn->GetPropOptionDefinition();
    Shared<CharacterCustomizationSlot> slot;
    // What the recipe itself has brought is named already.
    const bool isNews = !GetRecipe()->TryGetSlot(_group, slot) || slot->OptionDefinitionId != option->GetId();
    GetRecipe()->Equip(option, isNews ? UserGeneratedSkinPartMap() : nullptr);
  }

  void OnChildRemoved(Ref<PropComponent> child) override {
    // One that makes room for another leaves the slot to that.
    if (!child->IsDespawning() && GetPropParent()->GetChildren().IsEmpty()) GetRecipe()->Unequip(_group);
  }

  Shared<CharacterRecipe> GetRecipe() const {
    return GetProp()->GetCharacterCustomizationComponent()->GetUnsavedCharacterRecipe();
  }

  Ref<CharacterCustomizationGroup> _group;

  FIELDS(OnChildChangedComponent, _group)
};

/// What is worn leaves its fingers to the wearer: an enabled tappable would catch them.
class OnChildAddedBlockTapping : public OnChildChangedComponent {
  void OnChildAdded(Ref<PropComponent> child) override { SetTappingEnabled(child, false); }
  void OnChildRemoved(Ref<PropComponent> child) override { SetTappingEnabled(child, true); }

  static void SetTappingEnabled(Ref<PropComponent> prop, bool isEnabled) {
    if (const auto tappable = prop->GetTag<TappableActionComponent>()) tappable->SetEnabled(isEnabled);
  }

  FIELDS(OnChildChangedComponent)
};

REGISTER(CustomizationPropComponent)
REGISTER(OnChildAddedBlockTapping)
REGISTER(OnChildChangedSaveRecipeSlot)

}  // namespace Corvane::World
