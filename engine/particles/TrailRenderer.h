#pragma once

#include <deque>

#include "engine/graphics/LineRenderer.h"

namespace Engine {

/// Draws the way that its object has lately come. The band starts at the object and ends where the oldest point fades.
class TrailRenderer : public LineRenderer {
 public:
  /// Off, it lays no new points, and those that are there fade.
  bool IsEmitting() const { return _emitting; }
  void SetIsEmitting(bool isEmitting) { _emitting = isEmitting; }
  void Clear();

 protected:
  void Disabled() override { Clear(); }
  void LateUpdate() override;

 private:
  struct Step {
    Vector3 Position;
    float Age;
  };

  bool _emitting = true;
  float _time = 0.5f;               // seconds that a point lasts
  float _minVertexDistance = 0.1f;  // units

  std::deque<Step> _steps;  // the newest first

  FIELDS(LineRenderer, _emitting, _time, _minVertexDistance)
};

}  // namespace Engine
