#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

class TimelineDirectorHelper;

/// Marks a prop that leaves in its own way: a full pool tells it to go, and does nothing else.
class DespawnSignalHandler : public PropTag {
 public:
  AuthoredEvent<> OnDespawnSignalReceived;

  void StartDespawn() { OnDespawnSignalReceived.Raise(); }

  FIELDS(PropTag, OnDespawnSignalReceived)
};

/// Plays a timeline, and despawns its prop at the end of it.
class AnimatedDespawnComponent : public PropTag {
 public:
  void StartDespawn();

 private:
  Ref<TimelineDirectorHelper> _helper;

  FIELDS(PropTag, _helper)
};

}  // namespace Corvane::World
