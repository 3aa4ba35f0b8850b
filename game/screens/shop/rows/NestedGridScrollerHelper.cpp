#include "game/screens/shop/rows/NestedGridScrollerHelper.h"

#include <cmath>

#include "game/presentation/widgets/ScrollRectExtended.h"

namespace Corvane::World {

// A list around the row takes an upright drag itself, and so keeps it when the row scrolls away and is put aside.
bool NestedGridScrollerHelper::WantsDrag(const PointerEvent& event) const {
  return std::abs(event.Delta.x) > std::abs(event.Delta.y);
}

void NestedGridScrollerHelper::OnBeginDrag(const PointerEvent& event) {
  _isHorizontalDrag = WantsDrag(event);
  _myScrollRect->SetInteractable(_isHorizontalDrag);
  if (!_isHorizontalDrag && _parentScroller) _parentScroller->OnBeginDrag(event);
}

void NestedGridScrollerHelper::OnDrag(const PointerEvent& event) {
  if (!_isHorizontalDrag && _parentScroller) _parentScroller->OnDrag(event);
}

void NestedGridScrollerHelper::OnEndDrag(const PointerEvent& event) {
  _myScrollRect->SetInteractable(true);
  if (!_isHorizontalDrag && _parentScroller) _parentScroller->OnEndDrag(event);
}

REGISTER(NestedGridScrollerHelper)

}  // namespace Corvane::World
