#pragma once

#include "game/Gameplay/props/PropComponent.h"

namespace Corvane::World {

/// Brings forward what a stored world, or new furniture, holds out of sight behind things that fingers don't move, or
/// within them. What is behind a curtain or a door waits there until that is opened. With a new piece only what is near
/// it counts. That may be a car, too, behind which the furniture keeps what is on it until a finger moves the car.
void BringHiddenPropsForward(Ref<PropComponent> map, Ref<PropComponent> newPiece = nullptr);

}  // namespace Corvane::World
