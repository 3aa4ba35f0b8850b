#pragma once

#include "engine/types/AuthoredEvent.h"
#include "game/media/timeline/tracks/TrackBases.h"

namespace Corvane::World {

class EventsTrackClip;

/// An event that is an asset: timelines raise it, and whoever refers to it can listen.
class EventBaseConfig : public Asset {
 public:
  /// With the clip's parameter of the event's kind.
  virtual void Trigger(const EventsTrackClip& clip) const = 0;

  FIELDS(Asset)
};

/// Raises an event once each time that playback enters it.
class EventsTrackClip : public TimelineClipBase {
 public:
  Ref<EventBaseConfig> trackEvent;
  int intParam = 0;
  float floatParam = 0;
  Ref<Object> objectParam;
  std::string stringParam;

 protected:
  Ref<PlayableBehaviourBase> CreateScriptPlayable(Ref<PlayableGraph> graph) override;

  FIELDS(TimelineClipBase, trackEvent, intParam, floatParam, objectParam, stringParam)
};

class EventsTrack : public TrackOf<Object, EventsTrackClip> {
 public:
  Ref<Playable> CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject> owner) override;

  FIELDS(TrackAssetBase)
};

/// An event whose arguments are these parameters of the clip.
template <auto... Parameters>
class EventConfigOf : public EventBaseConfig {
 public:
  AuthoredEvent<std::decay_t<decltype(std::declval<EventsTrackClip>().*Parameters)>...> eventTrigger;

  void Trigger([[maybe_unused]] const EventsTrackClip& clip) const override {
    eventTrigger.RaiseEachAlone(clip.*Parameters...);
  }

  TEMPLATE_FIELDS(EventBaseConfig, eventTrigger)
};

class EventConfig : public EventConfigOf<> {
  FIELDS(EventConfigOf)
};

class EventFloatConfig : public EventConfigOf<&EventsTrackClip::floatParam> {
  FIELDS(EventConfigOf)
};

class EventIntConfig : public EventConfigOf<&EventsTrackClip::intParam> {
  FIELDS(EventConfigOf)
};

class EventObjectConfig : public EventConfigOf<&EventsTrackClip::objectParam> {
  FIELDS(EventConfigOf)
};

class EventStringConfig : public EventConfigOf<&EventsTrackClip::stringParam> {
  FIELDS(EventConfigOf)
};

}  // namespace Corvane::World
