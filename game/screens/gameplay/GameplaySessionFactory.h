#pragma once

#include "engine/core/Ref.h"
#include "engine/core/Shared.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {
class AssetLoader;
}

namespace Corvane::World {

class GameplaySession;
class PlayerTouchManager;

/// How every screen that shows props makes its session.
class GameplaySessionFactory {
 public:
  /// A preview has no touch manager.
  static Shared<GameplaySession> New(Shared<AssetLoader> assetLoader, Ref<PlayerTouchManager> touchManager);
};

}  // namespace Corvane::World
