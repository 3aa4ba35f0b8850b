#include "engine/queries/Queries.h"

#include <algorithm>

#include "engine/math/Math.h"
#include "engine/scene/SceneObject.h"

namespace Engine {
namespace {

bool PassesFilter(const Collider& collider, QueryFilter filter) {
  return (filter.WithTriggers || !collider.IsTrigger()) && (filter.Layers >> collider.GetOwner()->GetLayer() & 1);
}

uint64_t GetAge(const Ref<Collider>& collider) { return collider->GetCreationNumber(); }

/// Visits the colliders whose bounds reach into the box between two corners.
template <class Visit>
void ForEachColliderNear(Vector2 corner, Vector2 otherCorner, QueryFilter filter, Visit visit) {
  constexpr float rounding = 1e-3f;
  const Vector2 min = glm::min(corner, otherCorner) - rounding;
  const Vector2 max = glm::max(corner, otherCorner) + rounding;
  for (Collider* collider : Collider::FindNear(min, max)) {
    if (PassesFilter(*collider, filter)) visit(*collider);
  }
}

List<Ref<Collider>> FindOverlapping(const Shape& shape, QueryFilter filter) {
  List<Ref<Collider>> found;
  const Bounds bounds = shape.GetBounds();
  ForEachColliderNear(bounds.GetMin(), bounds.GetMax(), filter, [&](Collider& collider) {
    if (collider.GetShape().Overlaps(shape)) found.Add(&collider);
  });
  std::ranges::sort(found.Items(), {}, &GetAge);
  return found;
}

}  // namespace

int Queries::RayCast(Vector2 origin, Vector2 direction, float length, QueryFilter filter, List<RayHit>& results) {
  constexpr float farthest = 1e9f;  // an endless length times a direction's zero would be no number
  direction = Normalized(direction);
  length = direction == Vector2() ? 0 : Clamp(length, 0, farthest);

  results.Clear();
  ForEachColliderNear(origin, origin + direction * length, filter, [&](Collider& collider) {
    if (collider.Contains(origin)) return results.Add({&collider, origin, 0});
    if (length == 0) return;

    const std::optional<float> distance = collider.GetShape().DistanceAlongRay(origin, direction);
    if (distance && *distance <= length) results.Add({&collider, origin + direction * *distance, *distance});
  });
  std::ranges::sort(results.Items(), {},
                    [](const RayHit& hit) { return std::pair(hit.Distance, GetAge(hit.Collider)); });
  return results.Count();
}

List<Ref<Collider>> Queries::OverlapPoint(Vector2 point, QueryFilter filter) {
  return FindOverlapping({{point}}, filter);
}

List<Ref<Collider>> Queries::OverlapBox(Vector2 center, Vector2 size, float degrees, QueryFilter filter) {
  return FindOverlapping(Shape::MakeBox(center, size, degrees), filter);
}

}  // namespace Engine
