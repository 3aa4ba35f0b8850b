/*
 * Carries the player's stop and destroy rules into mixers, and ties clips, behaviours and tracks
 * together while a graph is built. A mixer copies the rules when the graph starts and consults
 * them when it stops or is destroyed.
 */
#include "game/media/timeline/tracks/TrackBases.h"

#include "game/media/timeline/PlayableGraphController.h"

namespace Corvane::World {

void MixerBehaviourBase::GraphStarted() {
  const Shared<PlayableGraphController> player = GetGraph()->GetResolver().As<PlayableGraphController>();
  if (!player) return;
  StopBehaviour = player->GetStopBehaviour();
  DestroyBehaviour = player->GetDestroyBehaviour();
}

void MixerBehaviourBase::GraphStopped() {
  if (StopBehaviour == StopPlaybackBehaviour::Revert) RevertChanges();
}

void MixerBehaviourBase::Destroyed() {
  // With both rules at Revert, RevertChanges runs at the stop and again here, so overrides must
  // bear being repeated.
  if (DestroyBehaviour == DestroyPlaybackBehaviour::Revert) RevertChanges();
}

int MixerBehaviourBase::FindFirstWeighted() const {
  for (int i = 0; i < GetInputCount(); ++i) {
    if (GetInputWeight(i) > 0) return i;
  }
  return -1;
}

int MixerBehaviourBase::FindLastWeighted() const {
  // Weights of 0, 0.5 and 0 give 1; without inputs the search starts at -1 and ends there.
  int last = GetInputCount() - 1;
  while (last >= 0 && GetInputWeight(last) <= 0) --last;
  return last;
}

Ref<Playable> TimelineClipBase::CreatePlayable(Ref<PlayableGraph> graph, Ref<SceneObject>) {
  const Ref<PlayableBehaviourBase> behaviour = CreateScriptPlayable(graph);
  // Set only after CreateScriptPlayable returns, so a behaviour's constructor can't call GetClip.
  behaviour->ClipReference = this;
  return behaviour;
}

Ref<PlayableBehaviourBase> TimelineClipBase::CreateScriptPlayable(Ref<PlayableGraph> graph) {
  return graph->Add<PlayableBehaviourBase>();
}

Ref<Playable> TrackAssetBase::CreateClipPlayable(Ref<PlayableGraph> graph, Ref<SceneObject> owner,
                                                 Shared<TimelineClip> clip) {
  // Set before the base call, so that whatever it creates can already ask for the clip's times.
  if (Ref<TimelineClipBase> asset = clip->GetAsset().As<TimelineClipBase>()) asset->parentClip = clip;
  return Base::CreateClipPlayable(graph, owner, clip);
}

Ref<Object> TrackAssetBase::FindBinding(Ref<PlayableGraph> graph) {
  return PlayableGraphExtensions::GetGenericBinding(graph->GetResolver(), this);
}

REGISTER(TimelineClipBase)
REGISTER(TweenClipBase)
REGISTER(TrackAssetBase)

}  // namespace Corvane::World
