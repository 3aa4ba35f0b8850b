#pragma once

#include "engine/core/Enum.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// What kind of place a surface is to a character: how it is shown there, and what it can do.
ENUM(ParentVisualType, Default, Seat, Pool, BedRight, Toilet, Levitate, BedLeft, BedUp, Hanger, DeepWater, Jumping,
     Hopscotch, Submerge, HandHang);

}  // namespace Corvane::World
