/*
 * Starts an event's sound at the component's own transform; a second component gives it another
 * event when Publishing reports China.
 */
#include "game/media/audio/AudioEventPlayOnEnableComponent.h"

#include "engine/scene/Transform.h"
#include "game/media/audio/AudioEventData.h"
#include "game/platform/plugins/Publishing.h"

namespace Corvane::World {

void AudioEventPlayOnEnableComponent::Play() { _audioEvent.Start(_audioEventData, GetTransform()); }

// With no override assigned, the player keeps the event it was authored with, in China too.
void AudioEventDataChanger::Created() {
  if (Publishing::IsChina() && _chinaOverride)
    _audioEventPlayOnEnableComponent->SetAudioEventDataOverride(_chinaOverride);
}

REGISTER(AudioEventPlayOnEnableComponent, &AudioEventPlayOnEnableComponent::Play,
         &AudioEventPlayOnEnableComponent::Stop, &AudioEventPlayOnEnableComponent::SetAudioEventDataOverride)
REGISTER(AudioEventDataChanger)

}  // namespace Corvane::World
