#pragma once

#include <optional>

#include "game/places/harbour/FishComponent.h"

namespace Corvane::World {

/// One thing that a fish can do.
class FishBehaviour {
 public:
  explicit FishBehaviour(FishComponent& fish) : _fish(fish) {}
  virtual ~FishBehaviour() = default;

  virtual bool CanInvoke() const = 0;
  virtual void OnUpdate(float deltaTime) = 0;

 protected:
  using MoveReason = FishComponent::MoveReason;

  FishComponent& GetFish() const { return _fish; }
  /// A state that is there already isn't entered again.
  void StartAnimationSafe(Ref<StateComponent> animationState) const;
  void SwimSlow() const { StartAnimationSafe(_fish._swimSlowAnimationState); }
  void SwimFast() const { StartAnimationSafe(_fish._swimFastAnimationState); }

  bool GetPositionReached(Vector2 position) const;
  /// The fish looks to where it swims.
  void MoveTowards(Vector2 position, float speed, float deltaTime, MoveReason reason) const;
  /// For a fish that stays where it is: it had its nose up or down on its way there.
  void LevelOut(float deltaTime) const;

  /// Where a fish outside the water stops: at the first wall, as one that comes back from hiding, or at the far one.
  enum class Wall { First, Far };
  /// The point in that direction, at most so far away. None when a wall is in the way.
  std::optional<Vector2> TryGetBoundsClampedPosition(Vector2 direction, float desiredMagnitude, Wall wall) const;
  std::optional<Vector2> TryGetRandomDestination(Wall wall = Wall::Far) const;

 private:
  FishComponent& _fish;
};

class RoamBehaviour : public FishBehaviour {
 public:
  using FishBehaviour::FishBehaviour;
  bool CanInvoke() const override { return true; }
  void OnUpdate(float deltaTime) override;

 private:
  std::optional<Vector2> _destination;
};

/// Decides once for each feeding whether it comes, and then stays until the food is gone.
class FoodAttractBehaviour : public FishBehaviour {
 public:
  using FishBehaviour::FishBehaviour;
  bool CanInvoke() const override;
  void OnUpdate(float deltaTime) override;

 private:
  bool IsNewFood() const;
  Vector2 PickDestination() const;

  std::optional<double> _lastFoodCreationTime;
  std::optional<Vector2> _destination;  // none when it doesn't come
};

/// Flees sideways out of a threat; outside it the fish swims on, but not through it.
class ThreatScatterBehaviour : public FishBehaviour {
 public:
  using FishBehaviour::FishBehaviour;
  bool CanInvoke() const override;
  void OnUpdate(float deltaTime) override;

 private:
  bool IsInThreat(Vector2 position) const;
  bool OverlapsOrCrossesThreat(Vector2 position) const;
  std::optional<Vector2> TryPickScatterDestination() const;
  std::optional<Vector2> TryPickRoamDestination() const;
  std::optional<Vector2> TryReuseLastMoveToPosition() const;

  std::optional<double> _lastThreatCreationTime;
  Vector2 _destination;
  MoveReason _reason = MoveReason::None;
};

}  // namespace Corvane::World
