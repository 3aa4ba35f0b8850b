/*
 * Builds a graph for a timeline, puts a GraphPlaybackBehaviour beside its root and steers the two
 * together. Play copies the settings into that behaviour, which then runs the play and reports its
 * end; Subscribe turns its events into those of the player. Stop, Evaluate and the bookmarks drive
 * the graph by hand. Since handlers can dispose the player at such points, IsValid is asked again
 * before the graph is used further.
 */
#include "game/media/timeline/PlayableGraphController.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"

namespace Corvane::World {

void TimelineDirectorExtensions::PlayInstant(Shared<ITimelineDirector> player) {
  player->SetTime(player->GetDuration());
  player->Evaluate(Clock::GetDeltaTime());
}

Shared<PlayableGraphController> PlayableGraphController::Create(Shared<TimelineAssetBinder> binder,
                                                                Ref<SceneObject> owner, TimeUpdateMode updateMode) {
  const Shared<PlayableGraphController> player = MakeShared<PlayableGraphController>();
  player->_timelineAsset = binder->GetTimelineAsset();
  player->timelineBinder = binder;
  player->_wrapMode = binder->GetExtrapolationMode();
  player->cachedBookmarks = BookmarkExtension::GetBookmarks(player->_timelineAsset);

  // The binder is the resolver while the graph is built, so that tracks find their bindings. The
  // player takes its place below, once root and behaviour are there.
  const Ref<PlayableGraph> graph = player->_graph = PlayableGraphExtensions::ExtractPlayableGraph(binder, owner);
  graph->SetTimeUpdateMode(updateMode);
  player->rootPlayable = graph->GetRoot();
  player->rootPlayable->SetPropagatesTime(true);
  player->graphPlaybackBehaviour = graph->Add<GraphPlaybackBehaviour>();
  graph->AddMarkerReceiver(player->graphPlaybackBehaviour);
  graph->SetResolver(player);
  player->Subscribe();
  return player;
}

void PlayableGraphController::Subscribe() {
  GraphPlaybackBehaviour& playback = *graphPlaybackBehaviour;
  _connections.push_back(playback.OnComplete.Add([this] { Tell(Completed); }));
  _connections.push_back(playback.OnPause.Add([this] { Tell(Paused); }));
  _connections.push_back(playback.OnMarker.Add(this, &PlayableGraphController::OnNotify));
  // The bookmark is forgotten before the handlers run, so one that plays from another bookmark
  // keeps its new start.
  _connections.push_back(playback.OnStop.Add([this] {
    _bookmarkPlay.Forget();
    Tell(Stopped);
  }));
}

void PlayableGraphController::Tell(const Event<Shared<ITimelineDirector>>& event) {
  if (event.HasHandlers()) event.RaiseThrough(Barrier, this);
}

void PlayableGraphController::Dispose() {
  // Cut first, so that nothing the graph does while it is destroyed reaches the player's handlers.
  _connections.clear();
  if (_graph) _graph->Destroy();
}

// Settings and state

void PlayableGraphController::SetTimeUpdateMode(TimeUpdateMode mode) {
  if (IsValid()) _graph->SetTimeUpdateMode(mode);
}

GraphPlaybackState PlayableGraphController::GetState() const {
  return IsValid() ? graphPlaybackBehaviour->GraphState : GraphPlaybackState::Stopped;
}

void PlayableGraphController::SetTime(double time) {
  if (!IsValid()) return;
  // With a done mark left from an earlier end, PrepareFrame would take the play for finished at
  // its new time.
  graphPlaybackBehaviour->ClearDoneMarks();
  graphPlaybackBehaviour->SetBothTimes(time);
}

void PlayableGraphController::SetInitialDelay(float delay) {
  if (IsValid()) graphPlaybackBehaviour->InitialDelay = delay;
}

void PlayableGraphController::Reset(double toTime) {
  SetInitialDelay(0);
  SetTime(toTime);
}

void PlayableGraphController::SetSpeed(float speed) {
  if (!IsValid()) return;
  rootPlayable->SetSpeed(speed);
  // The behaviour needs the same speed, because it works out from its own whether the next step
  // ends a loop.
  graphPlaybackBehaviour->SetSpeed(speed);
}

void PlayableGraphController::RefreshBindings() {
  if (IsValid()) PlayableGraphExtensions::UpdateBindings(_graph, timelineBinder);
}

void PlayableGraphController::SetTrackMute(std::string_view trackName, bool isMute) {
  if (!IsValid() || !_timelineAsset) return;
  for (const auto* tracks : {&_timelineAsset->GetRootTracks(), &_timelineAsset->GetOutputTracks()}) {
    // The first match counts, and root tracks come first, so a group is found here before an
    // output track of the same name.
    const auto found = std::ranges::find_if(*tracks, [&](auto& track) { return track->GetName() == trackName; });
    if (found != tracks->end()) return ApplyMute(*found, isMute);
  }
}

void PlayableGraphController::ApplyMute(Ref<TrackAsset> track, bool isMute) {
  for (const Ref<TrackAsset>& child : track->GetChildTracks()) ApplyMute(child, isMute);
  // A muted output has no source; unmuting gives it the root again. A track without an output,
  // such as a group, is passed over after its children.
  if (Ref<PlayableOutput> output = _graph->FindOutput(track)) output->SetSource(isMute ? nullptr : rootPlayable);
}

// Playing. Whatever stops or evaluates the graph runs handlers, which may dispose the player.

void PlayableGraphController::Play() {
  if (!IsValid()) return;
  GraphPlaybackBehaviour& playback = *graphPlaybackBehaviour;
  // The settings are copied here and not in their setters, so a running play keeps those it began
  // with.
  playback.WrapMode = _wrapMode;
  playback.StopPlaybackBehaviour = _stopBehaviour;
  playback.ClearDoneMarks();

  _graph->Play();
  playback.Play();
  // During a delay only the behaviour runs. It counts the time down in PrepareFrame and then
  // starts the root.
  playback.InitialDelay > 0 ? rootPlayable->Pause() : rootPlayable->Play();
  playback.GraphState = GraphPlaybackState::Playing;
  // A manual clock brings no frame by itself, so the present one is shown now. This comes last, as
  // its handlers may dispose the player.
  if (GetTimeUpdateMode() == TimeUpdateMode::Manual) _graph->Evaluate(0);
}

void PlayableGraphController::PlayFromStart() {
  // Ends the running play without showing the frame that Stop would choose, but still raises
  // Stopped.
  if (IsValid() && _graph->IsPlaying()) _graph->Stop();
  Reset(0);
  Play();
}

void PlayableGraphController::PlayWithDelay(float delay) {
  // Set before Play, which reads it to decide whether the root waits. With 0 or less it starts at
  // once.
  SetInitialDelay(delay);
  Play();
}

void PlayableGraphController::Pause() {
  if (IsValid()) graphPlaybackBehaviour->PauseBoth();
}

void PlayableGraphController::Evaluate(float deltaTime) {
  if (!IsValid()) return;
  if (GetTimeUpdateMode() == TimeUpdateMode::Manual) {
    // A paused or stopped play takes no step.
    if (GetState() == GraphPlaybackState::Playing) _graph->Evaluate(deltaTime);
    return;
  }

  graphPlaybackBehaviour->PlayBoth();
  _graph->Evaluate(deltaTime);
  // A handler may have disposed the player or stopped the graph during the step; there is then
  // nothing to pause.
  if (!IsValid() || !_graph->HasBegun()) return;
  // Set ahead of the pause, so that its handlers read Paused already. The behaviour itself sets it
  // only after its event.
  graphPlaybackBehaviour->GraphState = GraphPlaybackState::Paused;
  Pause();
}

void PlayableGraphController::Stop() {
  // Done even if there is nothing to stop, so that no delay is left over for the next Play.
  SetInitialDelay(0);
  if (!CanStop()) return;

  // The chosen frame is shown first, so that the tracks' reverts have the last word. The two marks make it a picture
  // only: it fires no event, starts no sound and completes nothing.
  graphPlaybackBehaviour->PlayBoth();
  Reset(GetTimeAfterStop());
  // Both marks must come after the calls above: playing sets the session to Playing, and Reset
  // clears the done marks.
  graphPlaybackBehaviour->SessionState = PlaybackSessionState::Stopped;
  rootPlayable->SetIsDone(true);
  _graph->Evaluate(0);
  if (!IsValid()) return;

  rootPlayable->SetIsDone(false);
  _graph->Stop();
}

bool PlayableGraphController::CanStop() const {
  if (!IsValid() || !_graph->HasBegun()) return false;
  // A play that has completed and is about to stop by itself is left alone. One that holds its
  // last frame has a Stopped session but is Paused, so it can be stopped.
  return graphPlaybackBehaviour->SessionState == PlaybackSessionState::Playing ||
         GetState() == GraphPlaybackState::Paused;
}

double PlayableGraphController::GetTimeAfterStop() const {
  // For a timeline of 8 seconds stopped at 3, the first two cases give 0, ForceLastFrame 8 and
  // LeaveAsIs 3.
  switch (_stopBehaviour) {
    case StopPlaybackBehaviour::ForceFirstFrame:
    case StopPlaybackBehaviour::Revert:
      return 0;
    case StopPlaybackBehaviour::ForceLastFrame:
      return GetDuration();
    default:
      return GetTime();
  }
}

// Bookmarks

void PlayableGraphController::PlayBookmark(std::string_view bookmarkName) {
  // An unknown name throws here, before the running play is touched.
  PlayBookmark(cachedBookmarks[std::string(bookmarkName)]);
}

void PlayableGraphController::PlayBookmark(Ref<TimelineBookmark> bookmark) {
  const double time = bookmark->GetTime();
  if (IsValid() && _graph->IsPlaying()) _graph->Stop();
  // After the stop, which forgets it.
  _bookmarkPlay.StartFrom(bookmark);
  SetTime(time);
  Play();
}

void PlayableGraphController::OnNotify(const Ref<Marker>& marker) {
  const Ref<TimelineBookmark> bookmark = _bookmarkPlay.Reach(marker);
  if (!bookmark) return;

  if (bookmark->GetOnReach() == BookmarkOnReachBehaviour::Pause) {
    // The frame may have gone past the bookmark: one at 2.01 is set back to 2 before the pause.
    SetTime(bookmark->GetTime());
    _graph->Evaluate(Clock::GetDeltaTime());
    Pause();
  }
  // Comes after Paused, whose handlers may have disposed the player.
  if (IsValid()) BookmarkReached.RaiseThrough(Barrier, bookmark);
}

}  // namespace Corvane::World
