/*
 * Blends an inside sound with an outside one, starting all of them when enabled and only changing
 * their volumes in Update. The two outside sounds run side by side, with one of them at zero, so
 * day and night switch without a restart.
 */
#include "game/Gameplay/audio/MapAmbienceComponent.h"

#include "engine/graphics/Camera.h"
#include "engine/math/Math.h"
#include "game/Gameplay/lighting/DayCycleStateMachineComponent.h"
#include "game/media/audio/AudioEventData.h"

namespace Corvane::World {

void MapAmbienceComponent::Initialize(Ref<Camera> worldCamera, float mapWidth) {
  _camera = worldCamera;
  _mapWidth = mapWidth;
}

void MapAmbienceComponent::SetInsideAudioEventData(Ref<AudioEventData> audioEventData) {
  if (audioEventData == _insideAudioEventData && _inside.IsHeld()) return;
  _insideAudioEventData = audioEventData;
  _inside.Stop();
  _inside.Start(audioEventData, nullptr);
}

float MapAmbienceComponent::GetInsideVolume() const {
  // On a map 40 wide, a camera at x = -10 reads the curve at (-10 + 20) / 40 = 0.25.
  return Clamp01(_insideVolume.Evaluate((_camera->GetTransform()->GetPosition().x + _mapWidth / 2) / _mapWidth));
}

void MapAmbienceComponent::Enabled() {
  _inside.Start(_insideAudioEventData, nullptr);
  _dayOutside.Start(_dayOutsideAudioEventData, nullptr);
  _nightOutside.Start(_nightOutsideAudioEventData, nullptr);
}

void MapAmbienceComponent::Disabled() {
  for (HeldSound* sound : {&_inside, &_dayOutside, &_nightOutside}) sound->Stop();
}

void MapAmbienceComponent::Update() {
  float outside = _worldMapAmbienceVolume;
  if (!_isWorldMap) {
    // Without a camera there is no position to read, and the width may still be zero.
    if (!_camera) return;
    const float inside = GetInsideVolume();
    _inside.SetVolume(inside);
    outside = 1 - inside;
  }

  // If no night sound is held, the day sound goes on through the night.
  const bool isNight = DayCycleStateMachineComponent::GetCurrentCycle() == DayCycle::Night && _nightOutside.IsHeld();
  _dayOutside.SetVolume(isNight ? 0 : outside);
  _nightOutside.SetVolume(isNight ? outside : 0);
}

REGISTER(MapAmbienceComponent, &MapAmbienceComponent::SetInsideAudioEventData)

}  // namespace Corvane::World
