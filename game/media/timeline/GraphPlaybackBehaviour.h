#pragma once

#include "game/media/timeline/ITimelineDirector.h"

namespace Corvane::World {

/// How far one play has come through the end of its timeline.
ENUM(PlaybackSessionState, Playing, Completed, Stopping, Stopped);

/// A root behind the timeline's, of the same duration, that follows each play: its delay, its end and its wrap. It
/// also hears the markers for its player.
class GraphPlaybackBehaviour : public Playable, public INotificationReceiver {
 public:
  Event<> OnPause;
  Event<> OnStop;
  Event<> OnComplete;
  Event<Ref<Marker>> OnMarker;

  Engine::WrapMode WrapMode = Engine::WrapMode::Hold;
  World::StopPlaybackBehaviour StopPlaybackBehaviour = World::StopPlaybackBehaviour::ForceFirstFrame;
  GraphPlaybackState GraphState = GraphPlaybackState::Stopped;
  PlaybackSessionState SessionState = PlaybackSessionState::Playing;
  float InitialDelay = 0;  // seconds still to wait

  // These are of this and the timeline's root together.
  void ClearDoneMarks();
  void SetBothTimes(double time);
  void PlayBoth();
  void PauseBoth();

  void OnNotify(Ref<Playable>, Ref<Marker> marker) override { OnMarker.Raise(marker); }

 protected:
  void Created() override;
  void GraphStarted() override;
  void GraphStopped() override;
  void Playing() override;
  void Paused() override;
  void PrepareFrame(const FrameData& frame) override;
  void ProcessFrame(const FrameData& frame, Ref<Object> bound) override;

 private:
  void WaitOutDelay(float deltaTime);
  void EvaluateLastFrame();
  void CompletePlay();
  void Finalize();
  void ResetTime();
  /// False when a handler has played, stopped or disposed the player: what was to follow is then out of date.
  bool RaiseUndisturbed(const Event<>& event);

  Ref<Playable> rootPlayable;
  bool shouldPause = false;
  unsigned _changeCount = 0;  // plays and stops
};

}  // namespace Corvane::World
