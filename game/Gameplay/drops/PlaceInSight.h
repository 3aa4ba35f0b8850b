#pragma once

#include "engine/math/Vector.h"
#include "game/Gameplay/props/PropComponent.h"

namespace Corvane::World {

/// Where on the ground a prop comes to rest that is let go above `place`: there, or before what would hide all of it
/// from sight and fingers. With a filter only such props count as hiding it.
Vector3 FindPlaceInSight(Ref<PropComponent> prop, Vector3 place, const PropPredicate& canHide = nullptr);

/// Brings forward what a stored world holds behind things that nobody can move.
void BringHiddenPropsForward(Ref<PropParent> ground);

}  // namespace Corvane::World
