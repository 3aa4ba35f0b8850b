/*
 * Registers MudMachineVFXHolder, which adds no behaviour to PropTag.
 */
#include "game/Gameplay/Tags/MudMachine/MudMachineVFXHolder.h"

namespace Corvane::World {

REGISTER(MudMachineVFXHolder)

}  // namespace Corvane::World
