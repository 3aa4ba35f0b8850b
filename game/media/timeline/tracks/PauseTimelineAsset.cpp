#include "game/media/timeline/tracks/PauseTimelineAsset.h"

namespace Corvane::World {

void PauseTimelineBehaviour::Playing() {
  _playedShare = 0;
  if (!std::exchange(isStopped, true)) GetGraph()->Stop();
}

void PauseTimelineBehaviour::Paused() {
  // Its own time would mislead: the stop that it makes itself may come late in it, and a loop puts it back to 0.
  constexpr float PlayedThrough = 0.9f;
  const bool isLeftBehind = !IsActive() && GetTime() > 0;
  if (isLeftBehind || _playedShare >= PlayedThrough) Reset();
}

Ref<Playable> PauseTimelineAsset::CreatePlayable(Ref<PlayableGraph> graph, Ref<SceneObject>) {
  return graph->Add<PauseTimelineBehaviour>();
}

REGISTER(PauseTimelineAsset)

}  // namespace Corvane::World
