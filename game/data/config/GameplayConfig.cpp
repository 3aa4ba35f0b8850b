/*
 * Registers the gameplay config and the records it is built from, and includes the types that its
 * header only declares.
 */
#include "game/data/config/GameplayConfig.h"

#include "game/data/builder/BuilderResources.h"
#include "game/data/props/CombinerRecipeList.h"
#include "game/media/audio/AudioEventData.h"

namespace Corvane::World {

REGISTER(MovableConfig)
REGISTER(CameraConfig)
REGISTER(OnDropDestroyerConfig)
REGISTER(PropTweensConfig)
REGISTER(PropSpawnerPoolConfig)
REGISTER(AudioConfig)
REGISTER(GameplayConfig)

}  // namespace Corvane::World
