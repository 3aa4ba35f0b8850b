/*
 * Finds a place on the map for a prop that has to leave its holder, and sets it down there.
 * Callers get the tag from the map's prop, and it then picks among its linked points by flat
 * distance. A point without room still gives the position, but the prop then goes to the ground
 * surface.
 */
#include "game/Gameplay/children/DropOffHandler.h"

#include "engine/math/Math.h"
#include "game/Gameplay/landing/RestingPlace.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/SnapPoint.h"
#include "game/util/CollectionExtensions.h"

namespace Corvane::World {

Ref<DropOffHandler> DropOffHandler::OfMap(const GameplaySession& session) {
  const Ref<DropOffHandler> handler = session.GetMap()->GetProp()->GetTag<DropOffHandler>();
  if (!handler) throw MissingComponentError("There is no DropOffHandler component attached to the map prop!");
  return handler;
}

Ref<SnapPoint> DropOffHandler::GetNearestSnapPoint(Vector2 position, bool respectMaxChildCount) const {
  if (_dropOffSnapPoints.IsNullOrEmpty()) return nullptr;

  Ref<SnapPoint> nearest;
  float shortest = Infinity;
  for (Ref<SnapPoint> point : _dropOffSnapPoints) {
    if (respectMaxChildCount && !point->HasRoom()) continue;
    const float way = distance(position, Vector2(point->GetTransform()->GetPosition()));
    // Equal ways pass, so of 5, 3 and 3 the third point wins.
    if (way > shortest) continue;
    nearest = point;
    shortest = way;
  }
  // Nothing was found only if each point was skipped as full.
  return nearest ? nearest : CollectionExtensions::RandomElement(_dropOffSnapPoints);
}

void DropOffHandler::DropOffOnNearestSnapPoint(Ref<PropComponent> prop, Vector2 nearPosition, bool respectMaxChildCount,
                                               bool animate) {
  const Ref<SnapPoint> point = GetNearestSnapPoint(nearPosition, respectMaxChildCount);
  if (!point) throw Error("There is no snap point linked to DropOffHandler");
  const Vector3 place = point->GetTransform()->GetPosition();
  // The point can be full because the caller didn't ask for room, or because all were full and a
  // random one came back.
  if (point->HasRoom()) return point->ForceAddChild(prop, place, animate);
  SetDown(prop, GetGameplaySession()->GetGroundSurface(), place, animate, Mover::Game);
}

REGISTER(DropOffHandler)

}  // namespace Corvane::World
