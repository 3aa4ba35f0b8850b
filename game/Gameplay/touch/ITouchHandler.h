#pragma once

#include "engine/scene/Component.h"
#include "game/Gameplay/touch/TouchEventData.h"

namespace Engine {
class Renderer;
}

namespace Corvane::World {

/// A component that hears the fingers on the colliders of its object and below, for as long as it is enabled. All
/// handlers of one object hear a touch, the last one first.
class ITouchHandler {
 public:
  virtual ~ITouchHandler() = default;

  virtual Ref<Component> GetHandlerComponent() { return dynamic_cast<Component*>(this); }
  /// Whether it is reached also behind other things.
  virtual bool GetIgnoreSortingOrder() const { return false; }
  /// What tells how far in front it is, in place of the renderer beside the collider.
  virtual Ref<Renderer> GetOverrideSortingRenderer() const { return nullptr; }
  /// Whether, while it is disabled, the touch goes to the next enabled handler on its object or above.
  virtual bool GetSeekParentHandlerIfDisabled() const { return false; }
  /// While false, fingers go through its colliders to what lies behind.
  virtual bool CatchesTouches() const { return true; }
  /// Whether it leaves the finger to what moves its prop while somebody furnishes the place.
  virtual bool IsSilentInBuilder() const { return false; }

  virtual void OnPointerDown(Shared<TouchEventData> /*touch*/) {}
  /// In each frame in which a finger moves, once it has passed the drag threshold.
  virtual void OnDrag(Shared<TouchEventData> /*touch*/) {}
  /// The finger lifts inside the collider that it first hit, however late and also after a drag.
  virtual void OnPointerClick(Shared<TouchEventData> /*touch*/) {}
  /// After the click.
  virtual void OnPointerUp(Shared<TouchEventData> /*touch*/) {}
};

/// Passes the touches of its object on to the next handlers above, too.
class PropagateTouchEvent : public Component, public ITouchHandler {
  FIELDS(Component)
};

}  // namespace Corvane::World
