#include "game/Gameplay/props/PropComponent.h"
#include "game/Gameplay/touch/MovableComponent.h"

namespace Corvane::World {

/// Stands beside the answer of a head or a tail to taps: by that part too a finger carries the whole prop.
class CarriedByPartComponent : public Component, public ITouchHandler {
  void OnPointerDown(Shared<TouchEventData> touch) override {
    if (const Ref<MovableComponent> whole = FindWhole()) whole->OnPointerDown(touch);
  }
  void OnDrag(Shared<TouchEventData> touch) override {
    if (const Ref<MovableComponent> whole = FindWhole()) whole->OnDrag(touch);
  }
  void OnPointerUp(Shared<TouchEventData> touch) override {
    if (const Ref<MovableComponent> whole = FindWhole()) whole->OnPointerUp(touch);
  }

  /// None while it may not be moved.
  Ref<MovableComponent> FindWhole() const {
    const Ref<MovableComponent> movable = GetComponentInParent<PropComponent>()->GetMovableComponent();
    return movable && movable->IsEnabled() ? movable : nullptr;
  }

  FIELDS(Component)
};

REGISTER(CarriedByPartComponent)

}  // namespace Corvane::World
