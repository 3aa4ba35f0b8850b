#pragma once

#include "engine/scene/Component.h"
#include "game/media/audio/HeldSound.h"

namespace Corvane::World {

/// Sounds at its object for as long as it is enabled: the music of a place, the hum of a machine.
class AudioEventPlayOnEnableComponent : public Component {
 public:
  /// Nothing unless it was stopped.
  void Play();
  void Stop() { _audioEvent.Stop(); }
  /// From the next play on.
  void SetAudioEventDataOverride(Ref<AudioEventData> audioEventData) { _audioEventData = audioEventData; }

 protected:
  void Enabled() override { Play(); }
  void Disabled() override { Stop(); }

 private:
  Ref<AudioEventData> _audioEventData;
  HeldSound _audioEvent;

  FIELDS(Component, _audioEventData)
};

/// Gives that component another sound in the China edition. It must stand before it, or the first play is missed.
class AudioEventDataChanger : public Component {
 protected:
  void Created() override;

 private:
  Ref<AudioEventData> _chinaOverride;
  Ref<AudioEventPlayOnEnableComponent> _audioEventPlayOnEnableComponent;

  FIELDS(Component, _chinaOverride, _audioEventPlayOnEnableComponent)
};

}  // namespace Corvane::World
