#pragma once

// What a location hands to the screens that open over it.

#include "engine/core/Ref.h"
#include "game/states/StateData.h"

namespace Corvane::World {

class GameplaySession;
class GameplayState;
class PlayerTouchManager;
class PropComponent;

// The machine remembers payloads after their screens have gone, so they hold the session weakly.

struct CharacterTrayStateData : StateData {
  Ref<PropComponent> CharacterTray;
  Weak<World::GameplaySession> GameplaySession;
  Ref<PlayerTouchManager> TouchManager;
  Ref<World::GameplayState> GameplayState;
};

struct BuilderStateData : StateData {
  Weak<World::GameplaySession> GameplaySession;
  Ref<PlayerTouchManager> TouchManager;
};

}  // namespace Corvane::World
