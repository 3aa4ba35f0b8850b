/*
 * Keeps one sound handle for a component: acquired at creation, attached to the component's
 * transform, and given back at destruction. The playback methods in between forward to that
 * handle.
 */
#include "game/media/audio/AudioEventHelper.h"

#include "game/media/audio/AudioEventData.h"
#include "game/media/audio/AudioManager.h"

namespace Corvane::World {

void AudioEventHelper::Created() {
  _audioObject = AudioManager::AcquireInstance(_audioEventData);
  _audioObject->SetAttachTransform(GetTransform());
}

void AudioEventHelper::Destroyed() {
  if (_audioObject) ReleaseAudioEvent();
}

// The member is emptied before the release call runs, so IsPlaying answers false from then on and
// the handle is given back only once.
void AudioEventHelper::ReleaseAudioEvent() { AudioManager::ReleaseInstance(std::exchange(_audioObject, nullptr)); }

void AudioEventHelper::Play() {
  if (!IsPlaying()) PlayFromStart();
}

void AudioEventHelper::PlayFromStart() { _audioObject->Play(); }

void AudioEventHelper::Pause() { _audioObject->Pause(); }

void AudioEventHelper::Resume() { _audioObject->Resume(); }

void AudioEventHelper::Stop() { _audioObject->Stop(); }

bool AudioEventHelper::IsPlaying() const { return _audioObject && _audioObject->IsPlaying(); }

REGISTER(AudioEventHelper, &AudioEventHelper::Play, &AudioEventHelper::PlayFromStart, &AudioEventHelper::Pause,
         &AudioEventHelper::Resume, &AudioEventHelper::Stop)

}  // namespace Corvane::World
