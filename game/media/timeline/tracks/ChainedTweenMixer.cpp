/*
 * Keeps the original state of a tween target and replays the chain of clips on it in each frame.
 * Init binds the target and takes its state at rest; the mode decides whether a start or a stop
 * takes it again.
 */
#include "game/media/timeline/tracks/ChainedTweenMixer.h"

#include "engine/timeline/RestPose.h"

namespace Corvane::World {

void ChainedTweenBehaviour::TryInit() {
  if (!std::exchange(_isInitialized, true)) DrawRanges();
}

void ChainedTweenMixer::Init(TweenOriginalStateMode mode, Ref<Object> binding) {
  _originalStateMode = mode;
  _binding = binding;
  _hasTarget = Bind(binding);
  TakeStateAtRest();
}

void ChainedTweenMixer::GraphStarted() {
  MixerBehaviourBase::GraphStarted();
  // A graph that was evaluated before it is played starts twice, and its target has moved in between.
  if (std::exchange(_hasStarted, true)) return;
  if (_originalStateMode == TweenOriginalStateMode::OnPlay) TakeStateAtRest();
}

void ChainedTweenMixer::GraphStopped() {
  MixerBehaviourBase::GraphStopped();
  _hasStarted = false;
  if (_originalStateMode == TweenOriginalStateMode::OnStop) UpdateOriginalStateCache();
}

void ChainedTweenMixer::TakeStateAtRest() {
  const RestPose::Visit visit(_binding.As<Transform>());
  UpdateOriginalStateCache();
}

void ChainedTweenMixer::ProcessFrame(const FrameData&, Ref<Object> bound) {
  // A changed binding goes through Init again, so the new target's own state becomes the original.
  if (bound != _binding) Init(_originalStateMode, bound);
  if (!_hasTarget || !bound) return;

  for (int i = 0, last = FindLastWeighted(); i <= last; ++i) {
    auto& clip = GetBehaviour<ChainedTweenBehaviour>(i);
    clip.TryInit();
    // A clip that has ended counts as complete: at time 5, one that ends at 4 is applied with 1.
    Apply(clip, GetTime() >= clip.ClipReference->GetEndTime() ? 1 : clip.GetNormalizedTime(), i == 0);
  }
}

}  // namespace Corvane::World
