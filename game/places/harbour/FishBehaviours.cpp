/*
 * Decides where a fish swims and moves it there, one step per call. In a step a behaviour either
 * picks a destination or moves towards the one it has, so a failed pick is simply tried again in a
 * later step. The shared helpers keep destinations within the tank's walls, turn the mesh, and
 * note on the fish where it was heading and why. The threat behaviour reads that note to let a
 * roaming fish carry on undisturbed.
 */
#include "game/places/harbour/FishBehaviours.h"

#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/queries/Collider.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/places/harbour/FishManager.h"
#include "game/util/MiscUtils.h"

namespace Corvane::World {

// Behaviours ask for their animation in every step; without the check it would be entered anew
// each time.
void FishBehaviour::StartAnimationSafe(Ref<StateComponent> animationState) const {
  const Ref<StateMachineComponent> machine = _fish._animationStateMachine;
  if (!machine->IsCurrentState(animationState)) machine->EnterState(animationState);
}

bool FishBehaviour::GetPositionReached(Vector2 position) const {
  // So small a distance will do because MoveTowards lands on the target itself with its last step.
  constexpr float ReachedDistance = 1e-6f;
  return glm::distance(_fish.GetPosition(), position) <= ReachedDistance;
}

void FishBehaviour::MoveTowards(Vector2 position, float speed, float deltaTime, MoveReason reason) const {
  const Vector2 from = _fish.GetPosition();
  const Vector2 way = position - from;
  const float length = glm::length(way);
  // The last step is cut to what is left: at speed 2 and 0.1 seconds the fish covers 0.2, but from
  // 0.15 away it goes just 0.15. This also keeps a length of 0 out of the division.
  const Vector2 step = length <= speed * deltaTime ? way : way / length * speed * deltaTime;
  _fish.GetProp()->GetTransform()->SetPosition(Vector3(from + step, 0));

  const bool isToLeft = step.x < 0;
  // The mesh is drawn looking left, so a swim to the right mirrors it. The angle is then measured
  // from the side it faces: a step of (1, 1) is 45 degrees off (1, 0), not 135 off the left. A
  // vertical step counts as rightward.
  _fish._meshTransform->SetLocalScale({isToLeft ? 1 : -1, 1, 1});
  _fish._meshTransform->SetLocalEulerAngles({0, 0, SignedAngle({isToLeft ? -1 : 1, 0}, step)});

  _fish._lastMoveToPosition = position;
  _fish._lastMoveReason = reason;
}

void FishBehaviour::LevelOut(float deltaTime) const {
  constexpr float DegreesPerSecond = 90;
  // Brings the angle into -180 to 180, so that the fish turns the short way: 350 becomes -10. With
  // 0.1 seconds the step is 9, which leaves -1, and the next step is cut to 1 so it doesn't swing
  // past level.
  const float lean = std::remainder(_fish._meshTransform->GetLocalEulerAngles().z, 360.0f);
  const float step = std::min(DegreesPerSecond * deltaTime, std::abs(lean));
  _fish._meshTransform->SetLocalEulerAngles({0, 0, lean - std::copysign(step, lean)});
}

// Expects a direction of length 1, since distances are multiplied by it.
std::optional<Vector2> FishBehaviour::TryGetBoundsClampedPosition(Vector2 direction, float desiredMagnitude,
                                                                  Wall wall) const {
  constexpr float WallDistance = 0.01f;

  // Where the way comes in and goes out, between the two walls of each direction.
  const Vector2 from = _fish.GetPosition();
  const Bounds aquarium = _fish._manager->GetAquariumBounds();
  // The walls are drawn in by half the body, so the fish's centre can be treated as a point.
  const Vector2 room = Vector2(aquarium.Extents) - _fish.GetBodyExtents();
  float wayIn = 0, wayOut = std::numeric_limits<float>::max();
  for (int axis = 0; axis < 2; ++axis) {
    const float toMiddle = aquarium.Center[axis] - from[axis];
    const float speed = direction[axis];
    // No movement along this axis can bring the fish between its two walls.
    if (speed == 0 && std::abs(toMiddle) > room[axis]) return std::nullopt;
    if (speed == 0) continue;
    // With the middle at 0, room 4 and a fish at 6 heading for -1, the way comes in at 6 - 4 = 2
    // and goes out at 6 + 4 = 10. For a fish inside, wayIn stays 0.
    wayIn = std::max(wayIn, toMiddle / speed - room[axis] / std::abs(speed));
    wayOut = std::min(wayOut, toMiddle / speed + room[axis] / std::abs(speed));
  }
  // The way misses the tank, or the tank lies behind the fish.
  if (wayOut < wayIn) return std::nullopt;

  const float distance = wall == Wall::First && wayIn > 0 ? wayIn : wayOut;
  if (distance <= WallDistance) return std::nullopt;
  return from + direction * std::min(distance - WallDistance, desiredMagnitude);
}

std::optional<Vector2> FishBehaviour::TryGetRandomDestination(Wall wall) const {
  constexpr float AlmostUpright = 89.99f;

  const float side = Random::Range(-1, 1) < 0 ? -1 : 1;
  // Staying short of 90 degrees keeps the direction on the chosen side.
  const float cone = std::clamp(_fish._destinationPickingConeAngleDegrees, 0.0f, AlmostUpright);
  const Vector2 direction = Rotated({side, 0}, Random::Range(-cone, cone));
  return TryGetBoundsClampedPosition(direction, _fish._destinationPickingRadius, wall);
}

// Choosing a destination takes a step of its own.
void RoamBehaviour::OnUpdate(float deltaTime) {
  SwimSlow();
  if (_destination && !GetPositionReached(*_destination)) {
    return MoveTowards(*_destination, GetFish()._roamMovementSpeed, deltaTime, MoveReason::Roam);
  }
  // The destination outlives steps that food or a threat takes over, so the fish later resumes it.
  if (const auto destination = TryGetRandomDestination()) _destination = destination;
}

bool FoodAttractBehaviour::IsNewFood() const {
  return _lastFoodCreationTime != GetFish()._manager->GetFood().GetCreationTime();
}

// New food gets one step for the decision. A fish that declined then leaves its steps to the next
// behaviours; one that accepted stays here, ahead of any threat, while the food is valid.
bool FoodAttractBehaviour::CanInvoke() const {
  return GetFish()._manager->GetFood().IsValid() && (IsNewFood() || _destination);
}

void FoodAttractBehaviour::OnUpdate(float deltaTime) {
  if (IsNewFood()) {
    _lastFoodCreationTime = GetFish()._manager->GetFood().GetCreationTime();
    _destination = std::nullopt;
    if (MiscUtils::RandomBool(GetFish()._foodAttractResponseChancePercents)) _destination = PickDestination();
  } else if (GetPositionReached(*_destination)) {
    SwimSlow();
    LevelOut(deltaTime);
  } else {
    SwimFast();
    MoveTowards(*_destination, GetFish()._foodAttractMovementSpeed, deltaTime, MoveReason::Food);
  }
}

Vector2 FoodAttractBehaviour::PickDestination() const {
  const FishStimulus& food = GetFish()._manager->GetFood();
  // Only the height allows for the body: in a stripe 6 high, a fish with half height 1 picks
  // within 2 of the centre.
  const Vector2 reach(food.GetSize().x / 2, food.GetSize().y / 2 - GetFish().GetBodyExtents().y);
  return food.GetPosition() + Vector2(Random::Range(-reach.x, reach.x), Random::Range(-reach.y, reach.y));
}

bool ThreatScatterBehaviour::CanInvoke() const { return GetFish()._manager->GetThreat().IsValid(); }

void ThreatScatterBehaviour::OnUpdate(float deltaTime) {
  const FishStimulus& threat = GetFish()._manager->GetThreat();
  const bool isInThreat = IsInThreat(GetFish().GetPosition());

  // A destination holds until it is reached or a new threat appears. On the first run the empty
  // time differs, so the unset _destination isn't read.
  if (_lastThreatCreationTime == threat.GetCreationTime() && !GetPositionReached(_destination)) {
    // Judged anew in every step: a fleeing fish slows down once it is out of the threat, though it
    // keeps its destination.
    isInThreat ? SwimFast() : SwimSlow();
    const float speed = isInThreat ? GetFish()._threatScatterMovementSpeed : GetFish()._roamMovementSpeed;
    return MoveTowards(_destination, speed, deltaTime, _reason);
  }

  const auto destination = isInThreat ? TryPickScatterDestination() : TryPickRoamDestination();
  // The threat's time isn't noted yet, so the next step picks again.
  if (!destination) return;
  _destination = *destination;
  _reason = isInThreat ? MoveReason::Scatter : MoveReason::RoamPastThreat;
  _lastThreatCreationTime = threat.GetCreationTime();
}

bool ThreatScatterBehaviour::IsInThreat(Vector2 position) const {
  return GetFish()._manager->GetThreat().Overlaps(Shape::MakeBox(position, 2.0f * GetFish().GetBodyExtents()));
}

// Tests the whole body at the end of the way, but only a line along it.
bool ThreatScatterBehaviour::OverlapsOrCrossesThreat(Vector2 position) const {
  return IsInThreat(position) ||
         GetFish()._manager->GetThreat().Overlaps(Shape{{GetFish().GetPosition(), position}, 0});
}

std::optional<Vector2> ThreatScatterBehaviour::TryPickScatterDestination() const {
  constexpr float SamePlace = 1e-5f;

  const float aside = GetFish().GetPosition().x - GetFish()._manager->GetThreat().GetPosition().x;
  // Straight above or below the threat's centre neither side is away from it, so there is no pick.
  if (std::abs(aside) <= SamePlace) return std::nullopt;
  return TryGetBoundsClampedPosition({aside < 0 ? -1 : 1, 0}, GetFish()._destinationPickingRadius, Wall::Far);
}

std::optional<Vector2> ThreatScatterBehaviour::TryPickRoamDestination() const {
  if (const auto position = TryReuseLastMoveToPosition()) return position;
  const auto position = TryGetRandomDestination();
  return position && !OverlapsOrCrossesThreat(*position) ? position : std::nullopt;
}

std::optional<Vector2> ThreatScatterBehaviour::TryReuseLastMoveToPosition() const {
  const MoveReason reason = GetFish()._lastMoveReason;
  // Only roaming is resumed; places chosen for food or flight have lost their reason.
  if (reason != MoveReason::Roam && reason != MoveReason::RoamPastThreat) return std::nullopt;

  const Vector2 position = GetFish()._lastMoveToPosition;
  if (GetPositionReached(position) || OverlapsOrCrossesThreat(position)) return std::nullopt;
  return position;
}

}  // namespace Corvane::World
