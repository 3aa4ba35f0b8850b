/*
 * Registers the component together with its UpdateStatus, which raises OnChange.
 */
#include "game/media/timeline/BooleanUpdateComponent.h"

namespace Corvane::World {

REGISTER(BooleanUpdateComponent, &BooleanUpdateComponent::UpdateStatus)

}  // namespace Corvane::World
