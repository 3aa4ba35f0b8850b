#include "game/media/timeline/tracks/PauseTimelineAsset.h"

namespace Corvane::World {

void PauseTimelineBehaviour::Playing() {
  if (!std::exchange(isStopped, true)) GetGraph()->Stop();
}

void PauseTimelineBehaviour::Paused() {
  // The stop that it makes itself pauses it too, though at its beginning.
  constexpr float PlayedThrough = 0.9f;
  if (GetNormalizedTime() >= PlayedThrough) Reset();
}

Ref<Playable> PauseTimelineAsset::CreatePlayable(Ref<PlayableGraph> graph, Ref<SceneObject>) {
  return graph->Add<PauseTimelineBehaviour>();
}

REGISTER(PauseTimelineAsset)

}  // namespace Corvane::World
