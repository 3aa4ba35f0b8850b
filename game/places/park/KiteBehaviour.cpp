#include "engine/core/Clock.h"
#include "engine/graphics/LineRenderer.h"
#include "engine/math/Bezier.h"
#include "engine/math/Math.h"
#include "engine/math/Noise.h"
#include "engine/scene/Transform.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// Lets a kite flutter, and draws the string that sags between it and the ground.
class KiteBehaviour : public Component {
  static constexpr float NoiseWrap = 1000;

  void Created() override {
    _lineRenderer->SetPointCount(_linePointCount);
    _distance = distance(_groundAnchoringPoint->GetLocalPosition(), _baseKitePosition);
  }

  void Update() override {
    Flutter();
    DrawString();
  }

  void Flutter() {
    _accumulatedTime += Clock::GetDeltaTime() * _animationSpeed;
    if (_accumulatedTime > NoiseWrap) _accumulatedTime -= NoiseWrap;
    const Vector2 noise(GradientNoise(_accumulatedTime, 0.33f), GradientNoise(0.45f, _accumulatedTime));
    _kiteAnchoringPoint->SetLocalPosition(_baseKitePosition + Vector3((2.0f * noise - 1.0f) * _animationAmplitude, 0));
  }

  // It leaves the ground level, and meets the kite from below.
  void DrawString() const {
    const Vector3 ground = _groundAnchoringPoint->GetPosition();
    const Vector3 kite = _kiteAnchoringPoint->GetPosition();
    const float length = distance(ground, kite);
    const float tension = _distance == 0 ? 1 : std::pow(length / _distance, _distanceToCurvatureRelation);
    const Vector3 sag =
        length > 1e-5f ? (kite - ground) / length * Clamp(_lineCurvature / tension, 0.0f, length) : Vector3(0);
    const Vector3 nearGround = ground + Vector3(sag.x, 0, 0);
    const Vector3 nearKite = kite - Vector3(0, sag.y, 0);

    for (int i = 0; i < _linePointCount; ++i) {
      _lineRenderer->SetPoint(i, GetBezierPoint(ground, nearGround, nearKite, kite, GetCurveParameter(i)));
    }
  }

  float GetCurveParameter(int point) const {
    const float fromMiddle = 2 * static_cast<float>(point) / static_cast<float>(std::max(_linePointCount - 1, 1)) - 1;
    return (std::copysign(std::pow(std::abs(fromMiddle), _bezierPointDistributionFactor), fromMiddle) + 1) / 2;
  }

  Ref<LineRenderer> _lineRenderer;
  Ref<Transform> _groundAnchoringPoint;  // the two have one parent
  Ref<Transform> _kiteAnchoringPoint;
  float _lineCurvature = 1;
  int _linePointCount = 20;
  float _distanceToCurvatureRelation = 2;        // the exponent by which a stretched string sags less
  float _bezierPointDistributionFactor = 0.75f;  // below 1 the points crowd towards both ends
  Vector3 _baseKitePosition;
  float _animationSpeed = 1;
  Vector2 _animationAmplitude;

  float _distance = 0;  // of the string at rest
  float _accumulatedTime = 0;

  FIELDS(Component, _lineRenderer, _groundAnchoringPoint, _kiteAnchoringPoint, _lineCurvature, _linePointCount,
         _distanceToCurvatureRelation, _bezierPointDistributionFactor, _baseKitePosition, _animationSpeed,
         _animationAmplitude)
};

REGISTER(KiteBehaviour)

}  // namespace Corvane::World
