/*
 * Passes an event's trigger on to OnRaised while the component is enabled; Disabled cuts the
 * connection that Enabled made, so enabling it again doesn't answer twice.
 */
#include "engine/scene/Component.h"
#include "game/media/timeline/tracks/EventsTrack.h"

namespace Corvane::Showroom {

/// Answers an event that any timeline may raise.
class EventListener : public Component {
 protected:
  void Enabled() override {
    _listening = _event->eventTrigger.Add(this, [this] { OnRaised.Raise(); });
  }
  void Disabled() override { _listening.Disconnect(); }

 private:
  Ref<World::EventConfig> _event;
  AuthoredEvent<> OnRaised;

  Connection _listening;

  FIELDS(Component, _event, OnRaised)
};

REGISTER(EventListener)

}  // namespace Corvane::Showroom
