#pragma once

#include "game/places/harbour/FishComponent.h"

namespace Corvane::World {

class PlayedStateBehaviour;

/// A fish that swims in when it is made, and off when it is told to go.
class SurfaceFishComponent : public FishComponent {
 public:
  void MarkSpawnAnimationPending();

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  /// Between coming and going on one side, and food, threats and roaming on the other.
  virtual void AddOwnBehaviours() {}

 private:
  Ref<StateComponent> _spawnAnimationState;  // each with a timeline, at whose end it is over
  Ref<StateComponent> _despawnAnimationState;

  PlayedStateBehaviour* _spawning = nullptr;

  FIELDS(FishComponent, _spawnAnimationState, _despawnAnimationState)
};

/// It also swims out of the tank now and then, and comes back.
class PeriodicallyHidingSurfaceFishComponent : public SurfaceFishComponent {
 protected:
  void AddOwnBehaviours() override;

 private:
  friend class PeriodicHideBehaviour;

  float _visibleDurationSeconds = 0;
  float _hiddenDurationSeconds = 0;
  float _offScreenXOffset = 0;       // from the tank's wall to where it hides
  float _showHideMovementSpeed = 0;  // units per second

  FIELDS(SurfaceFishComponent, _visibleDurationSeconds, _hiddenDurationSeconds, _offScreenXOffset,
         _showHideMovementSpeed)
};

}  // namespace Corvane::World
