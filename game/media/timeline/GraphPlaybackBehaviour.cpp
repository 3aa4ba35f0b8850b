/*
 * Follows the timeline's root frame by frame and decides when a play completes, loops, holds or
 * stops. Without wrap, PrepareFrame needs three frames for the end: one moves SessionState to
 * Completed, the next raises OnComplete, and the third stops the graph. On hold all of this falls
 * in one frame, and ProcessFrame then pauses. Handlers run in the middle of these steps, so what
 * follows an event is done only if RaiseUndisturbed allows it.
 */
#include "game/media/timeline/GraphPlaybackBehaviour.h"

namespace Corvane::World {

void GraphPlaybackBehaviour::ClearDoneMarks() {
  rootPlayable->SetIsDone(false);
  SetIsDone(false);
}

void GraphPlaybackBehaviour::SetBothTimes(double time) {
  rootPlayable->SetTime(time);
  SetTime(time);
}

void GraphPlaybackBehaviour::PlayBoth() {
  rootPlayable->Play();
  Play();
}

void GraphPlaybackBehaviour::PauseBoth() {
  // This one last: it raises the event, whose handlers may play again.
  rootPlayable->Pause();
  Pause();
}

// What the graph says

void GraphPlaybackBehaviour::Created() {
  rootPlayable = GetGraph()->GetRoot();
  SetDuration(rootPlayable->GetDuration());
}

void GraphPlaybackBehaviour::GraphStarted() {
  GraphState = GraphPlaybackState::Playing;
  SessionState = PlaybackSessionState::Playing;
  shouldPause = false;
  ++_changeCount;
}

void GraphPlaybackBehaviour::GraphStopped() {
  // Counted before the event, so that CompletePlay, when its own handler stops the player, sees
  // the change and gives up.
  ++_changeCount;
  if (RaiseUndisturbed(OnStop)) GraphState = GraphPlaybackState::Stopped;
}

void GraphPlaybackBehaviour::Playing() {
  GraphStarted();
  // Setting the time costs a frame, which would put the two out of step.
  if (GetTime() != rootPlayable->GetTime()) SetTime(rootPlayable->GetTime());
}

void GraphPlaybackBehaviour::Paused() {
  // A stopping graph pauses its playables as well; that must not be told as a pause, since
  // GraphStopped tells the stop.
  const bool isGraphStopping = !GetGraph()->HasBegun();
  if (!isGraphStopping && RaiseUndisturbed(OnPause)) GraphState = GraphPlaybackState::Paused;
}

void GraphPlaybackBehaviour::PrepareFrame(const FrameData& frame) {
  if (SessionState == PlaybackSessionState::Stopped) return;
  if (InitialDelay > 0) return WaitOutDelay(frame.DeltaTime);

  // A jump is no step: a play from beyond the middle of a loop is not about to end.
  const double step = frame.IsSeek ? 0 : frame.DeltaTime * GetSpeed();
  // With a duration of 10, a time of 9.99 and a step of 0.02, the loop completes here, before the
  // root passes its end.
  if (WrapMode == WrapMode::Loop && rootPlayable->GetTime() + step >= GetDuration()) return CompletePlay();

  if (!IsDone()) {
    SessionState = PlaybackSessionState::Playing;
  } else if (SessionState == PlaybackSessionState::Playing) {
    EvaluateLastFrame();
  } else if (SessionState == PlaybackSessionState::Completed) {
    CompletePlay();
  } else {
    Finalize();
  }
}

void GraphPlaybackBehaviour::ProcessFrame(const FrameData&, Ref<Object>) {
  // Finalize asks for this pause during PrepareFrame. The mark goes first, as the pause runs
  // handlers.
  if (std::exchange(shouldPause, false)) PauseBoth();
}

// The course of a play

void GraphPlaybackBehaviour::WaitOutDelay(float deltaTime) {
  SetTime(rootPlayable->GetTime());
  // A delay of 0.5 with frames of 0.2 goes to 0.3, 0.1 and -0.1, and the root starts in the third
  // frame. The 0.1 too much is not made up for.
  InitialDelay -= deltaTime;
  if (InitialDelay <= 0) rootPlayable->Play();
}

void GraphPlaybackBehaviour::EvaluateLastFrame() {
  SessionState = PlaybackSessionState::Completed;
  // Without wrap the forced frame is set now, and OnComplete follows in the next frame.
  WrapMode == WrapMode::None ? ResetTime() : CompletePlay();
}

void GraphPlaybackBehaviour::CompletePlay() {
  if (!RaiseUndisturbed(OnComplete)) return;

  switch (WrapMode) {
    case WrapMode::None:
      ResetTime();
      SessionState = PlaybackSessionState::Stopping;
      break;
    case WrapMode::Hold:
      Finalize();
      break;
    case WrapMode::Loop:
      SetBothTimes(0);
      ClearDoneMarks();
      SessionState = PlaybackSessionState::Playing;
  }
}

void GraphPlaybackBehaviour::Finalize() {
  SessionState = PlaybackSessionState::Stopped;
  // The graph goes on, but PrepareFrame leaves at once while the session is Stopped, so the last
  // frame stays.
  if (WrapMode == WrapMode::Hold) {
    shouldPause = true;
    return;
  }

  // Before the stop, whose handlers may play again.
  if (WrapMode == WrapMode::None && StopPlaybackBehaviour == StopPlaybackBehaviour::Revert) SetBothTimes(0);
  GetGraph()->Stop();
}

void GraphPlaybackBehaviour::ResetTime() {
  if (StopPlaybackBehaviour == StopPlaybackBehaviour::ForceFirstFrame) rootPlayable->SetTime(0);
  if (StopPlaybackBehaviour == StopPlaybackBehaviour::ForceLastFrame) rootPlayable->SetTime(GetDuration());
}

bool GraphPlaybackBehaviour::RaiseUndisturbed(const Event<>& event) {
  // A count, because a handler that stops and plays again can leave the same states as before, but
  // not the same count.
  const unsigned before = _changeCount;
  event.Raise();
  return IsAlive() && _changeCount == before;
}

}  // namespace Corvane::World
