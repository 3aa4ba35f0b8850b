#pragma once

#include "engine/scene/Transform.h"
#include "game/media/timeline/tracks/TrackBases.h"

namespace Corvane::World {

/// Takes its transform in the first frame that has one, and drives it by the first clip that has a weight. Where none
/// has, the transform is left as it is.
class TransformMixerBase : public MixerBehaviourBase {
 protected:
  /// Notes what the clips start from, and what a revert puts back.
  virtual void TakeDefault(Transform& target) = 0;
  virtual void Apply(Transform& target, int input) = 0;

  void ProcessFrame(const FrameData& frame, Ref<Object> bound) final;

  Ref<Transform> _target;
};

}  // namespace Corvane::World
