#include "game/Gameplay/props/DespawnTags.h"

#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/presentation/widgets/TimelineDirectorHelper.h"

namespace Corvane::World {

void AnimatedDespawnComponent::StartDespawn() {
  _helper->PlayFromStart();
  GetPropLifeTimeUtils()->DespawnWhenVfxCompleted(GetProp(), _helper->GetTimelineDirector());
}

REGISTER(DespawnSignalHandler, &DespawnSignalHandler::StartDespawn)
REGISTER(AnimatedDespawnComponent, &AnimatedDespawnComponent::StartDespawn)

}  // namespace Corvane::World
