/*
 * Ties a graph to a component. The graph is made when first needed, with the timeline as its first
 * root and the wrapper behind it. Being evaluated after the timeline, the wrapper can loop or stop
 * the playback once the last frame has been shown.
 */
#include "engine/timeline/PlayableDirector.h"

#include "engine/core/Log.h"

namespace Engine {

/// A root behind the timeline's, by which the director hears that a frame has been shown.
class PlayableDirector::Wrapper : public Playable {
 public:
  explicit Wrapper(Ref<PlayableDirector> director) : _director(director) {}

 private:
  void ProcessFrame(const FrameData&, Ref<Object>) override {
    if (_director) _director->Wrap();
  }

  Ref<PlayableDirector> _director;
};

void PlayableDirector::SetTimeUpdateMode(TimeUpdateMode mode) {
  _updateMode = mode;
  if (_graph) _graph->SetTimeUpdateMode(mode);
}

double PlayableDirector::GetDuration() const { return GetTimeline() ? GetTimeline()->GetDuration() : 0; }

double PlayableDirector::GetTime() const { return _graph ? _graph->GetRoot()->GetTime() : 0; }

void PlayableDirector::SetTime(double time) {
  if (!EnsureGraph()) return;
  // A root that is done doesn't move, so it would stick at the new time, and Wrap would take it
  // for ended.
  _graph->GetRoot()->SetIsDone(false);
  _graph->GetRoot()->SetTime(time);
}

bool PlayableDirector::IsPlaying() const { return _graph && _graph->IsPlaying() && _graph->GetRoot()->IsPlaying(); }

void PlayableDirector::Play() {
  if (!EnsureGraph()) return;
  // Only a play after a stop goes to the initial time, even over a SetTime made in between; after
  // a pause it goes on from where it was.
  if (std::exchange(_isStopped, false)) SetTime(_initialTime);
  _graph->GetRoot()->Play();
  _graph->Play();
}

void PlayableDirector::Pause() {
  if (_graph) _graph->GetRoot()->Pause();
}

void PlayableDirector::Stop() {
  // Set before the handlers run, so a second stop raises nothing and a handler that plays begins
  // anew.
  const bool wasStopped = std::exchange(_isStopped, true);
  if (_graph) _graph->Stop();
  if (!wasStopped) Stopped.RaiseThrough(Barrier);
}

void PlayableDirector::Evaluate() {
  if (EnsureGraph()) _graph->Evaluate();
}

void PlayableDirector::RebuildGraph() {
  if (_graph) _graph->Destroy();
  _isStopped = true;
  if (!GetTimeline()) return;

  _graph = PlayableGraph::Create(GetTimeline(), _timeline, GetOwner());
  _graph->SetTimeUpdateMode(_updateMode);
  // Must come after the timeline's root, as roots are processed in the order in which they were
  // added.
  _graph->Add<Wrapper>(this);
  for (Ref<INotificationReceiver> receiver : GetComponents<INotificationReceiver>())
    _graph->AddMarkerReceiver(receiver);
}

bool PlayableDirector::EnsureGraph() {
  if (!_graph) RebuildGraph();
  return static_cast<bool>(_graph);
}

void PlayableDirector::Wrap() {
  if (!IsPlaying() || !_graph->GetRoot()->IsDone()) return;
  // The next frame then shows exactly 0. In a mode other than these two, the root stays at its
  // end.
  if (_wrapMode == WrapMode::Loop) SetTime(0);
  if (_wrapMode == WrapMode::None) Stop();
}

void PlayableDirector::Enabled() {
  if (_playOnAwake) Play();
}

void PlayableDirector::Destroyed() {
  if (_graph) _graph->Destroy();
}

REGISTER(PlayableDirector, &PlayableDirector::Play, &PlayableDirector::Pause, &PlayableDirector::Stop,
         &PlayableDirector::SetTime, &PlayableDirector::Evaluate)

}  // namespace Engine
