/*
 * Passes drags and pokes of the prop on to the dinosaur's animator, as a flag and a numbered
 * trigger.
 */
#include "game/Gameplay/pets/DinoPropComponent.h"

namespace Corvane::World {

void DinoPropComponent::OnDragStart() { _dinoAnimatorComponent->SetIsDragging(true); }

void DinoPropComponent::OnDragEnd() { _dinoAnimatorComponent->SetIsDragging(false); }

void DinoPropComponent::TriggerAlternatePoke(int index) {
  // The index goes first, so that the graph finds this poke's number when the trigger fires.
  _dinoAnimatorComponent->SetPokeIndex(index);
  _dinoAnimatorComponent->SetAdditivePokeTrigger();
}

REGISTER(DinoAnimatorController, &DinoAnimatorController::SetPokeTrigger, &DinoAnimatorController::SetBounceTrigger)
REGISTER(DinoPropComponent, &DinoPropComponent::OnDragStart, &DinoPropComponent::OnDragEnd,
         &DinoPropComponent::TriggerAlternatePoke)

}  // namespace Corvane::World
