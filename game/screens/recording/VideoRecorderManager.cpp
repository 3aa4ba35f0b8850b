#include "game/screens/recording/VideoRecorderManager.h"

namespace Corvane::World {

REGISTER(VideoRecorderManager)

}  // namespace Corvane::World
