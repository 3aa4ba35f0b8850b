#pragma once

#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class AudioMixer;
class AudioMixerSnapshot;
}  // namespace Engine

namespace Corvane::World {

/// Starts the audio manager, keeps it going, and sets the mixer by the player's switches.
class WorldAudioManager : public Component {
 public:
  static constexpr int MaxConcurrentAudioSources = 512;

  void Initialize(bool isMusicEnabled, bool isSfxEnabled);

  /// The switches that were applied last.
  bool GetMusicEnabled() const { return _musicEnabled; }
  bool GetSfxEnabled() const { return _sfxEnabled; }
  void SetMixerSnapshot(bool musicEnabled, bool sfxEnabled, float transitionTime);
  /// Both switches read as off until the next SetMixerSnapshot.
  void SetTalkbackSnapshot();
  void SetRadioMuted(bool muted);

  /// All but the sounds that the gameplay configuration lets outlast a location.
  static void StopAll();
  /// Has the phone route the sound to its speaker again.
  static void FixSoundIssuesOnIphone();

 protected:
  void Update() override;
  void ApplicationPaused(bool isPaused) override;
  void ApplicationFocused(bool isFocused) override;

 private:
  Ref<AudioMixer> _audioMixer;
  Ref<AudioMixerSnapshot> _startAudioMixerSnapshot;
  Ref<AudioMixerSnapshot> _muteMusicAudioMixerSnapshot;
  Ref<AudioMixerSnapshot> _muteSfxAudioMixerSnapshot;
  Ref<AudioMixerSnapshot> _talkbackAudioMixerSnapshot;
  Ref<AudioMixerSnapshot> _muteAllAudioMixerSnapshot;

  bool _musicEnabled = false;
  bool _sfxEnabled = false;
  bool _isInitialized = false;

  FIELDS(Component, _audioMixer, _startAudioMixerSnapshot, _muteMusicAudioMixerSnapshot, _muteSfxAudioMixerSnapshot,
         _talkbackAudioMixerSnapshot, _muteAllAudioMixerSnapshot)
};

}  // namespace Corvane::World
