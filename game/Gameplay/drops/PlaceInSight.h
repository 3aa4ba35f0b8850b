#pragma once

#include "engine/math/Vector.h"
#include "game/Gameplay/props/PropComponent.h"

namespace Corvane::World {

/// Where on the ground a prop comes to rest that is let go above `place`: there, or before what would leave too little of
/// it to sight and fingers. With a filter only such props count, and only if they hide all of it.
Vector3 FindPlaceInSight(Ref<PropComponent> prop, Vector3 place, const PropPredicate& canHide = nullptr);

/// Whether all of a prop would vanish behind the front of the furniture, such as a door or a curtain, or behind other
/// furniture before it, if it came to rest at that place of its surface.
bool IsOutOfSight(Ref<PropComponent> prop, Ref<PropParent> surface, Vector3 place);

/// On the ground before that furniture.
Vector3 FindPlaceBefore(Ref<PropComponent> prop, Ref<PropComponent> furniture);

/// Brings forward what a stored world, or new furniture, holds out of sight behind things that fingers don't move, or
/// within them.
void BringHiddenPropsForward(Ref<PropComponent> map);

}  // namespace Corvane::World
