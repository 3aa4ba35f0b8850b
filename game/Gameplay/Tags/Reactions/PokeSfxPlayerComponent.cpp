/*
 * Plays one sound from the component's place, acquiring the audio instance on the first play and
 * keeping it for later ones until it is released.
 */
#include "game/Gameplay/Tags/Reactions/PokeSfxPlayerComponent.h"

#include "game/media/audio/AudioEventData.h"
#include "game/media/audio/AudioManager.h"

namespace Corvane::World {

void PokeSfxPlayerComponent::PlayFromStart() {
  if (_disabled) return;
  if (!_audioObject) {
    if (!_audioEventData) return;
    _audioObject = AudioManager::AcquireInstance(_audioEventData);
    _audioObject->SetAttachTransform(GetTransform());
  }
  _audioObject->Play();
}

void PokeSfxPlayerComponent::ReleaseAudioEvent() {
  if (_audioObject) AudioManager::ReleaseInstance(std::exchange(_audioObject, nullptr));
}

void PokeSfxPlayerComponent::DisablePlayer() {
  ReleaseAudioEvent();
  _audioEventData = nullptr;
  // Nothing here clears this flag, so the player stays silent from now on.
  _disabled = true;
}

REGISTER(PokeSfxPlayerComponent, &PokeSfxPlayerComponent::PlayFromStart)

}  // namespace Corvane::World
