#pragma once

#include <optional>

#include "engine/math/Curve.h"
#include "engine/math/Math.h"
#include "game/Gameplay/props/PropTag.h"
#include "game/util/SimpleTimer.h"

namespace Engine {
class Camera;
class SpriteRenderer;
}  // namespace Engine

namespace Corvane::World {

class AudioEventData;

/// A joke with the camera. A trigger rocks the picture like a see-saw; several quick ones turn it once round, and then
/// a pair of glasses slides down over it.
class CameraShake67 : public PropTag {
 public:
  void TriggerAnimation();
  void TriggerSpinAnimation();
  void StartPixelGlassesAnimation();
  void StopShakeAnimation();
  /// No glasses follow.
  void StopSpinAnimation();
  void StopPixelGlassesAnimation();

 protected:
  void OnPropInitialized(Shared<SavedProp> savedProp) override;
  void Disabled() override { StopAll(); }
  void LateUpdate() override;

 private:
  void StopAll();
  void Shear(float progress);
  void Spin(float progress);
  void SlideGlasses(float progress);

  float _maxShear = 0.1f;           // half heights of the picture for each unit from its middle
  float _oscillationFrequency = 3;  // a second
  float _animationDuration = 2;     // seconds, like all times here
  Curve _animationCurve = Curve::Linear(0, 1, 1, 0);
  Ref<AudioEventData> _shakeAudioEvent;
  int _spinTriggerClickCount = 5;
  float _spinTriggerMaxDelayBetweenClicks = 0.3f;
  float _spinDuration = 0.5f;
  Ref<AudioEventData> _spinAudioEvent;
  Ref<SpriteRenderer> _pixelGlasses;
  float _pixelGlassesAnimationDuration = 1.7f;
  Ref<Camera> _camera;  // left out: the world's

  SimpleTimer _shakeTimer;
  SimpleTimer _spinTimer;
  SimpleTimer _pixelGlassesTimer;
  std::optional<Quaternion> _spinBaseRotation;  // during a spin
  Vector3 _pixelGlassesStartPosition;
  Vector3 _pixelGlassesEndPosition;
  int _consecutiveTriggerCount = 0;
  double _lastTriggerTime = -Infinity;

  FIELDS(PropTag, _maxShear, _oscillationFrequency, _animationDuration, _animationCurve, _shakeAudioEvent,
         _spinTriggerClickCount, _spinTriggerMaxDelayBetweenClicks, _spinDuration, _spinAudioEvent, _pixelGlasses,
         _pixelGlassesAnimationDuration, _camera)
};

}  // namespace Corvane::World
