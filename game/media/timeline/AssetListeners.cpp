// What a timeline says through an asset reaches everybody who refers to it. These let content answer, so that the
// timeline of one prop, or of the day, can move things that it doesn't know.

#include "engine/core/WhileAlive.h"
#include "engine/graphics/Sprite.h"
#include "engine/scene/Component.h"
#include "game/media/timeline/tracks/EventsTrack.h"
#include "game/media/timeline/tracks/TweenValueTrack.h"

namespace Corvane::World {

/// Hears an event while it is enabled.
template <class Config, class... Values>
class EventListenerOf : public Component {
  void Enabled() override {
    _listening = _event->eventTrigger.Add(
        this, [this](const auto&... arguments) { _onRaised.Raise(static_cast<Values>(Hear(arguments))...); });
  }
  void Disabled() override { _listening.Disconnect(); }

  template <class Value>
  static const Value& Hear(const Value& argument) {
    return argument;
  }
  static Ref<Sprite> Hear(const Ref<Object>& picture) { return picture.As<Sprite>(); }

  Ref<Config> _event;
  AuthoredEvent<Values...> _onRaised;

  Connection _listening;

  TEMPLATE_FIELDS(Component, _event, _onRaised)
};

class EventListener : public EventListenerOf<EventConfig> {
  FIELDS(EventListenerOf)
};

class IntEventListener : public EventListenerOf<EventIntConfig, int> {
  FIELDS(EventListenerOf)
};

class FloatEventListener : public EventListenerOf<EventFloatConfig, float> {
  FIELDS(EventListenerOf)
};

class StringEventListener : public EventListenerOf<EventStringConfig, std::string> {
  FIELDS(EventListenerOf)
};

/// Of an event whose object is a picture.
class SpriteEventListener : public EventListenerOf<EventObjectConfig, Ref<Sprite>> {
  FIELDS(EventListenerOf)
};

/// Hears each value that a timeline gives the asset. Of several, only the one that was enabled last does.
template <class Track, class Value>
class TweenListenerOf : public Component {
  void Enabled() override {
    // Never cleared: the next place may be listening before this one goes.
    _track->SetUpdateDelegate(WhileAlive(this, [this](Value value) {
      if (IsEnabled()) _onMoved.Raise(value);
    }));
  }

  Ref<Track> _track;
  AuthoredEvent<Value> _onMoved;

  TEMPLATE_FIELDS(Component, _track, _onMoved)
};

class ColorTweenListener : public TweenListenerOf<ColorTweenTrack, Color> {
  FIELDS(TweenListenerOf)
};

class Vector2TweenListener : public TweenListenerOf<Vector2TweenTrack, Vector2> {
  FIELDS(TweenListenerOf)
};

class Vector3TweenListener : public TweenListenerOf<Vector3TweenTrack, Vector3> {
  FIELDS(TweenListenerOf)
};

REGISTER(EventListener)
REGISTER(IntEventListener)
REGISTER(FloatEventListener)
REGISTER(StringEventListener)
REGISTER(SpriteEventListener)
REGISTER(ColorTweenListener)
REGISTER(Vector2TweenListener)
REGISTER(Vector3TweenListener)

}  // namespace Corvane::World
