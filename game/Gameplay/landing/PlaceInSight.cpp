#include "game/Gameplay/landing/PlaceInSight.h"

#include "engine/queries/Collider.h"
#include "game/Gameplay/landing/Sight.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/SurfaceAttachPointComponent.h"

namespace Corvane::World {
namespace {

constexpr float JustBefore = 0.07f;

/// To the right and to the left of an x in turn, the nearest first.
std::vector<float> ListPlacesBeside(float x, float farthest) {
  constexpr float step = 0.4f;
  std::vector<float> places = {x};
  for (float way = step; way <= farthest; way += step) places.insert(places.end(), {x + way, x - way});
  return places;
}

struct SeenPlace {
  Vector3 Position;
  int Free = -1;
  bool IsEnough = false;
};

/// Steps forward on a floor until enough of it shows, or finds where most of it does.
SeenPlace FindPlaceBefore(const Sight& sight, const Handles& handles, Ref<PropParent> floor, Vector3 position) {
  constexpr float beyondEdge = 2 * JustBefore;  // furniture may stand on the very edge
  const Ref<Collider> area = floor->RequireComponent<Collider>();
  SeenPlace best;
  for (;;) {
    const PropView view = sight.LookAt(handles, floor, position);
    if (view.Free > best.Free) best = {position, view.Free, view.IsEnough()};
    if (best.IsEnough || !view.HiderY) return best;
    const Vector2 next(position.x, *view.HiderY - JustBefore);
    if (next.y >= position.y || distance(area->ClosestPoint(next), next) > beyondEdge) return best;
    position.y = next.y;
  }
}

Vector3 FindPlaceOnFloor(const Sight& sight, Ref<PropComponent> prop, Ref<PropParent> floor, Vector3 point) {
  constexpr float farthest = 4;  // beyond the screen's buttons
  const Ref<Collider> area = floor->RequireComponent<Collider>();
  const Ref<MapComponent> map = prop->GetGameplaySession()->GetMap();
  const Handles handles(prop);
  SeenPlace best;
  for (const float x : ListPlacesBeside(point.x, farthest)) {
    const Vector3 beside(x, point.y, point.z);
    if (x != point.x && (!area->Contains(beside) || (map && map->IsPositionXInLockedPart(x)))) continue;
    const SeenPlace place = FindPlaceBefore(sight, handles, floor, beside);
    if (place.Free > best.Free) best = place;
    if (place.IsEnough) return place.Position;
  }
  return best.Position;
}

/// Of what stands on the ground with that surface.
float FindHeightOfBase(Ref<PropParent> surface) {
  const Ref<PropParent> ground = surface->GetGameplaySession()->GetGroundSurface();
  Ref<PropComponent> base = surface->GetProp();
  while (base->GetParentSurface() && base->GetParentSurface() != ground) base = base->GetParentProp();
  return base->GetPositionY();
}

}  // namespace

bool IsFloor(Ref<PropParent> surface) {
  const Ref<PropParent> ground = surface->GetGameplaySession()->GetGroundSurface();
  const bool isArea = surface.As<Surface>() && surface->GetComponent<Collider>();
  return surface == ground || (isArea && surface->GetProp() == ground->GetProp());
}

Vector3 FindPlaceInSight(Ref<PropComponent> prop, Vector3 point) {
  const Shared<GameplaySession> session = prop->GetGameplaySession();
  return FindPlaceOnFloor(Sight(session), prop, session->GetGroundSurface(), point);
}

FallTarget FindPlaceInSight(Ref<PropComponent> prop, Ref<PropParent> surface, Vector3 point) {
  constexpr float farthest = 1.2f;
  const FallTarget wanted = surface->GetPropParentWithFallPosition(prop, point);
  const Ref<PropParent> ground = prop->GetGameplaySession()->GetGroundSurface();
  if (!ground || !prop->IsMovableByUser()) return wanted;

  const Sight sight(prop->GetGameplaySession());
  if (IsFloor(surface)) return {surface, FindPlaceOnFloor(sight, prop, surface, wanted.Position)};
  if (!ground->GetProp()->HasChildRecursive(surface->GetProp())) return wanted;  // the tray, or a hook on the wall

  const Handles handles(prop);
  const Ref<Collider> area = surface->GetComponent<Collider>();
  std::optional<FallTarget> held;
  for (const float x : ListPlacesBeside(point.x, farthest)) {
    const Vector3 beside(x, point.y, point.z);
    if (x != point.x && area && !area->Contains(beside)) continue;
    const FallTarget target = surface->GetPropParentWithFallPosition(prop, beside);
    const PropView view = sight.LookAt(handles, target.Surface, target.Position);
    if (view.IsFree()) return target;
    if (!held && view.IsEnough()) held = target;
  }
  if (held) return *held;

  prop->SetCurrentAttachPoint(prop->GetAttachPoint());
  const Vector2 before(point.x, FindHeightOfBase(surface) - JustBefore);
  return {ground, FindPlaceInSight(prop, Vector3(ground->RequireComponent<Collider>()->ClosestPoint(before), 0))};
}

}  // namespace Corvane::World
