#pragma once

#include <vector>

#include "engine/timeline/PlayableOutput.h"
#include "engine/timeline/TimelineAsset.h"

namespace Engine {

/// The root of a timeline's graph. It gives the clips their times and weights, and tells of markers once the frame
/// that reaches them is shown.
class TimelinePlayable : public Playable {
 public:
  /// Makes an input and an output for each track.
  void Build(const TimelineAsset& timeline);

 protected:
  void GraphStarted() override { _isStarting = true; }
  void GraphStopped() override { _stopTime = _frameTime; }
  void PrepareFrame(const FrameData& frame) override;
  void ProcessFrame(const FrameData& frame, Ref<Object> bound) override;

 private:
  struct PlacedClip {
    Shared<TimelineClip> Clip;
    Playable* Input;
  };

  struct PlacedMarker {
    double Time;
    Ref<Marker> Asset;
    Ref<PlayableOutput> Output;
  };

  Ref<Playable> BuildTrack(Ref<TrackAsset> track);
  Ref<Playable> BuildLayer(Ref<TrackAsset> layer);
  void AddMarkers(const TrackAsset& track, Ref<PlayableOutput> output);

  double FindShownTime(const FrameData& frame) const;
  /// Of the first marker at or behind this time.
  size_t FindMarkerFrom(double time) const;
  void TellMarkers(const FrameData& frame);

  std::vector<Playable*> _mixers;
  std::vector<PlacedClip> _clips;
  std::vector<PlacedMarker> _markers;  // in the order of time

  double _frameTime = 0;  // the time as this frame began; a track may set another
  size_t _nextMarker = 0;
  double _reachedTime = 0;  // how far markers have been told
  double _stopTime = 0;
  bool _isStarting = false;
};

}  // namespace Engine
