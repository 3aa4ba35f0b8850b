#pragma once

#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// 1 stops the game, 2 slows it down, 3 makes it faster, 4 gives it its own pace again. Tab opens and closes the
/// developer menu. All of them rest while somebody types.
class KeyboardShortcuts : public Component {
 protected:
  void Update() override;

  FIELDS(Component)
};

}  // namespace Corvane::World
