#pragma once

#include "game/Gameplay/props/PropComponent.h"

namespace Corvane::World {

/// Brings forward what a stored world, or new furniture, holds out of sight behind things that fingers don't move, or
/// within them. What is behind a curtain or a door waits there until that is opened.
void BringHiddenPropsForward(Ref<PropComponent> map);

}  // namespace Corvane::World
