#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Engine {
class Collider;
}

namespace Corvane::World {

/// What a prop does when a character lets go of it for good, as of a balloon.
class ReleaseActionComponent : public PropTag {
 public:
  void Release();

 private:
  bool _addToGroundOnRelease = false;  // where it is, and in front of all that stands there
  bool _disableSaveOnRelease = false;
  List<Ref<Collider>> _collidersToDisable;
  AuthoredEvent<> _releaseAction;

  FIELDS(PropTag, _addToGroundOnRelease, _disableSaveOnRelease, _collidersToDisable, _releaseAction)
};

}  // namespace Corvane::World
