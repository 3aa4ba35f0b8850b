/*
 * Repeats a section of a timeline by setting its time back to the start of a clip. In each frame
 * the mixer asks its clips in order whether to jump, and the first that agrees ends the walk. Each
 * clip counts its own jumps, anew when the graph starts.
 */
#include "game/media/timeline/tracks/LoopTrack.h"

#include "engine/timeline/PlayableDirector.h"
#include "game/media/timeline/PlayableGraphController.h"

namespace Corvane::World {
namespace {

class LoopTrackBehaviour : public BehaviourOf<LoopTrackClip> {
 public:
  /// Whether the timeline is to jump back now, which is then counted.
  bool TakeJump(const FrameData& frame, double graphTime) {
    // A clip that was playing isn't rearmed merely for losing its weight, so a frame that steps
    // over its end can still jump.
    if (GetWeight() <= 0 && (frame.IsSeek || !_wasPlaying)) {
      Rearm();
      return false;
    }
    _wasPlaying = true;
    const bool hasJumpsLeft = GetClip().GetRepeat() < 0 || _counter < GetClip().GetRepeat();
    // With an end at 4 and frames of 0.05, the jump comes once the graph time is 3.9 or later. A
    // repeat of 2 allows two jumps, and then playback runs on.
    if (!frame.IsPlaying || !hasJumpsLeft || GetClip().GetEndTime() > graphTime + 2 * frame.DeltaTime) return false;
    ++_counter;
    return true;
  }

 private:
  void Rearm() {
    _counter = 0;
    _wasPlaying = false;
  }

  void GraphStarted() override { Rearm(); }

  int _counter = 0;
  bool _wasPlaying = false;
};

class LoopTrackMixerBehaviour : public MixerBehaviourBase {
 public:
  /// The clips count anew when the graph starts.
  void RevertChanges() override {}

 private:
  void ProcessFrame(const FrameData& frame, Ref<Object>) override {
    for (int i = 0; i < GetInputCount(); ++i) {
      auto& clip = GetBehaviour<LoopTrackBehaviour>(i);
      if (clip.TakeJump(frame, GetGraph()->GetRoot()->GetTime()))
        return SetGraphTime(clip.ClipReference->GetStartTime());
    }
  }

  void SetGraphTime(double time) {
    if (const auto player = GetGraph()->GetResolver().As<PlayableGraphController>()) return player->SetTime(time);
    // Without a controller, the owner's director that runs this very graph is moved; its others
    // keep their time.
    for (const Ref<PlayableDirector>& director : GetGraph()->GetOwner()->GetComponents<PlayableDirector>()) {
      if (director->GetGraph() == GetGraph()) director->SetTime(time);
    }
  }
};

}  // namespace

Ref<PlayableBehaviourBase> LoopTrackClip::CreateScriptPlayable(Ref<PlayableGraph> graph) {
  return graph->Add<LoopTrackBehaviour>();
}

Ref<Playable> LoopTrack::CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject>) {
  return AddMixer<LoopTrackMixerBehaviour>(graph);
}

REGISTER(LoopTrackClip)
REGISTER(LoopTrack)

}  // namespace Corvane::World
