/*
 * Turns two tables of animator parameters into typed accessors, one class per animator graph.
 * ANIMATOR_PARAMETERS works through a table's TRIGGER and VALUE entries, so a name listed once
 * gives, for example, SetEatTrigger, or GetPoop and SetPoop. The subclasses of
 * GenericAnimalAnimatorComponent put both classes behind one interface.
 */
#pragma once

#include "game/Gameplay/characters/animation/BaseAnimatorController.h"

// How code drives the animators of animals. Setting a trigger clears all others, unless the caller says otherwise.

#define ANIMAL_ANIMATOR_TABLE(TRIGGER, VALUE) \
  TRIGGER(Stand)                              \
  TRIGGER(Eat)                                \
  TRIGGER(Float)                              \
  TRIGGER(PokeAction)                         \
  VALUE(EatReady, bool, Bool)                 \
  VALUE(Poop, bool, Bool)                     \
  VALUE(SpawnPoop, bool, Bool)                \
  TRIGGER(BrushingStart)                      \
  TRIGGER(BrushingStop)                       \
  VALUE(StoppingBrushing, bool, Bool)

// StoppingBrushing is not among these, so a check on it, as in AnimalAnimatorComponent's poke,
// can't be written for pets.
#define PET_ANIMATOR_TABLE(TRIGGER, VALUE) \
  TRIGGER(Action)                          \
  TRIGGER(Stand)                           \
  TRIGGER(Eat)                             \
  TRIGGER(Float)                           \
  TRIGGER(PokeAction)                      \
  VALUE(EatReady, bool, Bool)              \
  TRIGGER(EndAction)                       \
  TRIGGER(TrayMove)                        \
  VALUE(Poop, bool, Bool)                  \
  VALUE(SpawnPoop, bool, Bool)             \
  TRIGGER(BrushingStart)                   \
  TRIGGER(BrushingStop)

namespace Corvane::World {

// SetLayerWeight casts these to the animator's layer index, so their order must be that of the
// graph's layers.
ENUM(AnimalAnimatorControllerLayerEnum, Base, OverrideEat, OverrideBrushing);
// The third place is AdditiveActions here and OverrideBrushing above, so one enum can't stand in
// for the other.
ENUM(PetAnimatorControllerLayerEnum, Base, OverrideEat, AdditiveActions);

/// Of the animals that live out of doors: animals/wild-animator.
class AnimalAnimatorController : public BaseAnimatorController {
 public:
  ANIMATOR_PARAMETERS(ANIMAL_ANIMATOR_TABLE)

  void SetLayerWeight(AnimalAnimatorControllerLayerEnum layer, float weight) {
    GetAnimator()->SetLayerWeight(static_cast<int>(layer), weight);
  }

  FIELDS(BaseAnimatorController)
};

/// Of the pets: animals/pet-animator.
class PetAnimatorController : public BaseAnimatorController {
 public:
  ANIMATOR_PARAMETERS(PET_ANIMATOR_TABLE)

  void SetLayerWeight(PetAnimatorControllerLayerEnum layer, float weight) {
    GetAnimator()->SetLayerWeight(static_cast<int>(layer), weight);
  }

  FIELDS(BaseAnimatorController)
};

}  // namespace Corvane::World
