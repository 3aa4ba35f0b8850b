/*
 * Chooses a character's reaction by the food type of the dragged prop: an animator trigger
 * together with a timeline. It does nothing if the main prop is no character, or if the food is
 * neither spicy nor normal.
 */
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/animation/CharacterAnimatorController.h"
#include "game/Gameplay/eating/FoodPropComponent.h"
#include "game/Gameplay/effects/VfxDecorator.h"
#include "game/media/timeline/TimelineDirector.h"

namespace Corvane::World {

/// Lets a character chew, or gasp at what is too hot. A potion does nothing here: it must be drunk.
class CharacterEatAnimationVfxDecorator : public VfxDecorator {
  void Decorate(Shared<GameplaySession>, Ref<SceneObject>, Ref<PropComponent> mainProp,
                Ref<PropComponent> draggedProp) override {
    const Ref<CharacterPropComponent> character = mainProp->GetCharacterPropComponent();
    if (!character) return;

    const FoodType foodType = FoodPropComponent::GetFoodTypeOf(draggedProp);
    if (foodType == FoodType::Spicy) {
      // The trigger moves the character, and the timeline adds what content has authored for it.
      // They do not depend on each other.
      character->GetCharacterAnimatorController()->SetEatChilliTrigger();
      PlayDirector(_eatSpicyDirector);
    } else if (foodType == FoodType::Normal) {
      character->GetCharacterAnimatorController()->SetEatTrigger();
      PlayDirector(_eatNormalDirector);
    }
  }

  static void PlayDirector(Ref<TimelineDirector> director) {
    // Content may leave out either timeline; the animator trigger is set all the same. Playing
    // from the start lets a second bite restart a timeline that is still running.
    if (director) director->PlayFromStart();
  }

  Ref<TimelineDirector> _eatNormalDirector;
  Ref<TimelineDirector> _eatSpicyDirector;

  FIELDS(VfxDecorator, _eatNormalDirector, _eatSpicyDirector)
};

REGISTER(CharacterEatAnimationVfxDecorator)

}  // namespace Corvane::World
