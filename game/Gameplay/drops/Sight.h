#pragma once

#include "game/Gameplay/props/PropComponent.h"

namespace Corvane::World {

/// Whether enough of a prop would be seen, and take a finger that is put on it, if it rested at that place of the
/// surface by its present attach point: a quarter of it, and less where it lies in something that is made to hold it.
bool IsInSight(Ref<PropComponent> prop, Ref<PropParent> surface, Vector3 place);

}  // namespace Corvane::World
