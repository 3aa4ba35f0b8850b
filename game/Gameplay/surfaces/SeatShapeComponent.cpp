#include "game/Gameplay/surfaces/SeatShapeComponent.h"

namespace Corvane::World {

REGISTER(SeatShapeComponent)

}  // namespace Corvane::World
