/*
 * Makes a character, pet or dino get ready while something hovers over it, and eat what lands on
 * its eat surface. The hover handlers switch the ready pose and play a timeline. A landing raises
 * the surface's OnChildAdded, and StartEating then disables the food, animates the eater, plays
 * the effect and applies what the food does. The food is despawned when the effect completes.
 * While the surface has children, eating counts as unfinished.
 */
#include "game/Gameplay/eating/EatingComponent.h"

#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/animation/CharacterAnimatorController.h"
#include "game/Gameplay/conditions/InteractionCondition.h"
#include "game/Gameplay/covers/MudMachineVfxChanger.h"
#include "game/Gameplay/covers/RandomChanceMudMachineVfxApplicatorComponent.h"
#include "game/Gameplay/destroyers/DestroyEffect.h"
#include "game/Gameplay/destroyers/OnChildLandedDestroyerComponent.h"
#include "game/Gameplay/eating/FoodPropComponent.h"
#include "game/Gameplay/pets/DinoPropComponent.h"
#include "game/Gameplay/pets/GenericAnimalAnimatorComponent.h"
#include "game/Gameplay/pets/PetPropComponent.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/presentation/widgets/TimelineDirectorHelper.h"

namespace Corvane::World {

void EatingComponent::OnInit(Shared<SavedProp>) {
  // At most one of the three is set, tried in the order character, pet, dino. The other methods
  // test for null, so an eater of another kind just shows no pose.
  if (const Ref<CharacterPropComponent> character = GetProp()->GetCharacterPropComponent()) {
    _characterAnimatorController = character->GetCharacterAnimatorController();
  } else {
    _petPropComponent = GetProp()->GetTag<PetPropComponent>();
    if (!_petPropComponent) _dinoPropComponent = GetProp()->GetTag<DinoPropComponent>();
  }
  UntilDespawn(_eatSurface->OnChildAdded.Add(this, &EatingComponent::StartEating));
}

// Tags are saved before their prop's children, so nothing half eaten gets into the record, however much is in the
// mouth.
void EatingComponent::OnSave(Shared<SavedProp>) {
  // Goes from the end, so that a child taken out does not shift those still to come.
  for (Ref<PropComponent> food : _eatSurface->GetChildren().Backwards()) GetPropLifeTimeUtils()->Despawn(food);
}

bool EatingComponent::IsUnfinished() const { return !_eatSurface->GetChildren().IsEmpty(); }

// Waiting for it

void EatingComponent::HandlePotentialDropStarted(Ref<RaycastSource> source, Ref<RaycastTarget>) {
  SetEatReady(true);
  PlayFirstThatFits(_onPotentialDropStartedTimelines, source->GetProp());
}

void EatingComponent::HandlePotentialDropEnded(Ref<RaycastSource> source, Ref<RaycastTarget>) {
  SetEatReady(false);
  PlayFirstThatFits(_onPotentialDropEndedTimelines, source->GetProp());
}

void EatingComponent::SetEatReady(bool isReady) {
  if (_characterAnimatorController) _characterAnimatorController->SetEatReady(isReady);
  if (_petPropComponent) _petPropComponent->GetAnimalAnimatorComponent()->SetEatReadyFlag(isReady);
  if (_dinoPropComponent) _dinoPropComponent->GetDinoAnimatorController()->SetEatReady(isReady);
}

void EatingComponent::PlayFirstThatFits(const List<TimelineConditionPair>& timelines, Ref<PropComponent> food) const {
  for (const TimelineConditionPair& pair : timelines) {
    // The order of the list is the priority: a narrow condition must stand before a broad one, or
    // it is not reached. If none fits, nothing plays.
    if (Passes(pair.Condition, GetProp(), food)) return pair.TimelineDirectorHelper->PlayFromStart();
  }
}

// Eating it

void EatingComponent::StartEating(Ref<PropComponent> food) {
  // Comes first, so that listeners see the food before it is disabled and its load dropped.
  GetGameEventBus()->OnWillDestroyProp.Raise(food, GetProp());
  food->SetOutlineEnabled(false);
  OnChildLandedDestroyerComponent::DisableProp(food);
  // The predicate is true for a load without the Food label, which tells a thing lying on the food
  // from more food.
  OnChildLandedDestroyerComponent::DropLoad(
      food, [](Ref<PropComponent> load) { return !load->HasLabel(PropLabel::Food); }, {});

  AnimateAnimal();
  // The tag is optional, so a prop without it goes through the same steps.
  if (const auto tag = food->GetTagOrDerived<FoodPropComponent>()) tag->SignalEaten();
  PlayFirstThatFits(_eatTimelines, food);
  PlayFoodEatVfx(food);
  Digest(food);
}

// A character is moved by the effect's decorator.
void EatingComponent::AnimateAnimal() {
  if (_petPropComponent) {
    _petPropComponent->TryToPoop();
    _petPropComponent->GetAnimalAnimatorComponent()->SetEatTrigger();
  } else if (_dinoPropComponent) {
    _dinoPropComponent->GetDinoAnimatorController()->SetEatTrigger();
    _dinoPropComponent->OnFeed();
  }
}

void EatingComponent::PlayFoodEatVfx(Ref<PropComponent> food) {
  // The effect is made from the food and the eater, but placed at the eat surface, wherever the
  // food itself lies.
  const Ref<TimelineDirector> effect = DestroyEffect::Make(_foodEatVfx, food, GetProp());
  effect->GetTransform()->SetPosition(_eatSurface->GetTransform()->GetPosition());
  // Arranged before the effect plays, so that even one that completes at once takes the food with
  // it.
  GetPropLifeTimeUtils()->DespawnWhenVfxCompleted(food, effect);
  DestroyEffect::Play(effect, food, GetProp());
}

void EatingComponent::Digest(Ref<PropComponent> food) {
  // Cures go by catalog entry, not by food type, and need a cleaner on the eater.
  if (_mudMachineVFXCleaner && _doctorCureProps.Contains(food->GetPropCatalogEntry())) {
    _mudMachineVFXCleaner->ClearVfx(GetProp());
  }
  // Only normal food can bring this on; a spicy meal leaves the applicator alone.
  if (_randomStinkyApplicator && FoodPropComponent::GetFoodTypeOf(food) == FoodType::Normal) {
    _randomStinkyApplicator->Run();
  }
  // The food's own tag hears last, after the eater has been cleaned or made stinky, and is given
  // the eater.
  if (const auto tag = food->GetTag<OnGotEatenComponent>()) tag->OnPropGotEaten(GetProp());
}

REGISTER(TimelineConditionPair)
REGISTER(EatingComponent)

}  // namespace Corvane::World
