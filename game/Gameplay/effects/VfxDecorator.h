#pragma once

#include "game/Gameplay/props/PropComponent.h"

namespace Corvane::World {

/// On the root of an effect: adapts it to the props that it is played for. What it did is undone when it is disabled.
class VfxDecorator : public Component {
 public:
  /// Those on the effect's own object, in their order.
  static void DecorateAll(Shared<GameplaySession> session, Ref<SceneObject> vfx, Ref<PropComponent> mainProp,
                          Ref<PropComponent> draggedProp);

  /// The main prop is the one that the effect is played for, the dragged one what was brought to it.
  virtual void Decorate(Shared<GameplaySession> session, Ref<SceneObject> vfx, Ref<PropComponent> mainProp,
                        Ref<PropComponent> draggedProp) = 0;

  FIELDS(Component)
};

}  // namespace Corvane::World
