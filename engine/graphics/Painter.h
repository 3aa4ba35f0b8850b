#pragma once

#include "engine/graphics/DrawCall.h"
#include "engine/graphics/DrawList.h"

namespace Engine {

/// Draws a list into the target of the pass that has begun.
class Painter {
 public:
  static void Draw(const DrawList& list, const Matrix4& worldToTarget);
  /// Only within some areas, which don't overlap. The marks are the list's own.
  static void DrawWithin(const DrawList& list, DrawnMarks marks, std::span<const DrawnArea> areas);

 private:
  /// What a call draws in one area, or in all that need no limit.
  struct Step {
    const DrawCall* Call;
    const DrawnArea* Area;
    PixelRect Limit;  // in the target
    size_t FirstIndex;
    size_t IndexCount;
  };

  void Plan(const DrawCall& call);
  void AddStep(const DrawCall& call, std::span<const size_t> areas, const PixelRect& limit);
  void Draw() const;

  DrawnMarks _marks;
  std::span<const DrawnArea> _areas;
  SeenParts _parts;
  Triangles _triangles;
  std::vector<Step> _steps;
};

}  // namespace Engine
