/*
 * Turns the start of a drag on this tag into a new prop carried by the same finger. The prop is
 * made, hung on the map's drag parent and announced through both events, and then the touch passes
 * to its own movable.
 */
#include "game/Gameplay/spawners/DraggableSpawnerComponent.h"

#include "game/Gameplay/lighting/LightingBehaviour.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/MovableComponent.h"

namespace Corvane::World {

void DraggableSpawnerComponent::HandleBeginDrag(Shared<TouchEventData> touch) {
  if (!_propToSpawn || !_canSpawn || (_disableInBuilderMode && GetGameplaySession()->IsBuilderModeActive())) return;

  const Vector3 position = (_positionTransform ? _positionTransform : GetTransform())->GetPosition();
  const Ref<PropComponent> prop =
      GetPropLifeTimeUtils()->Spawn(_propToSpawn, /*animated=*/true, nullptr, PropSpawnSource::PropSpawner);
  GetGameplaySession()->GetMap()->GetDragParent()->ForceAddChild(prop, position, /*animate=*/false);
  if (const Ref<LightingBehaviour> lighting = prop->GetLightingBehaviour()) lighting->ForceUpdateLitState();
  _onPropSpawned.Raise(prop);
  OnPropSpawned.Raise(prop);

  // Asked only after both events, as a listener may have sent the prop away. The prop wasn't there
  // when the finger came down, so it's given the press first and then the drag.
  const Ref<MovableComponent> movable = prop->GetMovableComponent();
  if (!movable || prop->IsDespawning()) return;
  HandOn(touch, movable);
  movable->OnPointerDown(touch);
  movable->OnDrag(touch);
}

REGISTER(DraggableSpawnerComponent, &DraggableSpawnerComponent::SetPropToSpawn, &DraggableSpawnerComponent::SetCanSpawn)

}  // namespace Corvane::World
