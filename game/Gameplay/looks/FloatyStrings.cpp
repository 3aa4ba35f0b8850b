#include <numbers>

#include "engine/core/Clock.h"
#include "engine/graphics/LineRenderer.h"
#include "engine/math/Math.h"
#include "engine/math/Noise.h"
#include "engine/scene/Transform.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// Lets lines wave like strings. Each leaves its object along the local x axis, and never changes its length.
class FloatyStrings : public Component {
  void Created() override {
    for (Ref<LineRenderer> line : _lineRenderers) line->SetPointCount(_pointsCount);
  }

  void LateUpdate() override {
    _internalTime += Clock::GetDeltaTime() * _waveSpeed;
    if (_internalTime >= _period) _internalTime -= _period;
    for (Ref<LineRenderer> line : _lineRenderers) AnimateLine(line);
  }

  void AnimateLine(Ref<LineRenderer> line) const {
    const Ref<Transform> anchor = line->GetTransform();
    const Vector3 start = anchor->GetPosition();
    const Quaternion rotation = anchor->GetRotation();
    const Vector2 shift = Vector2(anchor->GetLocalPosition()) * _spatialScale;
    const float segment = _lineLength / static_cast<float>(_pointsCount - 1);

    line->SetPoint(0, start);
    Vector3 point(0);
    for (int i = 1; i < _pointsCount; ++i) {
      const float along = static_cast<float>(i) / static_cast<float>(_pointsCount - 1);
      const float y = along * GetNoise(along, shift) * _waveHeight;
      const float rise = Clamp(y - point.y, -segment, segment);
      point = {point.x + std::sqrt(std::max(segment * segment - rise * rise, 0.0f)), y, 0};
      line->SetPoint(i, start + rotation * point);
    }
  }

  /// Time walks a circle through the noise, so that the waves repeat without a seam.
  float GetNoise(float along, Vector2 shift) const {
    const double angle = (_internalTime - along * _lineLength * _propagationSpeed) * 2 * std::numbers::pi / _period;
    const Vector2 onCircle = shift + _period * Vector2(std::cos(angle), std::sin(angle));
    return SimplexNoise({along * _frequency, onCircle.x, onCircle.y});
  }

  List<Ref<LineRenderer>> _lineRenderers;
  int _pointsCount = 20;
  float _lineLength = 5;
  float _waveSpeed = 2;
  float _waveHeight = 0.5f;  // at the free end
  float _frequency = 1;
  float _propagationSpeed = 0.1f;
  float _spatialScale = 0;  // above 0, strings that hang apart wave apart
  float _period = 10;       // also the circle's radius

  float _internalTime = 0;

  FIELDS(Component, _lineRenderers, _pointsCount, _lineLength, _waveSpeed, _waveHeight, _frequency, _propagationSpeed,
         _spatialScale, _period)
};

REGISTER(FloatyStrings)

}  // namespace Corvane::World
