/*
 * Turns touches on a group of receivers into a click or into leave to start a drag. A press
 * records receiver, pointer, place and time. The leave then comes either from holding on until the
 * configured delay is over, which Update watches, or from moving sideways, which HandleDrag
 * watches. Nothing is moved here; listeners do that.
 */
#include "game/Gameplay/Tags/FashionDesigner/FashionDesignerDraggableElementComponent.h"

#include "engine/core/Clock.h"
#include "game/Gameplay/session/GameplaySettings.h"

namespace Corvane::World {

void FashionDesignerDraggableElementComponent::Enabled() {
  PointerEventSet& events = _pointerEventReceiverGroup->Events;
  _pointerEvents = {events.OnPointerDown.Add(this, &FashionDesignerDraggableElementComponent::HandlePointerDown),
                    events.OnDrag.Add(this, &FashionDesignerDraggableElementComponent::HandleDrag),
                    events.OnPointerClick.Add(this, [this](auto&, auto&) { HandleClick(); }),
                    events.OnPointerUp.Add(this, [this](auto&, auto&) { ClearPointerDown(); })};
}

void FashionDesignerDraggableElementComponent::Disabled() {
  _pointerEvents = {};
  ClearPointerDown();
}

void FashionDesignerDraggableElementComponent::HandlePointerDown(Ref<PointerEventReceiver> receiver,
                                                                 Shared<TouchEventData> touch) {
  // Both are left over from the touch before: the old flag could swallow this click, and the old
  // direction could decide this drag.
  _dragOccurred = false;
  _dragDirectionRecognizer.EndDrag();
  MarkPointerDown(receiver, touch->GetPointerId(), touch->GetCurrentWorldPosition());
}

void FashionDesignerDraggableElementComponent::MarkPointerDown(Ref<PointerEventReceiver> receiver, int pointerId,
                                                               Vector2 pointerWorldPosition) {
  _pointerDownReceiver = receiver;
  _pointerDownId = pointerId;
  _pointerDownWorldPosition = pointerWorldPosition;
  _pointerDownTime = Clock::GetTime();
  _isPointerDown = true;
}

void FashionDesignerDraggableElementComponent::Update() {
  const float delay = GameplaySettings::Current.MovableSettings.StartDragFromTouchDelay;
  // With a delay of 0.3, a press at 10.0 is answered in the first frame from 10.3 on, with the
  // place of the press.
  if (!_isPointerDown || Clock::GetTime() - _pointerDownTime < delay) return;

  ClearPointerDown();
  RaiseCanStartDragEvent(_pointerDownReceiver, _pointerDownId, _pointerDownWorldPosition);
}

void FashionDesignerDraggableElementComponent::HandleDrag(Ref<PointerEventReceiver> receiver,
                                                          Shared<TouchEventData> touch) {
  // Movement of a finger other than the last one pressed is ignored.
  if (touch->GetPointerId() != _pointerDownId) return;

  // Movement in any direction ends the wait, so a vertical one doesn't turn into a drag by lasting
  // long enough.
  ClearPointerDown();
  _dragOccurred = true;
  _dragDirectionRecognizer.DetermineDragDirection(touch->GetPosition());
  // Raised for each drag event while the direction is horizontal, so listeners must cope with
  // repeats.
  if (_dragDirectionRecognizer.GetDraggingDirection() != DragDirectionRecognizer::DragDirection::Horizontal) return;
  RaiseCanStartDragEvent(receiver, touch->GetPointerId(), touch->GetCurrentWorldPosition());
}

void FashionDesignerDraggableElementComponent::RaiseCanStartDragEvent(Ref<PointerEventReceiver> receiver, int pointerId,
                                                                      Vector2 pointerWorldPosition) {
  OnCanStartDrag.Raise(receiver, pointerId, pointerWorldPosition);
}

void FashionDesignerDraggableElementComponent::HandleClick() {
  // A vertical drag suppresses the click as well, though it never raised the other event.
  if (!(_dragOccurred && _suppressClickAfterDrag)) OnClicked.Raise();
}

REGISTER(FashionDesignerDraggableElementComponent)

}  // namespace Corvane::World
