#pragma once

#include "engine/graphics/Triangles.h"

namespace Engine {

/// A triangle of which straight lines may cut off corners.
struct CutTriangle {
  /// Keeps what lies on one side of a line: where `depth` of a vertex isn't negative. It must grow evenly.
  template <class Depth>
  void Keep(const Depth& depth) {
    const CutTriangle whole = *this;
    Count = 0;
    for (int i = 0; i < whole.Count; ++i) {
      const GpuVertex &from = whole.Corners[i], &to = whole.Corners[(i + 1) % whole.Count];
      const float start = depth(from), end = depth(to);
      if (start >= 0) Corners[Count++] = from;
      if ((start >= 0) == (end >= 0)) continue;
      // From the same end in all that meet at this edge, so that no seam opens between them.
      const bool isFirst = from.World.x < to.World.x || (from.World.x == to.World.x && from.World.y < to.World.y);
      Corners[Count++] = isFirst ? Between(from, to, start / (start - end)) : Between(to, from, end / (end - start));
    }
  }

  std::span<const GpuVertex> GetCorners() const { return std::span(Corners).first(Count); }

  static GpuVertex Between(GpuVertex from, const GpuVertex& to, float share) {
    from.World += (to.World - from.World) * share;
    from.Uv += (to.Uv - from.Uv) * share;
    from.SecondUv += (to.SecondUv - from.SecondUv) * share;
    from.Tint += (to.Tint - from.Tint) * share;
    from.Across += (to.Across - from.Across) * share;
    return from;
  }

  GpuVertex Corners[12];
  int Count = 3;
};

}  // namespace Engine
