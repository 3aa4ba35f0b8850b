/*
 * Hands the first weighted input to the derived Apply, only while playing. TakeDefault runs once,
 * ahead of the first Apply, so it sees the transform before this mixer changes it.
 */
#include "game/media/timeline/tracks/TransformMixerBase.h"

#include "engine/timeline/RestPose.h"

namespace Corvane::World {

void TransformMixerBase::ProcessFrame(const FrameData&, Ref<Object> bound) {
  const Ref<Transform> binding = bound.As<Transform>();
  if (!binding) return;
  if (!_target) {
    _target = binding;
    const RestPose::Visit visit(binding);
    TakeDefault(*binding);
  }

  const int input = FindFirstWeighted();
  if (input >= 0 && IsPlaying()) Apply(*_target, input);
}

}  // namespace Corvane::World
