#pragma once

#include "engine/core/List.h"
#include "engine/core/Ref.h"
#include "engine/core/Shared.h"
#include "engine/input/Input.h"
#include "engine/math/Vector.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Collider;
class SceneObject;
}  // namespace Engine

namespace Corvane::World {

class ITouchHandler;

/// One finger, in pixels of the screen.
struct PointerData {
  int PointerId = 0;
  Vector2 StartPosition;
  Vector2 Position;
  Vector2 Delta;          // since the last frame
  bool Dragging = false;  // from the moment that it has passed the drag threshold
  TouchPhase Phase = TouchPhase::Began;
};

/// One finger on one touched object, from going down to lifting. A handler may keep it, and tell fingers apart by it.
class TouchEventData {
 public:
  TouchEventData(Shared<PointerData> pointer, Vector3 worldPosition, Ref<SceneObject> handlerObject = nullptr,
                 Ref<Collider> collider = nullptr, List<Ref<ITouchHandler>> handlers = {}, int sortingOrder = 0)
      : _pointerData(std::move(pointer)),
        _initialWorldPosition(worldPosition),
        _currentWorldPosition(worldPosition),
        _initialObject(handlerObject),
        _initialCollider2D(collider),
        _eventHandlers(std::move(handlers)),
        _sortingOrder(sortingOrder) {}

  int GetPointerId() const { return _pointerData->PointerId; }
  Vector2 GetPosition() const { return _pointerData->Position; }
  Vector2 GetDelta() const { return _pointerData->Delta; }
  bool IsDragging() const { return _pointerData->Dragging; }
  /// Ended once the player has lifted it, canceled when it was lost or the game has lifted it.
  TouchPhase GetPhase() const { return _pointerData->Phase; }

  Vector3 GetInitialWorldPosition() const { return _initialWorldPosition; }
  Vector3 GetCurrentWorldPosition() const { return _currentWorldPosition; }
  void SetCurrentWorldPosition(Vector3 position) { _currentWorldPosition = position; }
  /// The object of the handler, and the collider that was hit.
  Ref<SceneObject> GetInitialObject() const { return _initialObject; }
  void SetInitialObject(Ref<SceneObject> object) { _initialObject = object; }
  Ref<Collider> GetInitialCollider2D() const { return _initialCollider2D; }
  const ReadOnlyList<Ref<ITouchHandler>>& GetEventHandlers() const { return _eventHandlers; }
  /// Hands the finger on. The other handlers on that one's object keep hearing the touch, those elsewhere no longer.
  void ReplaceEventHandler(Ref<ITouchHandler> fromHandler, Ref<ITouchHandler> toHandler);
  /// Its rank among the touches of its finger: 0 is what lies in front.
  int GetSortingOrder() const { return _sortingOrder; }

 private:
  Shared<PointerData> _pointerData;
  Vector3 _initialWorldPosition;
  Vector3 _currentWorldPosition;
  Ref<SceneObject> _initialObject;
  Ref<Collider> _initialCollider2D;
  List<Ref<ITouchHandler>> _eventHandlers;
  int _sortingOrder;
};

}  // namespace Corvane::World
