/*
 * Turns the music and sound switches into one mixer snapshot, with a separate one for talkback,
 * and remembers the switches it applied. Until Initialize has run, Update leaves the audio manager
 * alone. The speaker routing is applied at the start and again when the application resumes or
 * regains focus.
 */
#include "game/presentation/WorldAudioManager.h"

#include "engine/audio/AudioMixer.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/data/config/GameplayConfig.h"
#include "game/media/audio/AudioManager.h"
#include "game/platform/plugins/AppPlugin.h"

namespace Corvane::World {

void WorldAudioManager::Initialize(bool isMusicEnabled, bool isSfxEnabled) {
  AudioManager::Init(MaxConcurrentAudioSources);
  FixSoundIssuesOnIphone();
  SetMixerSnapshot(isMusicEnabled, isSfxEnabled, 0);
  _isInitialized = true;
}

void WorldAudioManager::SetMixerSnapshot(bool musicEnabled, bool sfxEnabled, float transitionTime) {
  // The effects switch picks within each pair and the music switch picks between the pairs. Music
  // off with effects on, for example, ends at the snapshot that mutes the music.
  const auto withMusic = sfxEnabled ? _startAudioMixerSnapshot : _muteSfxAudioMixerSnapshot;
  const auto withoutMusic = sfxEnabled ? _muteMusicAudioMixerSnapshot : _muteAllAudioMixerSnapshot;
  _audioMixer->TransitionTo(musicEnabled ? withMusic : withoutMusic, transitionTime);
  _musicEnabled = musicEnabled;
  _sfxEnabled = sfxEnabled;
}

void WorldAudioManager::SetTalkbackSnapshot() {
  _audioMixer->TransitionTo(_talkbackAudioMixerSnapshot, /*seconds=*/0.3f);
  _musicEnabled = false;
  _sfxEnabled = false;
}

// Sets a mixer parameter of its own rather than a snapshot, so both remembered switches keep their
// values.
void WorldAudioManager::SetRadioMuted(bool muted) { _audioMixer->SetFloat("RadioGroupVolume", muted ? -100 : 0); }

void WorldAudioManager::StopAll() {
  const Ref<GameplayConfig> config = ApplicationConfig::Instance()->GetGameplayConfig();
  AudioManager::StopAll(config->GetAudioConfig().GetExcludedFromOnTransitionOutStartedStopAudioEvents());
}

void WorldAudioManager::FixSoundIssuesOnIphone() {
  AudioPlugin::ForceToSpeaker();
  AudioPlugin::SetCorrectAudioSessionType();
}

void WorldAudioManager::ApplicationPaused(bool isPaused) {
  if (!isPaused) FixSoundIssuesOnIphone();
}

void WorldAudioManager::ApplicationFocused(bool isFocused) {
  if (isFocused) FixSoundIssuesOnIphone();
}

void WorldAudioManager::Update() {
  if (_isInitialized) AudioManager::Update();
}

REGISTER(WorldAudioManager)

}  // namespace Corvane::World
