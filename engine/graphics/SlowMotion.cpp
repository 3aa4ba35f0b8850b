#include "engine/graphics/SlowMotion.h"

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
};

/// Never destroyed: renderers that statics hold end after it would.
std::unordered_map<const Renderer*, ShownPlace>& GetShownPlaces() {
  static auto* places = new std::unordered_map<const Renderer*, ShownPlace>;
  return *places;
}

bool HasVisiblyMoved(const Matrix4& from, const Matrix4& to, const Bounds& bounds) {
  const Vector3 min = bounds.GetMin(), max = bounds.GetMax();
  for (const Vector3& corner : {min, max, Vector3(min.x, max.y, min.z)}) {
    const Vector2 way = TransformPoint(to, corner) - TransformPoint(from, corner);
    if (!(std::max(std::abs(way.x), std::abs(way.y)) <= SlowMotion::Unseen)) return true;
  }
  return false;
}

}  // namespace

Matrix4 SlowMotion::FindPlace(const Renderer& renderer, const Bounds& bounds, const Matrix4& toWorld) {
  const int step = FindStep(Clock::GetUnscaledTime());
  ShownPlace& shown = GetShownPlaces()[&renderer];
  if (shown.Step != step || HasVisiblyMoved(shown.ToWorld, toWorld, bounds)) shown = {toWorld, step};
  return shown.ToWorld;
}

void SlowMotion::Forget(const Renderer& renderer) { GetShownPlaces().erase(&renderer); }

bool SlowMotion::IsStepDue() {
  const float now = Clock::GetUnscaledTime();
  return FindStep(now) != FindStep(now - Clock::GetUnscaledDeltaTime());
}

}  // namespace Engine
