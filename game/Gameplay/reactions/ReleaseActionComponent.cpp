/*
 * Release first applies the saving and collider settings, then moves the prop to the ground
 * surface if asked, and raises the authored calls last, so that they find the prop already in its
 * new place.
 */
#include "game/Gameplay/reactions/ReleaseActionComponent.h"

#include "engine/queries/Collider.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/PropParent.h"

namespace Corvane::World {

void ReleaseActionComponent::Release() {
  const Ref<PropComponent> prop = GetProp();
  // Nothing here turns saving or the colliders on again; whoever takes the prop up once more has
  // to do that.
  if (_disableSaveOnRelease) prop->SetSaveEnabled(false);
  for (const Ref<Collider>& collider : _collidersToDisable) collider->SetEnabled(false);

  if (_addToGroundOnRelease) {
    constexpr float BeforeEverything = -1000;
    GetGameplaySession()->GetGroundSurface()->ForceAddChild(prop, prop->GetTransform()->GetPosition(), false);
    prop->GetTransform()->SetEulerAngles({0, 0, 0});
    prop->GetOrderableComponent()->SetPositionYOffset(BeforeEverything);
  }
  _releaseAction.Raise();
}

REGISTER(ReleaseActionComponent, &ReleaseActionComponent::Release)

}  // namespace Corvane::World
