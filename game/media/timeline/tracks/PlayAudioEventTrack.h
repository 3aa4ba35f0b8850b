#pragma once

#include "engine/scene/Transform.h"
#include "game/media/audio/AudioEventData.h"
#include "game/media/timeline/tracks/TrackBases.h"

namespace Corvane::World {

/// What the two kinds of sound clips have in common. A trigger starts its sound once, which then plays out; any other
/// sounds while playback is inside it, as loud as its weight. Nobody hears that of an object that is switched off, as
/// what people hold in the shut tray.
class AudioEventClipBase : public TimelineClipBase {
 public:
  bool isTrigger = true;
  bool stopWithTimeline = false;

 protected:
  Ref<PlayableBehaviourBase> CreateScriptPlayable(Ref<PlayableGraph> graph) override;
  virtual Ref<AudioEventData> FindEvent(Ref<PlayableGraph> graph) const = 0;

  FIELDS(TimelineClipBase, isTrigger, stopWithTimeline)
};

class PlayAudioEventClip : public AudioEventClipBase {
 public:
  /// That of the event's longest clip.
  double GetNaturalDuration() const override;

 private:
  Ref<AudioEventData> FindEvent(Ref<PlayableGraph>) const override { return _eventData; }

  Ref<AudioEventData> _eventData;

  FIELDS(AudioEventClipBase, _eventData)
};

/// Leaves the choice of the event to the director.
class PlayExposedAudioEventClip : public AudioEventClipBase {
 private:
  Ref<AudioEventData> FindEvent(Ref<PlayableGraph> graph) const override;

  ExposedReference<AudioEventData> exposedAudioEvent;

  FIELDS(AudioEventClipBase, exposedAudioEvent)
};

/// Plays audio events. They follow the bound transform, if there is one.
class PlayAudioEventTrack : public TrackOf<Transform, AudioEventClipBase, PlayAudioEventClip> {
 public:
  Ref<Playable> CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject> owner) override;

  FIELDS(TrackAssetBase)
};

}  // namespace Corvane::World
