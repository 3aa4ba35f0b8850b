#pragma once

#include <string>

#include "engine/audio/AudioMixer.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// Names an exposed parameter of a mixer.
struct AudioMixerGroupKey {
  Ref<AudioMixer> Mixer;
  std::string Name;

  bool operator==(const AudioMixerGroupKey&) const = default;
};

/// Blends exposed mixer parameters on straight lines, with the audio manager's update.
class AudioMixerExtensionInternal {
 public:
  /// From the present value; it replaces a running blend of the same parameter. False when the mixer has no such one.
  static bool Blend(const AudioMixerGroupKey& key, float targetValue, float blendTime);

  static void OnInit();
  static void OnUpdate(float deltaTime);

 private:
  struct ParameterObject {
    /// True when the blend is done.
    bool OnUpdate(float deltaTime);

    AudioMixerGroupKey Key;
    float StartValue = 0;
    float TargetValue = 0;
    float BlendTime = 0;
    float BlendTimer = 0;
  };

  static std::vector<ParameterObject> ParameterObjectActive;
};

}  // namespace Corvane::World
