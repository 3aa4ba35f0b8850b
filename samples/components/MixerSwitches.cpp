#include "engine/scene/Transform.h"
#include "game/media/audio/AudioMixerExtensionInternal.h"

namespace Corvane::Showroom {

/// Three switches: music and effects choose a snapshot, the radio's blends an exposed volume. A switch is on while its
/// mark is active. All is audible again when the scene ends.
class MixerSwitches : public Component {
 public:
  void ToggleMusic() { ToggleSnapshot(_musicMark); }
  void ToggleEffects() { ToggleSnapshot(_effectsMark); }

  void ToggleRadio() {
    _radioMark->SetActive(!_radioMark->IsActive());
    BlendRadioTo(_radioMark->IsActive() ? 0 : -100);
  }

 protected:
  void Destroyed() override {
    _mixer->TransitionTo(_allOn, BlendSeconds);
    BlendRadioTo(0);
  }

 private:
  static constexpr float BlendSeconds = 0.3f;

  void ToggleSnapshot(Ref<SceneObject> mark) {
    mark->SetActive(!mark->IsActive());
    const bool hasEffects = _effectsMark->IsActive();
    const Ref<AudioMixerSnapshot> withMusic = hasEffects ? _allOn : _effectsOff;
    const Ref<AudioMixerSnapshot> withoutMusic = hasEffects ? _musicOff : _allOff;
    _mixer->TransitionTo(_musicMark->IsActive() ? withMusic : withoutMusic, BlendSeconds);
  }

  void BlendRadioTo(float decibels) {
    World::AudioMixerExtensionInternal::Blend({_mixer, "RadioGroupVolume"}, decibels, BlendSeconds);
  }

  Ref<AudioMixer> _mixer;
  Ref<AudioMixerSnapshot> _allOn;
  Ref<AudioMixerSnapshot> _musicOff;
  Ref<AudioMixerSnapshot> _effectsOff;
  Ref<AudioMixerSnapshot> _allOff;
  Ref<SceneObject> _musicMark;
  Ref<SceneObject> _effectsMark;
  Ref<SceneObject> _radioMark;

  FIELDS(Component, _mixer, _allOn, _musicOff, _effectsOff, _allOff, _musicMark, _effectsMark, _radioMark)
};

REGISTER(MixerSwitches, &MixerSwitches::ToggleMusic, &MixerSwitches::ToggleEffects, &MixerSwitches::ToggleRadio)

}  // namespace Corvane::Showroom
