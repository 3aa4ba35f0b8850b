#pragma once

#include "engine/queries/Collider.h"

namespace Engine {

struct QueryFilter {
  int Layers = ~0;  // a bit for each layer
  bool WithTriggers = true;
};

struct RayHit {
  Ref<Engine::Collider> Collider;
  Vector2 Point;
  float Distance = 0;
};

/// Asks the enabled colliders, as they are now: every move, switch and size counts at once.
class Queries {
 public:
  /// Replaces the results by all hits and returns their number: the nearest first, at equal distance the older
  /// collider. A ray that starts inside a collider hits it at its origin, at distance 0; one without direction or
  /// length hits only those.
  static int RayCast(Vector2 origin, Vector2 direction, float length, QueryFilter filter, List<RayHit>& results);

  /// The oldest first.
  static List<Ref<Collider>> OverlapPoint(Vector2 point, QueryFilter filter = {});
  static List<Ref<Collider>> OverlapBox(Vector2 center, Vector2 size, float degrees, QueryFilter filter = {});
};

}  // namespace Engine
