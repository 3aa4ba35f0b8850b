/*
 * Casts vertical rays and picks the best target that accepts the prop. For each source,
 * FindRayTarget repeats two steps: CastRay fills and sorts the hits, then ChooseAmongHits walks
 * them and notes the areas of those that refuse. If nothing accepts, the far edge of these areas
 * is the origin of the next ray. Hits and areas live in members that all steps share, so a search
 * started from a filter or condition would overwrite the list being walked.
 */
#include "game/Gameplay/drops/RaycastSystem.h"

#include <tuple>

#include "engine/math/Math.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/util/MergeSort.h"

namespace Corvane::World {

void RaycastSystem::AddCollider(Ref<Collider> collider, Ref<RaycastTarget> target) {
  _targetsByCollider[collider].Add(target);
  // The layer is read now, so it must be set before the collider is added. Bits are never taken
  // back, as other colliders may share the layer; a leftover bit only brings hits that CastRay
  // drops.
  _layers |= 1 << collider->GetOwner()->GetLayer();
}

void RaycastSystem::RemoveCollider(Ref<Collider> collider, Ref<RaycastTarget> target) {
  const auto found = _targetsByCollider.find(collider);
  if (found == _targetsByCollider.end()) {
    throw ArgumentError("Collider " + collider->GetName() + " not found in the dictionary");
  }
  found->second.Remove(target);
  // An empty list must not stay in the map, because CastRay takes the first target of any list
  // that it finds.
  if (found->second.IsEmpty()) _targetsByCollider.erase(found);
}

std::optional<RaycastSystemResult> RaycastSystem::Raycast(const List<Ref<RaycastSource>>& raycastSources,
                                                          const RaycastTargetFilter& filter) {
  if (!raycastSources) ThrowArgumentNull("raycastSources");

  const auto rank = [](const RaycastSystemResult& result) {
    // The smaller tuple wins, hence the minus signs: at equal distance, order 8 gives -8 and beats
    // order 5 with -5. After that the higher target wins.
    const Ref<RaycastTarget> target = result.RaycastTarget;
    return std::tuple(result.RaycastYDistance, -target->GetProp()->GetOrderableComponent()->GetHighestSortingOrder(),
                      -target->GetTransform()->GetPosition().y);
  };

  std::optional<RaycastSystemResult> best;
  for (Ref<RaycastSource> source : raycastSources) {
    const std::optional<RaycastSystemResult> found =
        FindRayTarget(source, source->GetTransform()->GetPosition(), filter);
    // A strict comparison, so among equals the earlier source in the list keeps its place.
    if (found && (!best || rank(*found) < rank(*best))) best = found;
  }
  return best;
}

std::optional<RaycastSystemResult> RaycastSystem::FindRayTarget(Ref<RaycastSource> raycastSource, Vector2 rayOrigin,
                                                                const RaycastTargetFilter& filter) {
  constexpr float justBeyond = 0.0001f;  // more than the width of a collider's edge
  const bool isDown = raycastSource->GetRaycastDirection() == RaycastDirection::Down;
  const float sourceY = raycastSource->GetTransform()->GetPosition().y;

  for (int search = 0; search < MaxSearches; ++search) {
    // The reach counts from the source, not from the current origin. With a distance of 30 and the
    // source at height 10, a ray that restarts at 4 gets 30 - 6 = 24.
    const float length = raycastSource->GetRaycastDistance() - (isDown ? sourceY - rayOrigin.y : rayOrigin.y - sourceY);
    if (length <= 0) break;

    CastRay(raycastSource, rayOrigin, length);
    if (const std::optional<RaycastSystemResult> result = ChooseAmongHits(raycastSource, filter)) return result;
    // With no area to step over, the next ray would be the same as this one.
    if (_fallDownAreas.empty()) break;
    // Looking down, an area that ends at 4 gives a new origin of 3.9999. From the edge itself the
    // same collider could be hit again.
    rayOrigin.y = GetFallDownLimit(isDown) + (isDown ? -justBeyond : justBeyond);
  }
  return std::nullopt;
}

void RaycastSystem::CastRay(Ref<RaycastSource> source, Vector2 origin, float length) {
  const Vector2 direction(0, source->GetRaycastDirection() == RaycastDirection::Down ? -1 : 1);
  Queries::RayCast(origin, direction, length, {.Layers = _layers, .WithTriggers = false}, _rayHits);

  _hits.clear();
  for (const RayHit& hit : _rayHits) {
    const auto targets = _targetsByCollider.find(hit.Collider);
    // The query goes by layer, so it can also return colliders that belong to no target.
    if (targets == _targetsByCollider.end()) continue;
    const Ref<RaycastTarget> first = targets->second.First();
    // A source must not find its own prop. The first target speaks for the whole list here and in
    // ChooseTarget, so targets that share a collider should belong to one prop.
    if (first->GetProp() == source->GetProp()) continue;
    // Distances are cut to hundredths so that near ties count as equal: 1.234 and 1.239 both
    // become 123, and the sorting order decides between them.
    _hits.push_back({hit.Point, targets->second, hit.Collider->GetBounds(), TruncateToInt(hit.Distance * 100),
                     first->GetSortingOrder()});
  }

  // The nearest, then the one in front, then the smallest.
  const auto rank = [](const Hit& hit) {
    // Size is the squared length of the extents: flat bounds with extents 1 by 2 give 5 and come
    // before 3 by 1 with 10.
    return std::tuple(hit.Distance, -hit.SortingOrder, dot(hit.Area.Extents, hit.Area.Extents));
  };
  MergeSort(_hits, _spareHits, [&](const Hit& first, const Hit& second) { return rank(second) < rank(first) ? 1 : 0; });
}

std::optional<RaycastSystemResult> RaycastSystem::ChooseAmongHits(Ref<RaycastSource> source,
                                                                  const RaycastTargetFilter& filter) {
  const bool isDown = source->GetRaycastDirection() == RaycastDirection::Down;
  // Areas hold for one ray only, since the next one starts beyond them all.
  _fallDownAreas.clear();
  for (const Hit& hit : _hits) {
    if (!_fallDownAreas.empty()) {
      const float limit = GetFallDownLimit(isDown);
      // Past the far edge nothing is hidden any more, so the rest is left to a new ray. With a
      // limit of 4, a hit at 3.5 ends this walk.
      if (isDown ? hit.Point.y < limit : hit.Point.y > limit) break;
      // A source that ignores the areas skips only this test; it still stops at the limit above.
      if (!source->GetIgnoreFallDownAreas() && IsCoveredByFallDownArea(hit)) continue;
    }
    if (const Ref<RaycastTarget> target = ChooseTarget(hit, source, filter)) {
      return RaycastSystemResult{hit.Point, source->GetTransform()->GetPosition().y - hit.Point.y, target, source};
    }
  }
  return std::nullopt;
}

// Of several that share the collider, the last that accepts.
Ref<RaycastTarget> RaycastSystem::ChooseTarget(const Hit& hit, Ref<RaycastSource> source,
                                               const RaycastTargetFilter& filter) {
  const Ref<PropComponent> sourceProp = source->GetProp();
  const Ref<PropComponent> candidate = hit.Targets.First()->GetProp();
  const auto accepts = [&](Ref<RaycastTarget> target) {
    // The heights are equal when the ray begins inside the collider at the source. A ray restarted
    // further on cannot meet this, so such a target is then refused. Each condition gets its own
    // prop first, which is why the two calls swap the arguments.
    return (target->CanBeHitFromAbove() || source->GetTransform()->GetPosition().y == hit.Point.y) &&
           source->CheckCondition(sourceProp, candidate) && target->CheckCondition(candidate, sourceProp, source);
  };

  Ref<RaycastTarget> chosen;
  for (Ref<RaycastTarget> target : hit.Targets) {
    const RaycastFilterResult verdict = filter ? filter(candidate, target) : RaycastFilterResult::None;
    // An ignored target neither accepts nor leaves an area, as if it were not there.
    if (verdict == RaycastFilterResult::IgnoreTarget) continue;
    if (verdict != RaycastFilterResult::None && verdict != RaycastFilterResult::ActLikeFallDownArea) {
      throw NotImplementedError("Filter not implemented: " + ToString(verdict));
    }

    if (verdict == RaycastFilterResult::None && accepts(target)) {
      // Areas that its neighbours on this collider have left no longer matter: the caller returns
      // at once, and the next walk clears them.
      chosen = target;
    } else if (target->CanBeAddedToFallDownAreas(candidate, sourceProp) && !source->SeesThrough(candidate)) {
      const int order = candidate->GetOrderableComponent()->GetLowestSortingOrder();
      // The area spans the full height of the collider's bounds, not just the point hit.
      _fallDownAreas.push_back({order, hit.Area.GetMin().y, hit.Area.GetMax().y});
    }
  }
  return chosen;
}

// An area covers hits at its own order or behind it, strictly between its edges. One of order 5
// from 2 to 4 covers order 5 at height 3, but not order 6 there, nor anything at height 4.
bool RaycastSystem::IsCoveredByFallDownArea(const Hit& hit) const {
  const int order = hit.Targets.First()->GetProp()->GetOrderableComponent()->GetLowestSortingOrder();
  return std::ranges::any_of(_fallDownAreas, [&](const FallDownArea& area) {
    return area.SortingOrder >= order && area.MinY < hit.Point.y && hit.Point.y < area.MaxY;
  });
}

// There must be at least one area, which both callers check first. Looking down, areas that end at
// 2 and 3 give 2.
float RaycastSystem::GetFallDownLimit(bool isDown) const {
  return isDown ? std::ranges::min(_fallDownAreas, {}, &FallDownArea::MinY).MinY
                : std::ranges::max(_fallDownAreas, {}, &FallDownArea::MaxY).MaxY;
}

}  // namespace Corvane::World
