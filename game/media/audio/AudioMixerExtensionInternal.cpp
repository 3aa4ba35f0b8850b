/*
 * Moves mixer parameters to a target over time. Blend notes the value a parameter has now, and
 * each OnUpdate advances the noted blends, writes their values to the mixers and drops those that
 * are done. All of them share one static list, which OnInit empties.
 */
#include "game/media/audio/AudioMixerExtensionInternal.h"

#include "engine/math/Math.h"

namespace Corvane::World {

std::vector<AudioMixerExtensionInternal::ParameterObject> AudioMixerExtensionInternal::ParameterObjectActive;

bool AudioMixerExtensionInternal::Blend(const AudioMixerGroupKey& key, float targetValue, float blendTime) {
  const std::optional<float> value = key.Mixer->GetFloat(key.Name);
  if (!value) return false;

  // Leaves at most one blend for a key; two would overwrite each other's value in every update.
  std::erase_if(ParameterObjectActive, [&](const ParameterObject& blend) { return blend.Key == key; });
  ParameterObjectActive.push_back({key, *value, targetValue, blendTime});
  return true;
}

void AudioMixerExtensionInternal::OnInit() { ParameterObjectActive.clear(); }

void AudioMixerExtensionInternal::OnUpdate(float deltaTime) {
  for (auto blend = ParameterObjectActive.begin(); blend != ParameterObjectActive.end();) {
    blend = blend->OnUpdate(deltaTime) ? ParameterObjectActive.erase(blend) : blend + 1;
  }
}

bool AudioMixerExtensionInternal::ParameterObject::OnUpdate(float deltaTime) {
  // A mixer that is gone counts as done, which takes the blend off the list.
  if (!Key.Mixer) return true;

  BlendTimer += deltaTime;
  // Tested before the division, so a blend time of 0 goes straight to the target. From 0 to -20 in
  // 2 seconds, the value after 0.5 seconds is -5.
  const bool isDone = BlendTimer >= BlendTime;
  Key.Mixer->SetFloat(Key.Name, isDone ? TargetValue : Lerp(StartValue, TargetValue, BlendTimer / BlendTime));
  return isDone;
}

}  // namespace Corvane::World
