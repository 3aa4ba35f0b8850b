#include "game/Gameplay/surfaces/FreePlace.h"

#include "engine/queries/Collider.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/drops/PlaceInSight.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/SnapPoint.h"
#include "game/Gameplay/surfaces/SurfaceAttachPointComponent.h"

namespace Corvane::World {

static Vector3 FindNearestPlace(Ref<PropParent> surface, Vector3 place) {
  if (const auto point = surface.As<SnapPoint>()) return point->GetFallPosition(place);
  const auto area = surface->GetComponent<Collider>();
  return area ? Vector3(area->ClosestPoint(place), place.z) : place;
}

/// Where it touches the surface once it has come down.
static Vector3 GetRestingPlace(Ref<PropComponent> prop) {
  const Ref<GravityComponent> gravity = prop->GetGravityComponent();
  const auto pending = gravity ? gravity->GetPendingLandPosition() : std::nullopt;
  return prop->GetCurrentAttachPoint()->GetAttachPivotLocalPosition() +
         (pending ? prop->GetParentSurface()->GetTransform()->TransformPoint(*pending)
                  : prop->GetTransform()->GetPosition());
}

std::optional<Vector3> FindFreePlace(Ref<PropParent> surface, Vector3 wanted, const List<Ref<PropComponent>>& others,
                                     float apart) {
  constexpr int farthest = 4;
  constexpr float tolerance = 0.01f;
  const auto isFree = [&](Vector3 place) {
    for (const Ref<PropComponent>& other : others) {
      const Vector3 way = GetRestingPlace(other) - place;
      if (std::abs(way.x) < apart - tolerance && std::abs(way.y) < apart / 2) return false;
    }
    return true;
  };

  const float middle = FindNearestPlace(surface, wanted).x;
  for (int step = 0; step <= farthest; ++step) {
    for (const float side : {1.0f, -1.0f}) {
      const float x = middle + side * static_cast<float>(step) * apart;
      const Vector3 place = FindNearestPlace(surface, {x, wanted.y, wanted.z});
      if (std::abs(place.x - x) < tolerance && isFree(place)) return place;
    }
  }
  return std::nullopt;
}

bool PutBeside(const List<Ref<PropComponent>>& others, Ref<PropComponent> prop, Ref<PropParent> surface, Vector3 wanted,
               float apart, bool animate) {
  const std::optional<Vector3> place = FindFreePlace(surface, wanted, others, apart);
  surface->ForceAddChild(prop, place.value_or(wanted), place && animate);
  if (!place) FallPast(surface->GetProp(), prop);
  return place.has_value();
}

void FallBeside(Ref<PropComponent> prop, const PropPredicate& mayLandOn) {
  constexpr float width = 0.9f, farthest = 2.5f * width;
  prop->GetGravityComponent()->FallToSurfaceFromPoint(/*fallAnimationEnabled=*/true, mayLandOn);

  const Ref<PropParent> surface = prop->GetParentSurface();
  List<Ref<PropComponent>> things;
  for (const Ref<PropComponent>& child : surface->GetChildren()) {
    if (child != prop && child->IsMovableByUser() && !child->GetCharacterPropComponent()) things.Add(child);
  }
  const bool isOnGround = surface == prop->GetGameplaySession()->GetGroundSurface();
  const Vector3 landed = GetRestingPlace(prop);
  const std::optional<Vector3> place = FindFreePlace(surface, landed, things, width);
  // On a crowded floor it lies before the others rather than far off.
  if (isOnGround && (!place || std::abs(place->x - landed.x) > farthest)) return;
  if (place) {
    return surface->ForceAddChild(prop, isOnGround ? FindPlaceInSight(prop, *place) : *place, /*animate=*/true,
                                  prop->GetCurrentAttachPoint()->GetAttachPivotLocalPosition());
  }
  FallBeside(prop, [=, holder = surface->GetProp()](Ref<PropComponent> below) {
    return below != holder && (!mayLandOn || mayLandOn(below));
  });
}

void FallPast(Ref<PropComponent> holder, Ref<PropComponent> prop) {
  prop->GetGravityComponent()->FallToSurfaceFromPoint(/*fallAnimationEnabled=*/true,
                                                      [&](Ref<PropComponent> below) { return below != holder; });
}

}  // namespace Corvane::World
