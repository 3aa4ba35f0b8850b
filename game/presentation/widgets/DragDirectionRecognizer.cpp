/*
 * Measures each drag from its first touch and keeps the first clear direction until EndDrag clears
 * both. While the answer is still None, later calls measure again from that same start.
 */
#include "game/presentation/widgets/DragDirectionRecognizer.h"

#include "engine/core/Ref.h"
#include "engine/ui/controls/PointerHandlers.h"

namespace Corvane::World {

DragDirectionRecognizer::DragDirection DragDirectionRecognizer::GetDraggingMode(float xDiff, float yDiff) {
  // Sideways movement counts double: 30 across and 50 up compares 60 with 50 and is horizontal,
  // while 20 across gives 40 and is vertical.
  if (2 * xDiff > yDiff) return DragDirection::Horizontal;
  return 2 * xDiff < yDiff ? DragDirection::Vertical : DragDirection::None;
}

void DragDirectionRecognizer::DetermineDragDirection(Vector2 currentTouchPosition) {
  if (_draggingDirection != DragDirection::None) return;
  if (!_startPosition) _startPosition = currentTouchPosition;

  const Vector2 way = glm::abs(currentTouchPosition - *_startPosition);
  _draggingDirection = GetDraggingMode(way.x, way.y);
}

void DragDirectionRecognizer::DetermineDragDirection(const PointerEvent& event) {
  DetermineDragDirection(event.Position);
}

}  // namespace Corvane::World
