#pragma once

#include <string>

#include "game/media/audio/AudioEventData.h"

namespace Corvane::World {

ENUM(EFadeDirection, Idle, FadeIn, FadeOut);

/// A volume factor that rises and falls along authored curves. A fade starts from the volume that is reached.
class AudioEventFade {
 public:
  /// The time of a fade that is to be drawn from its range.
  static constexpr float DrawnTime = -1;

  /// Silent and idle. `data` is one of the two fades of an event.
  void Initialize(Ref<AudioEventData> eventData, AudioEventDataFade AudioEventData::*data);
  void Reset() { JumpTo(0); }
  void SetFull() { JumpTo(1); }

  void StartFadeIn(float seconds = DrawnTime);
  void StartFadeOut(float seconds = DrawnTime);
  void OnUpdate(float deltaTime);

  float GetFadeVolume() const { return FadeVolumeInternal; }
  EFadeDirection GetFadeDirection() const { return FadeDirectionInternal; }
  bool IsActive() const { return FadeDirectionInternal != EFadeDirection::Idle; }
  std::string ToString() const;

 private:
  const AudioEventDataFade& GetFadeData() const { return (*_eventData).*_data; }
  void Start(EFadeDirection direction, float seconds);
  void JumpTo(float volume);

  Ref<AudioEventData> _eventData;
  AudioEventDataFade AudioEventData::*_data = nullptr;

  float FadeVolumeInternal = 0;
  EFadeDirection FadeDirectionInternal = EFadeDirection::Idle;
  float FadeSpeed = 0;  // progress a second
  float Accu = 0;       // progress: 0 is silent, 1 full
};

}  // namespace Corvane::World
