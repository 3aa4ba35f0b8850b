#pragma once

#include "game/Gameplay/surfaces/PropParent.h"

namespace Corvane::World {

/// Whether a surface is the ground, or one like it, such as the floor of a train.
bool IsFloor(Ref<PropParent> surface);

/// Where a prop comes to rest that is let go above that point of a surface: there, or beside it, as long as enough of
/// it shows; else on its foot on the ground before whatever would hide it.
FallTarget FindPlaceInSight(Ref<PropComponent> prop, Ref<PropParent> surface, Vector3 point);

/// The same for a point of the ground. Where it is too crowded, most of it shows there.
Vector3 FindPlaceInSight(Ref<PropComponent> prop, Vector3 point);

}  // namespace Corvane::World
