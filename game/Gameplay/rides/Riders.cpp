#include "game/Gameplay/rides/Riders.h"

#include "game/Gameplay/camera/CameraPropFollowerComponent.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/animation/CharacterAnimatorController.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/Gameplay/rendering/PropRenderOrderSetter.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/util/VectorExtensions.h"

namespace Corvane::World::Riders {

Ref<CharacterAnimatorController> GetAnimator(Ref<PropComponent> rider) {
  const Ref<CharacterPropComponent> character = rider->GetCharacterPropComponent();
  return character ? character->GetCharacterAnimatorController() : nullptr;
}

void SetActionIndex(Ref<PropComponent> rider, int index) {
  if (const Ref<CharacterAnimatorController> animator = GetAnimator(rider)) animator->SetActionIndex(index);
}

void Straighten(Ref<PropComponent> rider) {
  const Ref<Transform> transform = rider->GetTransform();
  transform->SetLocalEulerAngles(VectorExtensions::WithZ(transform->GetLocalEulerAngles(), 0));
}

Ref<CameraPropFollowerComponent> GetCameraFollower(Ref<PropComponent> rider) {
  return rider->GetGameplaySession()->GetMap()->GetCameraPropFollowerComponent();
}

void Sort(Ref<PropComponent> ride) {
  PropRenderOrderSetter(ride->GetOrderableComponent()->GetBaseSortingOrder()).SetSortingOrder(ride);
}

}  // namespace Corvane::World::Riders
