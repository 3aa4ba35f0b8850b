#include "game/Gameplay/surfaces/GroundSurfaceComponent.h"

#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/PropParent.h"

namespace Corvane::World {

void GroundSurfaceComponent::OnInit(Shared<SavedProp>) { GetGameplaySession()->SetGroundSurface(_groundSurface); }

REGISTER(GroundSurfaceComponent)

}  // namespace Corvane::World
