#include "engine/particles/TrailRenderer.h"

#include "engine/core/Clock.h"
#include "engine/scene/Transform.h"

namespace Engine {

void TrailRenderer::Clear() {
  _steps.clear();
  SetPointCount(0);
}

void TrailRenderer::LateUpdate() {
  if (!_emitting && _steps.empty()) return;

  for (Step& step : _steps) step.Age += Clock::GetDeltaTime();
  while (!_steps.empty() && _steps.back().Age >= _time) _steps.pop_back();

  List<Vector3> points;
  if (_emitting) {
    const Vector3 head = GetTransform()->GetPosition();
    if (_steps.empty() || glm::distance(head, _steps.front().Position) >= _minVertexDistance) {
      _steps.push_front({head, 0});
    }
    points.Add(head);
  }
  for (const Step& step : _steps) points.Add(step.Position);
  SetPoints(points);
}

REGISTER(TrailRenderer, &TrailRenderer::SetIsEmitting, &TrailRenderer::Clear)

}  // namespace Engine
