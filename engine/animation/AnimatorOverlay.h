#pragma once

#include <vector>

#include "engine/core/Ref.h"

namespace Engine {

class AnimationClip;

/// Clips that somebody else, such as a timeline, plays over an animator's own layers.
struct AnimatorOverlay {
  struct Clip {
    Ref<const AnimationClip> Curves;
    float Seconds;
    float Weight;
  };

  struct Layer {
    bool IsAdditive;
    std::vector<Clip> Clips;
  };

  std::vector<Layer> Layers;
};

}  // namespace Engine
