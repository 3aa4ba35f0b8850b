#include "game/screens/gameplay/GameplayStateCharacterTrayFTUE.h"

#include "game/media/timeline/TimelineDirector.h"

namespace Corvane::World {

void GameplayStateCharacterTrayFTUE::PlayCharacterTrayButtonWobbleTimeline() {
  _characterTrayButtonWobbleTimeline->GetPlayer()->PlayFromStart();
}

void GameplayStateCharacterTrayFTUE::StopCharacterTrayButtonWobbleTimeline() {
  _characterTrayButtonWobbleTimeline->GetPlayer()->Stop();
}

REGISTER(GameplayStateCharacterTrayFTUE)

}  // namespace Corvane::World
