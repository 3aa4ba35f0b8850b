#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

class AudioEventData;
class AudioObject;

/// The sound of being poked; a new poke cuts off the last. It holds a sound handle from the first poke on.
class PokeSfxPlayerComponent : public PropTag {
 public:
  void PlayFromStart();
  void ReleaseAudioEvent();
  /// For good.
  void DisablePlayer();

 protected:
  void Destroyed() override { ReleaseAudioEvent(); }

 private:
  Ref<AudioEventData> FindVoiceOfBody() const;

  Ref<AudioEventData> _audioEventData;

  Shared<AudioObject> _audioObject;
  bool _disabled = false;

  FIELDS(PropTag, _audioEventData)
};

}  // namespace Corvane::World
