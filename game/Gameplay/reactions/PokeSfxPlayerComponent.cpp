/*
 * Plays one sound instance for the prop, acquired at the first PlayFromStart and used again until
 * ReleaseAudioEvent hands it back. Once DisablePlayer has run, further calls to play do nothing.
 */
#include "game/Gameplay/reactions/PokeSfxPlayerComponent.h"

#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"
#include "game/data/customization/CharacterBodyOptions.h"
#include "game/media/audio/AudioEventData.h"
#include "game/media/audio/AudioManager.h"

namespace Corvane::World {

void PokeSfxPlayerComponent::PlayFromStart() {
  if (_disabled) return;
  if (!_audioObject) {
    // Asked only while no instance is held, so a change of body is not heard until after a
    // release. The voice replaces the authored sound in the field itself and stays there if a
    // later body has none.
    if (const Ref<AudioEventData> voice = FindVoiceOfBody()) _audioEventData = voice;
    if (!_audioEventData) return;
    _audioObject = AudioManager::AcquireInstance(_audioEventData);
    _audioObject->SetAttachTransform(GetTransform());
  }
  _audioObject->Play();
}

Ref<AudioEventData> PokeSfxPlayerComponent::FindVoiceOfBody() const {
  const Ref<CharacterCustomizationComponent> customization = GetProp()->GetCharacterCustomizationComponent();
  const Ref<CharacterBodyHeightOption> body = customization ? customization->GetCurrentBodyHeightOption() : nullptr;
  return body ? body->GetPokeSfxOverride() : nullptr;
}

void PokeSfxPlayerComponent::ReleaseAudioEvent() {
  // The member is emptied as the instance is handed over, so Destroyed after DisablePlayer does
  // not release it a second time.
  if (_audioObject) AudioManager::ReleaseInstance(std::exchange(_audioObject, nullptr));
}

void PokeSfxPlayerComponent::DisablePlayer() {
  ReleaseAudioEvent();
  _audioEventData = nullptr;
  _disabled = true;
}

REGISTER(PokeSfxPlayerComponent, &PokeSfxPlayerComponent::PlayFromStart)

}  // namespace Corvane::World
