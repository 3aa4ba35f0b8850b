/*
 * On the ground a place is in sight if FindPlaceInSight returns exactly that place; on other
 * surfaces IsOutOfSight decides.
 */
#include "game/Gameplay/drops/Sight.h"

#include "game/Gameplay/drops/PlaceInSight.h"
#include "game/Gameplay/session/GameplaySession.h"

namespace Corvane::World {

bool IsInSight(Ref<PropComponent> prop, Ref<PropParent> surface, Vector3 place) {
  if (surface == prop->GetGameplaySession()->GetGroundSurface()) return FindPlaceInSight(prop, place) == place;
  return !IsOutOfSight(prop, surface, place);
}

}  // namespace Corvane::World
