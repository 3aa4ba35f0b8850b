// The controllers of animals and creatures, and what answers the events of their clips.

#include "game/Gameplay/pets/AnimalAnimatorControllers.h"
#include "game/media/audio/AudioEventData.h"
#include "game/media/audio/AudioManager.h"

#define INFLATABLE_GUY_ANIMATOR_TABLE(TRIGGER, VALUE) \
  VALUE(Switch, bool, Bool)                           \
  TRIGGER(Poke)

namespace Corvane::World {

static void PlayAnimalClipSound(Ref<Object> argument, Ref<Transform> place) {
  if (const auto sound = argument.As<AudioEventData>()) AudioManager::PlayOneShot(sound, place);
}

ENUM(InflatableGuyAnimatorControllerLayerEnum, BaseLayer);

/// Of a figure of air that dances while it is switched on.
class InflatableGuyAnimatorController : public BaseAnimatorController {
 public:
  ANIMATOR_PARAMETERS(INFLATABLE_GUY_ANIMATOR_TABLE)

  void SetLayerWeight(InflatableGuyAnimatorControllerLayerEnum layer, float weight) {
    GetAnimator()->SetLayerWeight(static_cast<int>(layer), weight);
  }

  /// For the events of its clips. What is no sound is ignored.
  void PlayOneShot(Ref<Object> argument) { PlayAnimalClipSound(argument, GetTransform()); }

  FIELDS(BaseAnimatorController)
};

/// The one event that the clips of pets and other animals have.
class IPetAnimatorControllerDelegate {
 public:
  virtual ~IPetAnimatorControllerDelegate() = default;

  virtual void PlayOneShot(Ref<Object> argument) = 0;
};

/// Plays the sounds of an animal's clips.
class PetAnimationEventHandler : public Component, public IPetAnimatorControllerDelegate {
  void PlayOneShot(Ref<Object> argument) override { PlayAnimalClipSound(argument, GetTransform()); }

  FIELDS(Component)
};

/// Passes the event on to a receiver on another object.
class PetAnimatorControllerEventHandler : public Component, public IPetAnimatorControllerDelegate {
  void PlayOneShot(Ref<Object> argument) override {
    _delegate.As<IPetAnimatorControllerDelegate>()->PlayOneShot(argument);
  }

  Ref<Component> _delegate;

  FIELDS(Component, _delegate)
};

class AnimalAnimatorControllerEventHandler : public PetAnimatorControllerEventHandler {
  FIELDS(PetAnimatorControllerEventHandler)
};

REGISTER(AnimalAnimatorController)
REGISTER(PetAnimatorController, &PetAnimatorController::SetPokeActionTrigger)
REGISTER(InflatableGuyAnimatorController, &InflatableGuyAnimatorController::SetSwitch,
         &InflatableGuyAnimatorController::SetPokeTrigger, &InflatableGuyAnimatorController::PlayOneShot)
REGISTER(PetAnimationEventHandler, &PetAnimationEventHandler::PlayOneShot)
REGISTER(PetAnimatorControllerEventHandler, &PetAnimatorControllerEventHandler::PlayOneShot)
REGISTER(AnimalAnimatorControllerEventHandler)

}  // namespace Corvane::World
