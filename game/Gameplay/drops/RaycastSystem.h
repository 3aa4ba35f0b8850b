#pragma once

#include <functional>
#include <optional>
#include <unordered_map>
#include <vector>

#include "engine/queries/Queries.h"
#include "game/Gameplay/drops/RaycastTarget.h"

namespace Corvane::World {

/// What a caller says to a target: nothing, so that the conditions decide; pass through it; or treat it as refusing.
ENUM(RaycastFilterResult, None, IgnoreTarget, ActLikeFallDownArea);

using RaycastTargetFilter = std::function<RaycastFilterResult(Ref<PropComponent> prop, Ref<RaycastTarget> target)>;

struct RaycastSystemResult {
  Vector2 RaycastHitPoint;
  float RaycastYDistance = 0;  // from the source down to the hit
  Ref<World::RaycastTarget> RaycastTarget;
  Ref<World::RaycastSource> RaycastSource;
};

/// Finds what lies straight below or above a prop and would receive it. A target that refuses becomes a fall-down
/// area: it hides what is behind it, and the search goes on beyond its edge. Conditions and filters must not search.
class RaycastSystem : public SharedObject {
 public:
  /// For the targets.
  void AddCollider(Ref<Collider> collider, Ref<RaycastTarget> target);
  void RemoveCollider(Ref<Collider> collider, Ref<RaycastTarget> target);

  /// Of all that these sources find, the nearest; then the one in front.
  std::optional<RaycastSystemResult> Raycast(const List<Ref<RaycastSource>>& raycastSources,
                                             const RaycastTargetFilter& filter = nullptr);
  std::optional<RaycastSystemResult> FindRayTarget(Ref<RaycastSource> raycastSource, Vector2 rayOrigin,
                                                   const RaycastTargetFilter& filter = nullptr);

 private:
  static constexpr int MaxSearches = 32;

  struct Hit {
    Vector2 Point;
    List<Ref<RaycastTarget>> Targets;
    Bounds Area;
    int Distance;  // hundredths of a unit
    int SortingOrder;
  };

  struct FallDownArea {
    int SortingOrder;
    float MinY;
    float MaxY;
  };

  void CastRay(Ref<RaycastSource> source, Vector2 origin, float length);
  std::optional<RaycastSystemResult> ChooseAmongHits(Ref<RaycastSource> source, const RaycastTargetFilter& filter);
  Ref<RaycastTarget> ChooseTarget(const Hit& hit, Ref<RaycastSource> source, const RaycastTargetFilter& filter);
  bool IsCoveredByFallDownArea(const Hit& hit) const;
  /// The far edge of all areas.
  float GetFallDownLimit(bool isDown) const;

  std::unordered_map<Ref<Collider>, List<Ref<RaycastTarget>>> _targetsByCollider;
  int _layers = 0;  // on which targets lie

  List<RayHit> _rayHits;
  std::vector<Hit> _hits;
  std::vector<Hit> _spareHits;
  std::vector<FallDownArea> _fallDownAreas;
};

}  // namespace Corvane::World
