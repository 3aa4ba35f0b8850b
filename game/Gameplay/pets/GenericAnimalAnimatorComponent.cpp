/*
 * Fits two animator controllers, whose accessors are made separately for each class, to the one
 * interface that feeding, carrying and brushing use. Callers such as PetPropComponent and
 * OnPotentialDropPetAnimator know only the base type; each subclass passes the call to its own
 * controller. The two differ in what a sponge does, and in that AnimalAnimatorComponent also takes
 * pokes, which it may refuse.
 */
#include "game/Gameplay/pets/GenericAnimalAnimatorComponent.h"

#include "game/Gameplay/pets/AnimalAnimatorControllers.h"

namespace Corvane::World {

/// To it a sponge is a brush.
class AnimalAnimatorComponent : public GenericAnimalAnimatorComponent {
  bool GetSpawnPoopFlag() const override { return _animalAnimatorController->GetSpawnPoop(); }
  // PetPropComponent lowers the flag as soon as it has seen it, so one request gives one poop.
  void SetSpawnPoopFlag(bool spawnPoop) override { _animalAnimatorController->SetSpawnPoop(spawnPoop); }
  void SetPoopFlag(bool poop) override { _animalAnimatorController->SetPoop(poop); }
  void SetEatReadyFlag(bool eatReady) override { _animalAnimatorController->SetEatReady(eatReady); }
  void SetFloatTrigger() override { _animalAnimatorController->SetFloatTrigger(); }
  void SetStandTrigger() override { _animalAnimatorController->SetStandTrigger(); }
  void SetEatTrigger() override { _animalAnimatorController->SetEatTrigger(); }
  void SetBrushingStartTrigger() override { _animalAnimatorController->SetBrushingStartTrigger(); }
  void SetBrushingStopTrigger() override { _animalAnimatorController->SetBrushingStopTrigger(); }
  // Goes through the brushing setter, so a change to that one holds for the sponge too.
  void SetSpongeStartTrigger() override { SetBrushingStartTrigger(); }
  void SetSpongeStopTrigger() override { SetBrushingStopTrigger(); }
  Ref<Animator> GetAnimator() const override { return _animalAnimatorController->GetAnimator(); }

  void SetPokeActionTrigger() {
    // The poke is dropped, not put off, while either flag is up, so no trigger is left waiting for
    // later.
    if (_animalAnimatorController->GetStoppingBrushing() || _animalAnimatorController->GetPoop()) return;
    _animalAnimatorController->SetPokeActionTrigger();
  }

  // Required, since the methods above all go through it.
  Ref<AnimalAnimatorController> _animalAnimatorController;

  FIELDS(GenericAnimalAnimatorComponent, _animalAnimatorController)
};

/// It keeps still under a sponge.
class PetAnimatorComponent : public GenericAnimalAnimatorComponent {
  bool GetSpawnPoopFlag() const override { return _petAnimatorController->GetSpawnPoop(); }
  void SetSpawnPoopFlag(bool spawnPoop) override { _petAnimatorController->SetSpawnPoop(spawnPoop); }
  void SetPoopFlag(bool poop) override { _petAnimatorController->SetPoop(poop); }
  void SetEatReadyFlag(bool eatReady) override { _petAnimatorController->SetEatReady(eatReady); }
  void SetFloatTrigger() override { _petAnimatorController->SetFloatTrigger(); }
  void SetStandTrigger() override { _petAnimatorController->SetStandTrigger(); }
  void SetEatTrigger() override { _petAnimatorController->SetEatTrigger(); }
  void SetBrushingStartTrigger() override { _petAnimatorController->SetBrushingStartTrigger(); }
  void SetBrushingStopTrigger() override { _petAnimatorController->SetBrushingStopTrigger(); }
  // Leaves the animator alone, but OnPotentialDropPetAnimator still tells the PetPropComponent, so
  // a pet's brushing effect can play under a sponge as well.
  void SetSpongeStartTrigger() override {}
  void SetSpongeStopTrigger() override {}
  Ref<Animator> GetAnimator() const override { return _petAnimatorController->GetAnimator(); }

  Ref<PetAnimatorController> _petAnimatorController;

  FIELDS(GenericAnimalAnimatorComponent, _petAnimatorController)
};

REGISTER(GenericAnimalAnimatorComponent)
REGISTER(AnimalAnimatorComponent, &AnimalAnimatorComponent::SetPokeActionTrigger)
REGISTER(PetAnimatorComponent)

}  // namespace Corvane::World
