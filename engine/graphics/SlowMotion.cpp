/*
 * Leaves slow things where they were last drawn until they have strayed too far. CountSteps turns
 * the time into a step count that all share, and GetUnseenWay derives from it how far something
 * may stray in this frame. FindPlace and FindPath compare the kept place with the wanted one and
 * take the new one only beyond that. As the count is shared, slow things tend to move in the same
 * frames, and the others have less to draw.
 */
#include "engine/graphics/SlowMotion.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Frame.h"
#include "engine/graphics/Texture.h"
#include "engine/math/Math.h"

namespace Engine {
namespace {

constexpr int FasterStepsASecond = 30;

/// Of the faster ones, since the start. The others take every second one.
struct StepCounts {
  int64_t Now = 0;
  int64_t BeforeThisFrame = 0;
} slowMotionSteps;

void CountSteps() {
  slowMotionSteps.BeforeThisFrame = slowMotionSteps.Now;
  slowMotionSteps.Now = static_cast<int64_t>(Clock::GetUnscaledTime() * FasterStepsASecond);
}

// Looks at the larger of the two axes, not at the diagonal. Depth doesn't count.
bool IsNear(Vector2 place, Vector2 other) {
  const Vector2 way = glm::abs(place - other);
  return std::max(way.x, way.y) <= SlowMotion::GetUnseenWay();
}

/// Where something shows: a packed picture is empty elsewhere, and what is empty may go far.
Bounds CutToPackedPart(const Bounds& bounds, const Texture& picture) {
  // A part from pixel 25 to 75 of 100, on bounds from 0 to 2, leaves 0.5 to 1.5. Depth stays
  // whole.
  const Vector3 corner = bounds.GetMin(), size = bounds.GetSize();
  const Vector2 pixels = picture.GetSize();
  const Rect& part = picture.GetPackedPart();
  return Bounds::FromMinMax(corner + size * Vector3(part.GetMin() / pixels, 0),
                            corner + size * Vector3(part.GetMax() / pixels, 1));
}

bool HasVisiblyMoved(const Matrix4& from, const Matrix4& to, const Bounds& bounds) {
  const Vector3 min = bounds.GetMin(), max = bounds.GetMax();
  // Three corners fix where a flat shape lies, so shifts, turns and stretching all show.
  for (const Vector3& corner : {min, max, Vector3(min.x, max.y, min.z)}) {
    if (!IsNear(TransformPoint(to, corner), TransformPoint(from, corner))) return true;
  }
  return false;
}

}  // namespace

const Matrix4& SlowMotion::FindPlace(Bounds bounds, const Texture* picture, const Matrix4& toWorld) {
  if (_toWorld == toWorld) return _toWorld;

  if (picture && picture->GetPage()) bounds = CutToPackedPart(bounds, *picture);
  // Measured from the place last drawn, not from the last frame, so that tiny moves add up. At
  // 0.005 units a frame, the widest limit of 0.0125 is passed in the third frame at the latest.
  if (HasVisiblyMoved(_toWorld, toWorld, bounds)) _toWorld = toWorld;
  return _toWorld;
}

const std::vector<Vector3>& SlowMotion::FindPath(std::vector<Vector3> path) {
  // Paths with different numbers of points are never equal, so a point more or less is taken over
  // at once.
  if (!std::ranges::equal(path, _path, IsNear)) _path = std::move(path);
  return _path;
}

float SlowMotion::GetUnseenWay() {
  constexpr float AlmostPixel = 0.0125f;  // as places are seen
  if (IsStepDue()) return AlmostPixel / 4;
  return slowMotionSteps.Now != slowMotionSteps.BeforeThisFrame ? AlmostPixel / 2 : AlmostPixel;
}

// From 0.11 to 0.14 seconds the count goes from 3 to 4 and its half from 1 to 2: all step. From 4
// to 5 the half stays 2, and only the faster ones do.
bool SlowMotion::IsStepDue() { return slowMotionSteps.Now / 2 != slowMotionSteps.BeforeThisFrame / 2; }

FRAME_STEP(Deliver, &CountSteps)
ON_RESET(Engine, [] { slowMotionSteps = {}; })

}  // namespace Engine
