#pragma once

#include <algorithm>

#include "game/media/timeline/tracks/TrackBases.h"

namespace Corvane::World {

/// A mixer that is told of the markers of one class on its own track.
template <class OwnMarker>
class MarkerMixer : public MixerBehaviourBase, public INotificationReceiver {
 public:
  void OnNotify(Ref<Playable>, Ref<Marker> marker) override {
    // The layers of a track share its output.
    const Ref<OwnMarker> own = marker.As<OwnMarker>();
    if (own && std::ranges::count(Track->GetMarkers(), marker) > 0) Reach(*own);
  }

 protected:
  virtual void Reach(const OwnMarker& marker) = 0;

  void GraphStarted() override {
    MixerBehaviourBase::GraphStarted();
    if (const Ref<PlayableOutput> output = GetGraph()->FindOutput(Track->GetOutputTrack())) output->AddReceiver(this);
  }
};

}  // namespace Corvane::World
