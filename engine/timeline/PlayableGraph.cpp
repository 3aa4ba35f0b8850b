/*
 * Builds a timeline's graph, drives it from a clock and tells its playables what happens. A tick
 * turns the clock into a delta, Evaluate moves the roots by it, and EvaluateRoot syncs, prepares
 * and processes the tracks below them. Handlers may stop, evaluate or destroy the graph from
 * within these calls, so Stop and Evaluate raise a revision, and work begun under an older one
 * breaks off.
 */
#include "engine/timeline/PlayableGraph.h"

#include "engine/audio/Audio.h"
#include "engine/core/Clock.h"
#include "engine/core/Frame.h"
#include "engine/core/Log.h"
#include "engine/graphics/SlowMotion.h"
#include "engine/timeline/TimelineAsset.h"
#include "engine/timeline/TimelinePlayable.h"

namespace Engine {
namespace {

// Destroyed graphs leave null entries, which TickAll removes after its round.
std::vector<Ref<PlayableGraph>> allGraphs;

}  // namespace

Ref<PlayableGraph> PlayableGraph::Create(Ref<TimelineAsset> timeline, Shared<IReferenceResolver> resolver,
                                         Ref<SceneObject> owner) {
  std::string name = timeline->GetName();
  const Ref<PlayableGraph> graph = allGraphs.emplace_back(new PlayableGraph);
  graph->_name = std::move(name);
  graph->_timeline = timeline;
  graph->_resolver = resolver;
  graph->_owner = owner;
  try {
    graph->Add<TimelinePlayable>()->Build(*timeline);
    // Works on the outputs present by now, so it has to follow Build.
    graph->UpdateBindings(*resolver);
  } catch (...) {
    // The graph is in the list already, and a half-built one would otherwise live on there.
    graph->Destroy();
    throw;
  }
  return graph;
}

void PlayableGraph::Destroy() {
  // Handlers called below may destroy it again; the mark also keeps Play and Evaluate from
  // reviving it.
  if (std::exchange(_isEnding, true)) return;
  Stop();
  for (Playable* root : _roots) root->TellDestroyed();
  for (const Ref<PlayableOutput>& output : _outputs) output->Retire();
  Retire();
}

void PlayableGraph::SetTimeUpdateMode(TimeUpdateMode mode) {
  _timeUpdateMode = mode;
  // Audio deltas count from here, not from a reading made in another mode or before a stop.
  if (mode == TimeUpdateMode::AudioClock) _lastAudioTime = Audio::GetTime();
}

void PlayableGraph::Adopt(Playable& playable) {
  playable._graph = this;
  _roots.push_back(&playable);
  Barrier([&] { playable.Created(); });
}

Ref<Playable> PlayableGraph::GetRoot(int index) const {
  const int count = static_cast<int>(_roots.size());
  if (index < 0 || index >= count) ThrowOutOfRange(index, count);
  return _roots[index];
}

// Outputs

Ref<PlayableOutput> PlayableGraph::AddOutput(Ref<TrackAsset> track, Ref<Playable> source, int port) {
  return _outputs.emplace_back(new PlayableOutput(track, source, port));
}

Ref<PlayableOutput> PlayableGraph::FindOutput(Ref<TrackAsset> track) const {
  for (const Ref<PlayableOutput>& output : _outputs) {
    if (output->GetTrack() == track) return output;
  }
  return nullptr;
}

void PlayableGraph::UpdateBindings(const IReferenceResolver& resolver) {
  for (const Ref<PlayableOutput>& output : _outputs) {
    const Ref<Object> bound = resolver.GetGenericBinding(output->GetTrack());
    if (!bound) continue;
    output->SetBoundObject(bound);
    output->AddReceiver(bound.As<INotificationReceiver>());
  }
}

void PlayableGraph::AddMarkerReceiver(Ref<INotificationReceiver> receiver) {
  for (const Ref<PlayableOutput>& output : _outputs) {
    if (output->GetTrack().As<MarkerTrack>()) output->AddReceiver(receiver);
  }
}

// Playing

void PlayableGraph::Play() {
  if (_isPlaying || _isEnding) return;
  _isPlaying = true;
  SetTimeUpdateMode(_timeUpdateMode);
  // The first frame shows the present time: at 1.5, a delta of 0.1 still shows 1.5, and the next
  // such delta 1.6.
  for (Playable* root : _roots) root->_wasTimeSet = true;
  Begin();
}

void PlayableGraph::Begin() {
  // Comes first, since TellStarted calls nobody in a graph that hasn't begun.
  _hasBegun = true;
  for (Playable* root : _roots) root->TellStarted();
  for (Playable* root : _roots) {
    if (_hasBegun && root->_isPlaying) root->TellPlaying();
  }
}

void PlayableGraph::Stop() {
  if (!_hasBegun) return;
  // Cleared before anyone is told, as TellStopped calls nobody while the graph has begun.
  _isPlaying = _hasBegun = false;
  ++_revision;
  for (Playable* root : _roots) root->TellPaused();
  for (Playable* root : _roots) root->TellStopped();
}

void PlayableGraph::Evaluate(float deltaTime) {
  if (_isEnding || !_timeline) return;
  if (!_hasBegun) Begin();
  if (!_hasBegun) return;

  const unsigned revision = ++_revision;
  // The roots have all moved before a frame handler of the first can look at the others.
  for (Playable* root : _roots) root->Advance(deltaTime);
  // By index, since handlers may add roots.
  for (size_t i = 0; i < _roots.size() && revision == GetRevision(); ++i) EvaluateRoot(*_roots[i], revision);
}

void PlayableGraph::EvaluateRoot(Playable& root, unsigned revision) {
  // A copy, since evaluating again from a handler would overwrite it.
  const FrameData frame = root._frame;
  const auto forEachTrack = [&](auto visit) {
    for (const Ref<PlayableOutput>& output : _outputs) {
      if (revision != GetRevision()) return;
      if (output->GetPort() < root.GetInputCount()) visit(*root._inputs[output->GetPort()], *output);
    }
  };
  const auto isFed = [&](const PlayableOutput& output) { return output.GetSource() == &root; };

  Barrier([&] { root.PrepareFrame(frame); });
  // Apart from the frame's work, so that a clip that stops the graph leaves the last picture whole.
  forEachTrack([&](Playable& track, PlayableOutput& output) {
    track.Sync(frame.IsPlaying && root._hasHeardPlaying && isFed(output));
  });
  forEachTrack([&](Playable& track, PlayableOutput& output) {
    if (isFed(output)) Prepare(track, frame, revision);
  });
  forEachTrack([&](Playable& track, PlayableOutput& output) {
    if (isFed(output)) Process(track, frame, output.GetBoundObject(), revision);
  });
  if (revision == GetRevision()) Barrier([&] { root.ProcessFrame(frame, nullptr); });
}

// Goes from a node to its inputs, the reverse of Process. An inactive node shuts out what lies
// below it.
void PlayableGraph::Prepare(Playable& playable, const FrameData& frame, unsigned revision) {
  if (!playable._isActive || revision != GetRevision()) return;
  Barrier([&] { playable.PrepareFrame(frame); });
  for (Playable* input : playable._inputs) Prepare(*input, frame, revision);
}

void PlayableGraph::Process(Playable& playable, const FrameData& frame, Ref<Object> bound, unsigned revision) {
  if (!playable._isActive) return;
  for (Playable* input : playable._inputs) Process(*input, frame, bound, revision);
  // Tested after the inputs, whose handlers may have stopped the graph.
  if (revision == GetRevision()) Barrier([&] { playable.ProcessFrame(frame, bound); });
}

// The frame

void PlayableGraph::Tick() {
  // An owner that was never active ends without a word to its components.
  if (!_timeline || (_owner.IsSet() && !_owner)) return Destroy();
  // A graph begun by Evaluate alone isn't playing, and moves only when its caller says so.
  if (!_isPlaying) return;

  switch (_timeUpdateMode) {
    case TimeUpdateMode::AudioClock: {
      // Readings of 10 and then 10.25 give a delta of 0.25.
      const double last = std::exchange(_lastAudioTime, Audio::GetTime());
      return Evaluate(static_cast<float>(_lastAudioTime - last));
    }
    case TimeUpdateMode::GameTime:
      _timeSinceStep += Clock::GetDeltaTime();
      // The time is kept until a step is due: three frames of 0.02, of which only the last is due,
      // give one evaluation of 0.06.
      if (_timeline->MovesInSteps() && !SlowMotion::IsStepDue()) return;
      return Evaluate(std::exchange(_timeSinceStep, 0.0f));
    case TimeUpdateMode::UnscaledGameTime:
      return Evaluate(Clock::GetUnscaledDeltaTime());
    case TimeUpdateMode::Manual:
      return;
  }
}

void PlayableGraph::TickAll() {
  // By index: what a signal makes and plays shows its first frame in this one.
  for (size_t i = 0; i < allGraphs.size(); ++i) {
    // Holds its own reference, because graphs made during the tick may move the list's storage.
    if (const Ref<PlayableGraph> graph = allGraphs[i]) graph->Tick();
  }
  std::erase(allGraphs, nullptr);
}

void PlayableGraph::Reset() {
  // The list is emptied first, so a graph made by a handler can't disturb the loop.
  for (const Ref<PlayableGraph>& graph : std::exchange(allGraphs, {})) {
    if (graph) graph->Destroy();
  }
}

FRAME_STEP(Timelines, &PlayableGraph::TickAll)
ON_RESET(Scene, &PlayableGraph::Reset)

}  // namespace Engine
