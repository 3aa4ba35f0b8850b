/*
 * Gives each creature's animator a class with typed access to its parameters. A table lists the
 * parameters, ANIMATOR_PARAMETERS makes the accessors from it inside the class, and SetLayerWeight
 * takes an enum of that creature's own layers, so one creature's layer isn't passed to another's
 * animator by mistake. Only the dinosaur declares a field of its own beside these, a flag that it
 * applies when it is enabled.
 */
#pragma once

#include "game/Gameplay/characters/animation/BaseAnimatorController.h"

// How code drives the animators of the creatures that belong to one location each.

#define DINO_ANIMATOR_TABLE(TRIGGER, VALUE) \
  TRIGGER(Poke)                             \
  VALUE(EatReady, bool, Bool)               \
  TRIGGER(Eat)                              \
  VALUE(IsDragging, bool, Bool)             \
  TRIGGER(AdditivePoke)                     \
  VALUE(PokeIndex, int, Integer)            \
  VALUE(AdditiveFeed, bool, Bool)           \
  TRIGGER(Bounce)

// VALUE takes the parameter's name, its C++ type and the animator's word for that type, so int
// goes with Integer.
#define MONSTER_ANIMATOR_TABLE(TRIGGER, VALUE) \
  TRIGGER(Hit)                                 \
  TRIGGER(Poke)                                \
  VALUE(IsAlive, bool, Bool)                   \
  VALUE(RandomAction, int, Integer)            \
  VALUE(IsMoving, bool, Bool)                  \
  TRIGGER(Hide)

#define INFLATABLE_GUY_ANIMATOR_TABLE(TRIGGER, VALUE) \
  VALUE(Switch, bool, Bool)                           \
  TRIGGER(Poke)

// Pooping is a trigger here, where the tables of pets and other animals have the flags Poop and
// SpawnPoop.
#define RUDOLPH_ANIMATOR_TABLE(TRIGGER, VALUE) \
  TRIGGER(Poke)                                \
  VALUE(EatReady, bool, Bool)                  \
  TRIGGER(Eat)                                 \
  TRIGGER(PoopAfterEating)                     \
  VALUE(Flying, bool, Bool)

namespace Corvane::World {

// The values become layer indices in SetLayerWeight, so their order must be that of the graph's
// layers.
ENUM(DinoAnimatorControllerLayerEnum, BaseLayer, AdditivePoke, AdditiveFeedStart, AdditiveFeedEnd);
// With a single layer, BaseLayer is the one name that SetLayerWeight can be given.
ENUM(MonsterAnimatorControllerLayerEnum, BaseLayer);
ENUM(InflatableGuyAnimatorControllerLayerEnum, BaseLayer);
ENUM(RudolphAnimatorControllerLayerEnum, BaseLayer);

class DinoAnimatorController : public BaseAnimatorController {
 public:
  ANIMATOR_PARAMETERS(DINO_ANIMATOR_TABLE)

  void SetLayerWeight(DinoAnimatorControllerLayerEnum layer, float weight) {
    GetAnimator()->SetLayerWeight(static_cast<int>(layer), weight);
  }

 protected:
  // Each enabling writes the field's value to the animator, over whatever AdditiveFeed held
  // before.
  void Enabled() override { SetAdditiveFeed(_isFeedingAdditive); }

 private:
  // The class itself only reads it; FIELDS lists it with what content sets.
  bool _isFeedingAdditive = false;

  FIELDS(BaseAnimatorController, _isFeedingAdditive)
};

class MonsterAnimatorController : public BaseAnimatorController {
 public:
  ANIMATOR_PARAMETERS(MONSTER_ANIMATOR_TABLE)

  void SetLayerWeight(MonsterAnimatorControllerLayerEnum layer, float weight) {
    GetAnimator()->SetLayerWeight(static_cast<int>(layer), weight);
  }

  /// For the events of its clips. What is no sound is ignored.
  void PlayOneShot(Ref<Object> argument);

  FIELDS(BaseAnimatorController)
};

class InflatableGuyAnimatorController : public BaseAnimatorController {
 public:
  ANIMATOR_PARAMETERS(INFLATABLE_GUY_ANIMATOR_TABLE)

  void SetLayerWeight(InflatableGuyAnimatorControllerLayerEnum layer, float weight) {
    GetAnimator()->SetLayerWeight(static_cast<int>(layer), weight);
  }

  /// For the events of its clips. What is no sound is ignored.
  void PlayOneShot(Ref<Object> argument);

  FIELDS(BaseAnimatorController)
};

/// Of the reindeer.
class RudolphAnimatorController : public BaseAnimatorController {
 public:
  ANIMATOR_PARAMETERS(RUDOLPH_ANIMATOR_TABLE)

  void SetLayerWeight(RudolphAnimatorControllerLayerEnum layer, float weight) {
    GetAnimator()->SetLayerWeight(static_cast<int>(layer), weight);
  }

  FIELDS(BaseAnimatorController)
};

}  // namespace Corvane::World
