#pragma once

#include <optional>

#include "engine/core/Enum.h"
#include "engine/math/Vector.h"
#include "game/util/Namespaces.h"

namespace Engine {
struct PointerEvent;
}

namespace Corvane::World {

/// Decides once for each drag whether it goes sideways, which it does up to 63 degrees, or up and down.
class DragDirectionRecognizer {
 public:
  MEMBER_ENUM(DragDirection, None, Horizontal, Vertical);

  /// Of distances; `None` exactly on the border, and so without any movement.
  static DragDirection GetDraggingMode(float xDiff, float yDiff);

  DragDirection GetDraggingDirection() const { return _draggingDirection; }
  /// The first call of a drag only tells where it begins.
  void DetermineDragDirection(Vector2 currentTouchPosition);
  void DetermineDragDirection(const PointerEvent& event);
  void EndDrag() { *this = {}; }

 private:
  std::optional<Vector2> _startPosition;
  DragDirection _draggingDirection = DragDirection::None;
};

}  // namespace Corvane::World
