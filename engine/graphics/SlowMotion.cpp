#include "engine/graphics/SlowMotion.h"

#include <algorithm>
#include <unordered_map>

#include "engine/core/Clock.h"
#include "engine/math/Math.h"

namespace Engine {
namespace {

int FindStep(float time) {
  constexpr float StepsASecond = 20, HalfFrame = 0.008f;  // so that no step lies between two frames' roundings
  return static_cast<int>((time + HalfFrame) * StepsASecond);
}

struct ShownPlace {
  Matrix4 ToWorld{0};
  int Step = -1;
  std::vector<Vector3> Path;
};

/// Never destroyed: renderers that statics hold end after it would.
std::unordered_map<const Renderer*, ShownPlace>& GetShownPlaces() {
  static auto* places = new std::unordered_map<const Renderer*, ShownPlace>;
  return *places;
}

bool IsNear(Vector2 place, Vector2 other) {
  const Vector2 way = glm::abs(place - other);
  return std::max(way.x, way.y) <= SlowMotion::Unseen;
}

bool HasVisiblyMoved(const Matrix4& from, const Matrix4& to, const Bounds& bounds) {
  const Vector3 min = bounds.GetMin(), max = bounds.GetMax();
  for (const Vector3& corner : {min, max, Vector3(min.x, max.y, min.z)}) {
    if (!IsNear(TransformPoint(to, corner), TransformPoint(from, corner))) return true;
  }
  return false;
}

}  // namespace

Matrix4 SlowMotion::FindPlace(const Renderer& renderer, const Bounds& bounds, const Matrix4& toWorld) {
  const int step = FindStep(Clock::GetUnscaledTime());
  ShownPlace& shown = GetShownPlaces()[&renderer];
  if (shown.Step != step || HasVisiblyMoved(shown.ToWorld, toWorld, bounds)) shown = {toWorld, step, {}};
  return shown.ToWorld;
}

const std::vector<Vector3>& SlowMotion::FindPath(const Renderer& renderer, std::vector<Vector3> path) {
  const int step = FindStep(Clock::GetUnscaledTime());
  ShownPlace& shown = GetShownPlaces()[&renderer];
  if (shown.Step != step || !std::ranges::equal(path, shown.Path, IsNear)) {
    shown.Step = step;
    shown.Path = std::move(path);
  }
  return shown.Path;
}

void SlowMotion::Forget(const Renderer& renderer) { GetShownPlaces().erase(&renderer); }

bool SlowMotion::IsStepDue() {
  const float now = Clock::GetUnscaledTime();
  return FindStep(now) != FindStep(now - Clock::GetUnscaledDeltaTime());
}

}  // namespace Engine
