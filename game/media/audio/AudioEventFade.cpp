/*
 * Moves a progress linearly towards 0 or 1 and turns it into a volume through the event's authored
 * curves. Initialize has to come first, because drawn times and curves are read through the event
 * it stores.
 */
#include "game/media/audio/AudioEventFade.h"

#include "engine/core/Format.h"
#include "engine/math/Math.h"

namespace Corvane::World {

void AudioEventFade::Initialize(Ref<AudioEventData> eventData, AudioEventDataFade AudioEventData::*data) {
  _eventData = eventData;
  _data = data;
  Reset();
}

void AudioEventFade::StartFadeIn(float seconds) {
  Start(EFadeDirection::FadeIn, seconds < 0 ? GetFadeData().FadeInTime.Draw() : seconds);
}

void AudioEventFade::StartFadeOut(float seconds) {
  Start(EFadeDirection::FadeOut, seconds < 0 ? GetFadeData().FadeOutTime.Draw() : seconds);
}

void AudioEventFade::Start(EFadeDirection direction, float seconds) {
  if (seconds <= 0) return JumpTo(direction == EFadeDirection::FadeIn ? 1 : 0);

  // The speed is that of a full fade: 2 seconds give 0.5 a second, so a fade-in that starts at
  // volume 0.5 is done after 1 second.
  FadeSpeed = 1 / seconds;
  Accu = FadeVolumeInternal;
  FadeDirectionInternal = direction;
}

void AudioEventFade::JumpTo(float volume) {
  FadeVolumeInternal = Accu = volume;
  FadeDirectionInternal = EFadeDirection::Idle;
  FadeSpeed = 0;
}

void AudioEventFade::OnUpdate(float deltaTime) {
  if (!IsActive()) return;

  const bool rises = FadeDirectionInternal == EFadeDirection::FadeIn;
  const float goal = rises ? 1 : 0;
  Accu = MoveTowards(Accu, goal, FadeSpeed * deltaTime);

  const AudioEventDataFade& data = GetFadeData();
  // The fade-out curve runs forward while the progress falls: at 0.25 it is read at 0.75.
  FadeVolumeInternal = Clamp01(rises ? data.FadeInCurve.Evaluate(Accu) : data.FadeOutCurve.Evaluate(1 - Accu));
  if (Accu == goal) FadeDirectionInternal = EFadeDirection::Idle;
}

std::string AudioEventFade::ToString() const {
  return Format("[Volume={0:F2}, Mode={1}, Accu={2:F2}]", FadeVolumeInternal, FadeDirectionInternal, Accu);
}

}  // namespace Corvane::World
