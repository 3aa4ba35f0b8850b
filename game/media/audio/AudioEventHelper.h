#pragma once

#include "engine/core/Shared.h"
#include "engine/scene/Component.h"
#include "game/media/audio/AudioObject.h"

namespace Corvane::World {

/// Plays one sound at its object when a button, a signal or code asks for it. It holds a handle for its whole life.
class AudioEventHelper : public Component {
 public:
  /// Unless the sound is playing.
  void Play();
  void PlayFromStart();
  void Pause();
  void Resume();
  void Stop();
  bool IsPlaying() const;

 protected:
  void Created() override;
  void Destroyed() override;

 private:
  void ReleaseAudioEvent();

  Ref<AudioEventData> _audioEventData;

  Shared<AudioObject> _audioObject;

  FIELDS(Component, _audioEventData)
};

}  // namespace Corvane::World
