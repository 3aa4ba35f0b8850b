/*
 * Joins a dinosaur prop to its animator. DinoPropComponent holds the controller and turns calls
 * into the parameters that the table lists; feeding is the exception, as it only raises an event.
 */
#pragma once

#include "game/Gameplay/characters/animation/BaseAnimatorController.h"
#include "game/Gameplay/props/PropTag.h"

#define DINO_ANIMATOR_TABLE(TRIGGER, VALUE) \
  TRIGGER(Poke)                             \
  VALUE(EatReady, bool, Bool)               \
  TRIGGER(Eat)                              \
  VALUE(IsDragging, bool, Bool)             \
  TRIGGER(AdditivePoke)                     \
  VALUE(PokeIndex, int, Integer)            \
  VALUE(AdditiveFeed, bool, Bool)           \
  TRIGGER(Bounce)

namespace Corvane::World {

// Cast to a layer index in SetLayerWeight, so a new layer must take the place that it has in the
// graph.
ENUM(DinoAnimatorControllerLayerEnum, BaseLayer, AdditivePoke, AdditiveFeedStart, AdditiveFeedEnd);

/// How code drives the animator of a dinosaur.
class DinoAnimatorController : public BaseAnimatorController {
 public:
  ANIMATOR_PARAMETERS(DINO_ANIMATOR_TABLE)

  void SetLayerWeight(DinoAnimatorControllerLayerEnum layer, float weight) {
    GetAnimator()->SetLayerWeight(static_cast<int>(layer), weight);
  }

 protected:
  // Runs at each enabling and overwrites AdditiveFeed with the authored value.
  void Enabled() override { SetAdditiveFeed(_isFeedingAdditive); }

 private:
  bool _isFeedingAdditive = false;

  FIELDS(BaseAnimatorController, _isFeedingAdditive)
};

/// Makes a prop a dinosaur. Its eating tag feeds it; content tells it of drags and pokes.
class DinoPropComponent : public PropTag {
 public:
  Ref<DinoAnimatorController> GetDinoAnimatorController() const { return _dinoAnimatorComponent; }

  // Leaves the animator alone: what feeding shows depends on the event's listeners.
  void OnFeed() { _onFeed.Raise(); }
  void OnDragStart();
  void OnDragEnd();
  void TriggerAlternatePoke(int index);

 private:
  Ref<DinoAnimatorController> _dinoAnimatorComponent;
  AuthoredEvent<> _onFeed;

  FIELDS(PropTag, _dinoAnimatorComponent, _onFeed)
};

}  // namespace Corvane::World
