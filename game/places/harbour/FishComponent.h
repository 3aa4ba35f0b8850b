#pragma once

#include <memory>
#include <vector>

#include "game/Gameplay/props/PropTag.h"

namespace Engine {
class BoxCollider;
}

namespace Corvane::World {

class FishBehaviour;
class FishManager;
class StateComponent;
class StateMachineComponent;

/// A fish of a tank, whose manager lets it take a step in every frame. Of its behaviours the first that can act takes
/// it. The plain fish has none, and stays where it is.
class FishComponent : public PropTag {
 public:
  /// Why it swims to where it swims.
  enum class MoveReason { None, Roam, RoamPastThreat, Scatter, Food, Hide };

  FishComponent();
  ~FishComponent() override;

  Ref<FishManager> GetManager() const { return _manager; }
  void SetManager(Ref<FishManager> manager) { _manager = manager; }
  void OnUpdate(float deltaTime);

  Vector2 GetPosition() const { return GetProp()->GetTransform()->GetPosition(); }
  /// Half of its size.
  Vector2 GetBodyExtents() const;
  float GetSpawnAnimationXOffset() const { return _spawnAnimationXOffset; }
  bool IsFacingLeft() const;

 protected:
  /// The first has the highest priority.
  template <class Behaviour, class... Args>
  Behaviour& AddBehaviour(Args&&... args) {
    _behaviours.push_back(std::make_unique<Behaviour>(*this, std::forward<Args>(args)...));
    return static_cast<Behaviour&>(*_behaviours.back());
  }
  /// What every fish does that swims: it goes for food, flees from threats, and else roams.
  void AddCommonBehaviours();

 private:
  friend class FishBehaviour;
  friend class FoodAttractBehaviour;
  friend class RoamBehaviour;
  friend class ThreatScatterBehaviour;

  Ref<Transform> _meshTransform;  // drawn as looking to the left
  Ref<BoxCollider> _bodyBoundsCollider;
  Ref<StateMachineComponent> _animationStateMachine;
  Ref<StateComponent> _swimSlowAnimationState;
  Ref<StateComponent> _swimFastAnimationState;
  float _spawnAnimationXOffset = 0;               // how far the animation of its arrival carries it
  float _destinationPickingRadius = 0;            // it swims no further in one go
  float _destinationPickingConeAngleDegrees = 0;  // up and down from the horizontal
  float _roamMovementSpeed = 0;                   // units per second, as the next two
  float _threatScatterMovementSpeed = 0;
  float _foodAttractMovementSpeed = 0;
  float _foodAttractResponseChancePercents = 0;

  Ref<FishManager> _manager;
  std::vector<std::unique_ptr<FishBehaviour>> _behaviours;
  Vector2 _lastMoveToPosition;
  MoveReason _lastMoveReason = MoveReason::None;

  FIELDS(PropTag, _meshTransform, _bodyBoundsCollider, _animationStateMachine, _swimSlowAnimationState,
         _swimFastAnimationState, _spawnAnimationXOffset, _destinationPickingRadius,
         _destinationPickingConeAngleDegrees, _roamMovementSpeed, _threatScatterMovementSpeed,
         _foodAttractMovementSpeed, _foodAttractResponseChancePercents)
};

}  // namespace Corvane::World
