/*
 * Draws random values from authored ranges, hands the shared source settings of an event to an
 * audio source, and registers the data types.
 */
#include "game/media/audio/AudioEventData.h"

#include "engine/audio/AudioMixer.h"
#include "engine/math/Random.h"

namespace Corvane::World {

float AudioMinMax::Draw() const { return Random::Range(Min, Max); }

// Clip, volume and pitch are left as they are on the source.
void AudioSourceData::ApplyTo(Ref<AudioSource> source) const {
  source->SetMixerGroup(MixerGroup);
  source->SetPlacement({.PanStereo = panStereo,
                        .SpatialBlend = spatialBlend,
                        .MinDistance = minDistance,
                        .MaxDistance = maxDistance,
                        .RolloffMode = rolloffMode});
}

REGISTER(AudioMinMax)
REGISTER(AudioEventDataFade)
REGISTER(AudioEventDataClip)
REGISTER(AudioSourceData)
REGISTER(CustomPlayModeEntry)
REGISTER(AudioGroupData)
REGISTER(AudioEventData)

}  // namespace Corvane::World
