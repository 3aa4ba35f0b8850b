#pragma once

#include "engine/core/Shared.h"
#include "game/media/audio/AudioObject.h"

namespace Corvane::World {

/// A sound that holds a handle of the pool only from its start to its stop. Its owner stops it before it ends.
class HeldSound {
 public:
  bool IsHeld() const { return _audioObject != nullptr; }
  /// Nothing while one is held, or without data. The sound follows the transform, if there is one.
  void Start(Ref<AudioEventData> data, Ref<Transform> transform, const CallerInfo& caller = CallerInfo::Here());
  /// With the sound's fade. This and the volume do nothing while none is held.
  void Stop(const CallerInfo& caller = CallerInfo::Here());
  void SetVolume(float volume);

 private:
  Shared<AudioObject> _audioObject;
};

}  // namespace Corvane::World
