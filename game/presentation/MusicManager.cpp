/*
 * Holds at most one music instance with the event data it came from, and lets the next screen's
 * play mode decide whether it stays. A replacement goes through the stop first, so the old
 * instance is released before a new one is acquired.
 */
#include "game/presentation/MusicManager.h"

#include "game/media/audio/AudioEventData.h"
#include "game/media/audio/AudioManager.h"
#include "game/media/audio/AudioObject.h"

namespace Corvane::World {

void MusicManager::OnTransition(Ref<MusicStateComponent> nextMusicState) {
  if (!_enabled || !nextMusicState) return;

  const Ref<AudioEventData> music = nextMusicState->GetMusicEventData();
  switch (nextMusicState->GetPlayMode()) {
    case MusicPlayMode::KeepExisting:
      return;
    case MusicPlayMode::OverrideIfDifferentOrContinueExisting:
      // The same piece plays on without a restart. None also equals none, so silence stays
      // silence.
      if (music == _currentAudioEventData) return;
      [[fallthrough]];
    case MusicPlayMode::Override:
      return StopCurrentAndPlayNew(music);
  }
  throw OutOfRangeError();
}

void MusicManager::StopMusicIfTrigger(Ref<MusicStateComponent> previousMusicState, StopMusicTrigger trigger) {
  if (previousMusicState && previousMusicState->GetStopAt() == trigger) StopCurrentMusic();
}

void MusicManager::StopCurrentMusic() {
  // The member is emptied before the release, so a second stop finds nothing to release.
  if (_currentMusic) AudioManager::ReleaseInstance(std::exchange(_currentMusic, nullptr));
  _currentAudioEventData = nullptr;
}

void MusicManager::StopCurrentAndPlayNew(Ref<AudioEventData> audioEventData) {
  StopCurrentMusic();
  if (!audioEventData) return;

  _currentAudioEventData = audioEventData;
  _currentMusic = AudioManager::AcquireInstance(audioEventData);
  _currentMusic->Play();
}

REGISTER(MusicStateComponent)

}  // namespace Corvane::World
