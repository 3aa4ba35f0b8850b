#include "game/Gameplay/characters/actions/HopscotchComponent.h"

#include <algorithm>

#include "engine/math/Random.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/actions/HopscotchActionExecutionHandle.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/landing/RestingPlace.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/PropParent.h"

namespace Corvane::World {

int HopscotchComponent::FindEndLevel(Ref<PropParent> square) const {
  for (int level = 0; level + 1 < _levels.Count(); ++level) {
    if (_levels[level]._containers.Contains(square)) return level + 1;
  }
  return -1;
}

void HopscotchComponent::SetHopscotchActionExecution(Shared<HopscotchActionExecutionHandle> handle) {
  const Ref<PropComponent> character = handle->GetCharacterPropComponent()->GetProp();
  const int endLevel = FindEndLevel(character->GetParentSurface());
  if (endLevel < 0) throw Error("Could not find end level for hopscotch action execution");

  handle->OnComplete.Add(this, &HopscotchComponent::Land).Keep();
  handle->OnAbort.Add(this, &HopscotchComponent::Drop).Keep();
  const List<Ref<PropParent>> squares = _levels[endLevel]._containers;
  const Ref<PropParent> square = squares[Random::Range(0, squares.Count())];
  // Or beside it, if somebody stands there.
  const FallTarget target = FindRestingPlace(character, square, square->GetTransform()->GetPosition());
  _activeExecutions.push_back({handle, character->GetParentSurface(), character->GetTransform()->GetPosition(),
                               target.Surface, target.Position});
}

void HopscotchComponent::LateUpdate() {
  std::erase_if(_activeExecutions,
                [](const HopscotchJump& jump) { return !jump.ActionExecutionHandle->GetCharacterPropComponent(); });
  for (const HopscotchJump& jump : _activeExecutions) {
    const float way = jump.ActionExecutionHandle->GetHopscotchInAirAnimationTime();
    const Ref<Transform> character = jump.ActionExecutionHandle->GetCharacterPropComponent()->GetTransform();
    character->SetPosition(glm::mix(jump.OriginPosition, jump.DestinationPosition, way));
  }
}

auto HopscotchComponent::TakeJump(Shared<IAsyncActionExecutionHandle> handle) -> HopscotchJump {
  const auto found =
      std::ranges::find_if(_activeExecutions, [&](const auto& jump) { return jump.ActionExecutionHandle == handle; });
  if (found == _activeExecutions.end()) throw OutOfRangeError("The hopscotch has no such jump.");

  const HopscotchJump jump = *found;
  _activeExecutions.erase(found);
  return jump;
}

void HopscotchComponent::Land(Shared<IAsyncActionExecutionHandle> handle) {
  const HopscotchJump jump = TakeJump(handle);
  const Ref<PropComponent> character = jump.ActionExecutionHandle->GetCharacterPropComponent()->GetProp();
  jump.DestinationContainer->ForceAddChild(character, character->GetTransform()->GetPosition(), false);
}

void HopscotchComponent::Drop(Shared<IAsyncActionExecutionHandle> handle) {
  const HopscotchJump jump = TakeJump(handle);
  const Ref<PropComponent> character = jump.ActionExecutionHandle->GetCharacterPropComponent()->GetProp();
  if (character->GetParentSurface() != jump.OriginContainer) return;  // a finger has caught it

  // Off its square first, which is then free to take it back.
  character->SetParentSurface(GetGameplaySession()->GetMap()->GetDragParent());
  character->GetGravityComponent()->FallToSurfaceFromPoint(true);
}

REGISTER(HopscotchLevel)
REGISTER(HopscotchComponent)

}  // namespace Corvane::World
