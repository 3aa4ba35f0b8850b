/*
 * Plays three timed camera effects: a shear, a full turn and a sprite sliding down the view.
 * OnPropInitialized ties each timer to a method that draws its progress and one that cleans up,
 * and LateUpdate advances them. TriggerAnimation picks the shear or, after enough quick calls, the
 * turn, whose completion starts the sprite.
 */
#include "game/Gameplay/camera/CameraShake67.h"

#include "engine/core/Clock.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteRenderer.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/media/audio/AudioEventData.h"
#include "game/media/audio/AudioManager.h"

namespace Corvane::World {

void CameraShake67::OnPropInitialized(Shared<SavedProp>) {
  if (!_camera) _camera = GetGameplaySession()->GetWorldCamera();
  UntilDespawn(_shakeTimer.OnUpdate.Add(this, &CameraShake67::Shear));
  UntilDespawn(_shakeTimer.OnComplete.Add(this, &CameraShake67::StopShakeAnimation));
  UntilDespawn(_spinTimer.OnUpdate.Add(this, &CameraShake67::Spin));
  UntilDespawn(_spinTimer.OnComplete.Add(this, &CameraShake67::StopSpinAnimation));
  // Hangs on the timer's completion and not inside StopSpinAnimation, because StopAll calls that
  // too, and disabling the tag would then start the glasses.
  UntilDespawn(_spinTimer.OnComplete.Add(this, &CameraShake67::StartPixelGlassesAnimation));
  UntilDespawn(_pixelGlassesTimer.OnUpdate.Add(this, &CameraShake67::SlideGlasses));
  UntilDespawn(_pixelGlassesTimer.OnComplete.Add(this, &CameraShake67::StopPixelGlassesAnimation));
}

void CameraShake67::LateUpdate() {
  // Shear and Spin use the camera unchecked, so the timers must not run without one.
  if (!_camera) return;
  for (SimpleTimer* timer : {&_shakeTimer, &_spinTimer, &_pixelGlassesTimer}) timer->Update(Clock::GetDeltaTime());
}

void CameraShake67::TriggerAnimation() {
  // With a limit of 0.3 s, triggers at 0, 0.2 and 0.4 count up to 3, and one at 0.8 begins again
  // at 1. The first of all counts as 1, since the last time starts at minus infinity.
  const bool isInTime = Clock::GetTime() - _lastTriggerTime <= _spinTriggerMaxDelayBetweenClicks;
  _consecutiveTriggerCount = isInTime ? _consecutiveTriggerCount + 1 : 1;
  _lastTriggerTime = Clock::GetTime();
  if (_camera) _camera->SetBackgroundColor(Color::Black);

  if (_consecutiveTriggerCount >= _spinTriggerClickCount) {
    _consecutiveTriggerCount = 0;
    return TriggerSpinAnimation();
  }
  _shakeTimer.Start(_animationDuration, /*loop=*/false);
  if (_shakeAudioEvent) AudioManager::PlayOneShot(_shakeAudioEvent);
}

void CameraShake67::StopAll() {
  StopShakeAnimation();
  StopSpinAnimation();
  StopPixelGlassesAnimation();
}

// The shake

void CameraShake67::Shear(float progress) {
  // Frequency times duration is the number of full swings: 3 a second for 2 s makes 6 while
  // progress runs from 0 to 1.
  const float swing = std::sin(2 * Pi * _oscillationFrequency * _animationDuration * progress);
  _camera->SetShear(_animationCurve.Evaluate(progress) * _maxShear * swing);
}

void CameraShake67::StopShakeAnimation() {
  _shakeTimer.Stop();
  if (_camera) _camera->SetShear(0);
}

// The spin

void CameraShake67::TriggerSpinAnimation() {
  // Must come before the rotation is read. A spin that is restarted at 90 degrees would otherwise
  // take that tilt as its base and end on it.
  StopAll();
  if (!_camera) return;

  _spinBaseRotation = _camera->GetTransform()->GetRotation();
  _spinTimer.Start(_spinDuration, /*loop=*/false);
  if (_spinAudioEvent) AudioManager::PlayOneShot(_spinAudioEvent);
}

void CameraShake67::Spin(float progress) {
  // Turns from the stored base and not from the last frame, so no error adds up: progress 0.25 is
  // 90 degrees.
  _camera->GetTransform()->SetRotation(_spinBaseRotation.value() * AngleAxis(360 * progress, {0, 0, 1}));
}

void CameraShake67::StopSpinAnimation() {
  _spinTimer.Stop();
  // The base is empty outside a spin, so stopping when nothing spins leaves the camera's rotation
  // alone.
  if (_camera && _spinBaseRotation) _camera->GetTransform()->SetRotation(*_spinBaseRotation);
  _spinBaseRotation.reset();
}

// The glasses

void CameraShake67::StartPixelGlassesAnimation() {
  if (!_camera || !_pixelGlasses || !_pixelGlasses->GetSprite()) return;
  _pixelGlasses->SetEnabled(true);
  const Vector2 size = _pixelGlasses->GetSprite()->GetSize();
  if (size.x <= 0) return;

  const Ref<Transform> glasses = _pixelGlasses->GetTransform();
  const float scale = _camera->GetViewSize().x / size.x;
  const Vector3 middle(Vector2(_camera->GetTransform()->GetPosition()), glasses->GetPosition().z);
  // Half the view's height plus half the scaled sprite's, so that it just clears the edge. With an
  // orthographic size of 5, a sprite 1 high and scale 4, it starts 7 above the middle and ends 7
  // below. Both places are fixed here and don't move with the camera afterwards.
  const Vector3 outOfView(0, _camera->GetOrthographicSize() + size.y / 2 * scale, 0);
  _pixelGlassesStartPosition = middle + outOfView;
  _pixelGlassesEndPosition = middle - outOfView;
  glasses->SetLocalScale(Vector3(scale));
  SlideGlasses(0);
  _pixelGlassesTimer.Start(_pixelGlassesAnimationDuration, /*loop=*/false);
}

void CameraShake67::SlideGlasses(float progress) {
  _pixelGlasses->GetTransform()->SetPosition(Lerp(_pixelGlassesStartPosition, _pixelGlassesEndPosition, progress));
}

void CameraShake67::StopPixelGlassesAnimation() {
  _pixelGlassesTimer.Stop();
  if (_pixelGlasses) _pixelGlasses->SetEnabled(false);
}

REGISTER(CameraShake67, &CameraShake67::TriggerAnimation, &CameraShake67::TriggerSpinAnimation,
         &CameraShake67::StartPixelGlassesAnimation, &CameraShake67::StopShakeAnimation,
         &CameraShake67::StopSpinAnimation, &CameraShake67::StopPixelGlassesAnimation)

}  // namespace Corvane::World
