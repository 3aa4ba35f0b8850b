#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

/// Names the surface that takes what falls past all others, where the map names none: in the world of an activity.
class GroundSurfaceComponent : public PropTag {
 protected:
  void OnInit(Shared<SavedProp> savedProp) override;

 private:
  Ref<PropParent> _groundSurface;

  FIELDS(PropTag, _groundSurface)
};

}  // namespace Corvane::World
