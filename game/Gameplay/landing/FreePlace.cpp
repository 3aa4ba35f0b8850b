/*
 * Finds where a prop can come down in sight and clear of others, and puts it there. FindFreePlace
 * searches a single surface; PutInFreePlace tries the one it is given, and FallToFreePlace the one
 * below the prop. Without room the prop falls on, past the holder of the full surface, until there
 * is room or it reaches the ground. FallStraightDown does without this search.
 */
#include "game/Gameplay/landing/FreePlace.h"

#include "engine/queries/Collider.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/landing/PlaceAmongOthers.h"
#include "game/Gameplay/landing/PlaceInSight.h"
#include "game/Gameplay/landing/Sight.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/pets/PetPropComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/SnapPoint.h"
#include "game/Gameplay/surfaces/SurfaceAttachPointComponent.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/data/props/PropCatalogEntry.h"

namespace Corvane::World {

// A snap point dictates the place, a collider clamps it to its area, and a surface with neither
// takes it as it is. The collider works in two dimensions, so z is carried over.
static Vector3 FindNearestPlace(Ref<PropParent> surface, Vector3 place) {
  if (const auto point = surface.As<SnapPoint>()) return point->GetFallPosition(place);
  const auto area = surface->GetComponent<Collider>();
  return area ? Vector3(area->ClosestPoint(place), place.z) : place;
}

/// Where it touches the surface once it has come down.
static Vector3 GetRestingPlace(Ref<PropComponent> prop) {
  // A prop that is still falling counts where it will land, not where it is in the air, so that
  // two falling together don't end in one place. The pending position is local to the surface.
  const Ref<GravityComponent> gravity = prop->GetGravityComponent();
  const auto pending = gravity ? gravity->GetPendingLandPosition() : std::nullopt;
  return prop->GetCurrentAttachPoint()->GetAttachPivotLocalPosition() +
         (pending ? prop->GetParentSurface()->GetTransform()->TransformPoint(*pending)
                  : prop->GetTransform()->GetPosition());
}

std::optional<Vector3> FindFreePlace(Ref<PropComponent> prop, Ref<PropParent> surface, Vector3 wanted,
                                     const List<Ref<PropComponent>>& others, float apart) {
  constexpr float tolerance = 0.01f;
  const auto isFree = [&](Vector3 place) {
    for (const Ref<PropComponent>& other : others) {
      const Vector3 way = GetRestingPlace(other) - place;
      // Blocked only when near on both axes. With `apart` at 1, another prop 0.6 aside and 0.3
      // below blocks (0.6 < 0.99 and 0.3 < 0.49), but one a full 1 aside doesn't. The tolerance
      // keeps rounding from refusing exact neighbours.
      if (std::abs(way.x) < apart - tolerance && std::abs(way.y) < apart / 2 - tolerance) return false;
    }
    return true;
  };

  // On the ground it lies before the others rather than far off.
  const Shared<GameplaySession> session = prop->GetGameplaySession();
  const bool isOnGround = surface == session->GetGroundSurface();
  // On the ground the reach doesn't grow with the width: at 0.9 apart the steps aside are 0, 0.9
  // and 1.8.
  const float farthest = isOnGround ? 2.5f : 4 * apart;
  const Vector3 middle = FindNearestPlace(surface, wanted);
  const bool hasRows = surface->GetComponent<Collider>() != nullptr;  // below a slope is the void
  // Each row lies half of `apart` lower, and the first whose middle is off the surface ends the
  // search. A surface without a collider may accept any row, so the break below is what ends the
  // loop there.
  for (Vector3 row = middle; distance(FindNearestPlace(surface, row), row) < tolerance; row.y -= apart / 2) {
    for (float aside = 0; aside <= farthest; aside += apart) {
      for (const float x : {row.x + aside, row.x - aside}) {
        const Vector3 place = FindNearestPlace(surface, {x, row.y, row.z});
        // A place that the edge has pushed back is dropped, not used, for its step aside is no
        // longer whole.
        if (std::abs(place.x - x) > tolerance) continue;
        // On the ground the place is first moved into sight, and the moved one is tested and
        // returned. Elsewhere a place out of sight is refused.
        const Vector3 rest = isOnGround ? FindPlaceInSight(prop, place) : place;
        if (isFree(rest) && (isOnGround || IsInSight(prop, surface, rest))) return rest;
      }
    }
    if (!hasRows) break;
  }
  return std::nullopt;
}

bool PutInFreePlace(const List<Ref<PropComponent>>& others, Ref<PropComponent> prop, Ref<PropParent> surface,
                    Vector3 wanted, float apart, bool animate) {
  const std::optional<Vector3> place = FindFreePlace(prop, surface, wanted, others, apart);
  if (place) {
    surface->ForceAddChild(prop, *place, animate, prop->GetCurrentAttachPoint()->GetAttachPivotLocalPosition());
  } else {
    // The holder and the prop it came out of are read now, before the fall changes its parent.
    FallToFreePlace(prop, [holder = surface->GetProp(), shell = prop->GetParentProp()](Ref<PropComponent> below) {
      return below != holder && below != shell;
    });
  }
  return place.has_value();
}

/// Whoever stands at the line of a locked part holds and wears some of it beyond, where no finger reaches.
static void StepBackFromLockedPart(Ref<PropComponent> prop) {
  constexpr float armLength = 1.5f, reach = 0.5f;
  const Ref<MapComponent> map = prop->GetGameplaySession()->GetMap();
  Vector3 place = prop->GetTransform()->GetPosition();
  // Signed, and 0 when not beyond the line. If 5 is brought back to 4.2, `beyond` is 0.8 and the
  // prop moves by 0.8 + 0.5 to 3.7, half a unit inside. More than 1.5 beyond, it isn't moved.
  const float beyond = map ? place.x - map->KeepOutOfLockedPart(place.x) : 0;
  if (beyond == 0 || std::abs(beyond) > armLength) return;
  place.x -= beyond + std::copysign(reach, beyond);
  prop->GetTransform()->SetPosition(place);
}

/// Its size comes before the fall, for the next surface may give it another.
static void PrepareToFall(Ref<PropComponent> prop) {
  StepBackFromLockedPart(prop);
  if (prop->GetMovableComponent()) prop->GetMovableComponent()->StartScaleToDefaultScaleTween();
}

void FallStraightDown(Ref<PropComponent> prop, const PropPredicate& mayLandOn) {
  PrepareToFall(prop);
  if (!IsSomebody(prop))
    return prop->GetGravityComponent()->FallToSurfaceFromPoint(/*fallAnimationEnabled=*/true, mayLandOn);

  const PotentialLanding landing = prop->GetGravityComponent()->FindLanding(mayLandOn);
  // The result may be another surface than the landing's, so both surface and position are taken
  // from it.
  const FallTarget target = FindRoomAmongOthers(prop, landing.Surface, landing.WorldPosition);
  target.Surface->ForceAddChild(prop, target.Position, /*animate=*/true,
                                prop->GetCurrentAttachPoint()->GetAttachPivotLocalPosition());
}

void FallToFreePlace(Ref<PropComponent> prop, const PropPredicate& mayLandOn) {
  const auto isThing = [](Ref<PropComponent> each) {
    return each->IsMovableByUser() && !each->GetCharacterPropComponent();
  };
  if (!isThing(prop)) return FallStraightDown(prop, mayLandOn);

  PrepareToFall(prop);
  const PotentialLanding landing = prop->GetGravityComponent()->FindLanding(mayLandOn);
  const Ref<PropParent> surface = landing.Surface;
  List<Ref<PropComponent>> things;
  for (const Ref<PropComponent>& child : surface->GetChildren()) {
    if (child != prop && isThing(child)) things.Add(child);
  }
  const float width = std::max(0.9f, prop->GetPropCatalogEntry()->GetBoundsSize().x);
  const std::optional<Vector3> place = FindFreePlace(prop, surface, landing.WorldPosition, things, width);
  // The ground takes the prop even without room, at the plain landing position. This ends the
  // recursion.
  if (place || surface == prop->GetGameplaySession()->GetGroundSurface()) {
    return surface->ForceAddChild(prop, place.value_or(landing.WorldPosition), /*animate=*/true, landing.Offset);
  }
  // The new predicate wraps the old one, so surfaces refused in earlier rounds stay refused.
  FallToFreePlace(prop, [=, holder = surface->GetProp()](Ref<PropComponent> below) {
    return below != holder && (!mayLandOn || mayLandOn(below));
  });
}

}  // namespace Corvane::World
