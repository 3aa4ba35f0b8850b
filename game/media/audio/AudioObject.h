#pragma once

#include <optional>

#include "engine/core/Ref.h"
#include "game/media/audio/CallerInfo.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Transform;
}

namespace Corvane::World {

class AudioEvent;
class AudioEventData;

/// A handle on a sound that its owner wants to stop, pause or change later. It comes from AudioManager and goes back
/// there; after that its operations throw. Once a sound has ended, they do nothing until the next Play.
class AudioObject {
 public:
  /// Starts anew, and cuts off what the handle was playing. A limit may refuse the sound.
  void Play();
  /// Like Play, for a sound that its owner won't stop: a loop ends soon.
  void PlayOnce();
  /// With the event's fade and outro.
  void Stop();
  void StopImmediately();
  void Pause();
  void Resume();
  /// Also while it is paused or fades out.
  bool IsPlaying() const;

  /// From 0 to 1; it holds for later plays too.
  void SetVolume(float value);
  /// What the next plays follow.
  Ref<Transform> GetAttachTransform() const;
  void SetAttachTransform(Ref<Transform> transform);

  Ref<AudioEventData> GetAudioEventData() const { return audioEventData; }
  bool IsAcquired() const { return AcquiredAt && !ReleasedAt; }
  bool IsReleased() const { return ReleasedAt.has_value(); }
  const std::optional<CallerInfo>& GetAcquiredAt() const { return AcquiredAt; }
  const std::optional<CallerInfo>& GetReleasedAt() const { return ReleasedAt; }

 private:
  friend class AudioManager;

  void Acquire(Ref<AudioEventData> eventData, const CallerInfo& acquiredAt);
  void Release(const CallerInfo& releasedAt);
  void CheckIsValid() const;
  /// The instance of the latest play, unless it has gone back to the pool. Checks the handle.
  Ref<AudioEvent> FindInstance() const;

  Ref<AudioEventData> audioEventData;
  Ref<AudioEvent> audioEvent;
  unsigned _useCount = 0;  // of the instance, when this handle got it
  float volume = 1;
  float pitch = 1;
  Ref<Transform> attachTransform;
  std::optional<CallerInfo> AcquiredAt;
  std::optional<CallerInfo> ReleasedAt;
};

}  // namespace Corvane::World
