#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

/// The tag under whose id a prop's mud, foam or stink is saved.
class MudMachineVFXHolder : public PropTag {
  FIELDS(PropTag)
};

}  // namespace Corvane::World
