/*
 * Builds a tree of mixers and clip inputs from a timeline, then drives it in two steps per frame.
 * PrepareFrame saves the current time in _frameTime and places mixers and clips; ProcessFrame then
 * tells markers up to that saved time, so it relies on PrepareFrame having run. Both use _markers,
 * which Build sorts, and _nextMarker, the index of the first marker still to be told.
 */
#include "engine/timeline/TimelinePlayable.h"

#include <algorithm>

#include "engine/timeline/PlayableGraph.h"

namespace Engine {

void TimelinePlayable::Build(const TimelineAsset& timeline) {
  SetDuration(timeline.GetDuration());
  for (const Ref<TrackAsset>& track : timeline.GetOutputTracks()) {
    if (track->IsMuted()) continue;
    AddInput(BuildTrack(track));
    // The input must be added first: after the first unmuted track the count is 1, so its output
    // gets index 0.
    AddMarkers(*track, GetGraph()->AddOutput(track, this, GetInputCount() - 1));
  }
  // The binary search and the loops that stop early need this order. Being stable, it keeps
  // markers of equal time in the order of their tracks.
  std::ranges::stable_sort(_markers, {}, &PlacedMarker::Time);
}

Ref<Playable> TimelinePlayable::BuildTrack(Ref<TrackAsset> track) {
  const Ref<Playable> layers = track->CreateLayerMixer(GetGraph(), GetGraph()->GetOwner());
  if (!layers) return BuildLayer(track);

  _mixers.push_back(layers.Get());
  layers->AddInput(BuildLayer(track));
  // The track's own clips are input 0. Muted layers get no input, so an input's index can differ
  // from the layer's index among the child tracks.
  for (const Ref<TrackAsset>& layer : track->GetChildTracks()) {
    if (!layer->IsMuted()) layers->AddInput(BuildLayer(layer));
  }
  return layers;
}

Ref<Playable> TimelinePlayable::BuildLayer(Ref<TrackAsset> layer) {
  const Ref<PlayableGraph> graph = GetGraph();
  const Ref<Playable> mixer = layer->CreateTrackMixer(graph, graph->GetOwner());
  _mixers.push_back(&*mixer);
  for (const Shared<TimelineClip>& clip : layer->GetClips()) {
    const Ref<Playable> input = layer->CreateClipPlayable(graph, graph->GetOwner(), clip);
    input->SetDuration(clip->GetDuration());
    // Weight 0 and inactive until the first PrepareFrame places it from its sample.
    input->Place(0, 0, false);
    mixer->AddInput(input);
    _clips.push_back({clip, input.Get()});
  }
  return mixer;
}

void TimelinePlayable::AddMarkers(const TrackAsset& track, Ref<PlayableOutput> output) {
  for (const Ref<Marker>& marker : track.GetMarkers()) _markers.push_back({marker->GetTime(), marker, output});
  for (const Ref<TrackAsset>& layer : track.GetChildTracks()) {
    if (!layer->IsMuted()) AddMarkers(*layer, output);
  }
}

void TimelinePlayable::PrepareFrame(const FrameData& frame) {
  _frameTime = GetTime();
  const double time = FindShownTime(frame);
  for (Playable* mixer : _mixers) mixer->Place(time, 1, true);
  for (const auto& [clip, input] : _clips) {
    const TimelineClip::Sample sample = clip->SampleAt(time, time >= GetDuration());
    input->Place(sample.Time, sample.Weight, sample.IsActive);
  }
}

// Holds the picture at a halting marker that this frame steps over. With such a marker at 2.0 and
// a frame time of 2.3 the clips are shown at 2.0, while _frameTime stays 2.3 so that TellMarkers
// still reaches the marker.
double TimelinePlayable::FindShownTime(const FrameData& frame) const {
  if (frame.IsSeek || !frame.IsPlaying || !GetGraph()->IsPlaying()) return _frameTime;
  for (size_t i = _nextMarker; i < _markers.size() && _markers[i].Time < _frameTime; ++i) {
    if (_markers[i].Asset->CanHalt() && _markers[i].Output->GetSource()) return _markers[i].Time;
  }
  return _frameTime;
}

size_t TimelinePlayable::FindMarkerFrom(double time) const {
  return std::ranges::lower_bound(_markers, time, {}, &PlacedMarker::Time) - _markers.begin();
}

void TimelinePlayable::ProcessFrame(const FrameData& frame, Ref<Object>) {
  if (frame.IsPlaying && GetGraph()->IsPlaying()) return TellMarkers(frame);

  // While it is only paused, what it has passed is still to be told.
  if (frame.IsPlaying || (IsDone() && IsPlaying())) {
    _reachedTime = _frameTime;
    _nextMarker = FindMarkerFrom(_frameTime);
  }
}

void TimelinePlayable::TellMarkers(const FrameData& frame) {
  const double time = _frameTime;
  // A play that starts where the last one stopped goes on with it; any other has jumped there from the beginning.
  const bool goesOn = _isStarting && time == _stopTime;
  if (std::exchange(_isStarting, false)) {
    // The smaller index keeps markers left untold: with markers at 1, 2 and 3, a stop at 3 after
    // only the first was told gives min(1, 2) = 1.
    _nextMarker = goesOn ? std::min(_nextMarker, FindMarkerFrom(time)) : 0;
  } else if (time < _reachedTime) {
    _nextMarker = FindMarkerFrom(time);
  }

  const Ref<PlayableGraph> graph = GetGraph();
  const unsigned revision = graph->GetRevision();
  const bool hadJumped = WasTimeSet();
  while (_nextMarker < _markers.size() && _markers[_nextMarker].Time <= time) {
    const PlacedMarker& marker = _markers[_nextMarker++];
    // A seek to 5 tells a marker at 3 only if it is retroactive, but one at exactly 5 regardless.
    const bool wasJumpedOver = frame.IsSeek && !goesOn && marker.Time < time;
    if (!marker.Output->GetSource() || (wasJumpedOver && !marker.Asset->IsRetroactive())) continue;

    // A receiver that sets the time to that of its marker has not gone back, and so is not told again.
    _reachedTime = marker.Time;
    marker.Output->Notify(this, marker.Asset);
    // The receiver may have changed the graph or set the time, which makes this loop's time stale.
    // The graph is tested first, so nothing more is read once it is gone.
    if (!graph || graph->GetRevision() != revision || WasTimeSet() != hadJumped) return;
  }
  _reachedTime = time;
}

}  // namespace Engine
