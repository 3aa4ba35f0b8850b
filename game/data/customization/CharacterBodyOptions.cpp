/*
 * Looks up a body's own sound for an animation event and registers the body options.
 */
#include "game/data/customization/CharacterBodyOptions.h"

#include "game/data/characters/BodyTypeConfiguration.h"
#include "game/data/characters/CharacterCatalog.h"
#include "game/media/audio/AudioEventData.h"

namespace Corvane::World {

bool CharacterBodyHeightOption::TryGetAnimationClipSfxOverride(Ref<AnimationClipSfxEvent> event,
                                                               Ref<AudioEventData>& data) const {
  // Clears what the caller passed in, so a failed search can't leave an old sound there.
  data = nullptr;
  for (const AnimationClipSfxAudioEventDataPair& pair : _animationClipSfxOverrides) {
    if (pair.GetAnimationClipSfxEvent() != event) continue;
    data = pair.GetAudioEventData();
    break;
  }
  // A matching pair without a sound gives false, just like no match.
  return data != nullptr;
}

REGISTER(AnimationClipSfxEvent)
REGISTER(CharacterBodyHeightOption::AnimationClipSfxAudioEventDataPair)
REGISTER(CharacterBodyHeightOption)
REGISTER(CharacterBodyShapeOption)

}  // namespace Corvane::World
