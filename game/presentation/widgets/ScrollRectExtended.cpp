/*
 * Lets these three events through to ScrollView only while the flag is set. It is read at each
 * event, so a change takes hold even in mid-drag.
 */
#include "game/presentation/widgets/ScrollRectExtended.h"

namespace Corvane::World {

void ScrollRectExtended::OnBeginDrag(const PointerEvent& event) {
  if (_interactable) ScrollView::OnBeginDrag(event);
}

void ScrollRectExtended::OnDrag(const PointerEvent& event) {
  if (_interactable) ScrollView::OnDrag(event);
}

void ScrollRectExtended::OnWheel(const PointerEvent& event) {
  if (_interactable) ScrollView::OnWheel(event);
}

REGISTER(ScrollRectExtended)

}  // namespace Corvane::World
