/*
 * Gives each step of a fish to the first of its behaviours that can act. Order is therefore
 * priority: food goes before threats, and roaming, which can always act, has to stay last.
 */
#include "game/places/harbour/FishComponent.h"

#include "engine/queries/Collider.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/places/harbour/FishBehaviours.h"
#include "game/places/harbour/FishManager.h"

namespace Corvane::World {

// Defined here, where FishBehaviour is complete, because the unique_ptrs must be able to delete
// it.
FishComponent::FishComponent() = default;
FishComponent::~FishComponent() = default;

void FishComponent::OnUpdate(float deltaTime) {
  for (const std::unique_ptr<FishBehaviour>& behaviour : _behaviours) {
    if (behaviour->CanInvoke()) return behaviour->OnUpdate(deltaTime);
  }
}

Vector2 FishComponent::GetBodyExtents() const { return _bodyBoundsCollider->GetBounds().Extents; }

// Matches MoveTowards, which sets 1 for left and -1 for right.
bool FishComponent::IsFacingLeft() const { return _meshTransform->GetLocalScale().x > 0; }

void FishComponent::AddCommonBehaviours() {
  AddBehaviour<FoodAttractBehaviour>();
  AddBehaviour<ThreatScatterBehaviour>();
  AddBehaviour<RoamBehaviour>();
}

REGISTER(FishComponent)

}  // namespace Corvane::World
