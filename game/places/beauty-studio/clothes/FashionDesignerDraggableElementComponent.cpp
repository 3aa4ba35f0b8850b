#include "game/places/beauty-studio/clothes/FashionDesignerDraggableElementComponent.h"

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
  _dragOccurred = false;
  _dragDirectionRecognizer.EndDrag();
  _pointerDownReceiver = receiver;
  _touch = touch;
  _pointerDownTime = Clock::GetTime();
  _isPointerDown = true;
}

void FashionDesignerDraggableElementComponent::Update() {
  const float delay = GameplaySettings::Current.MovableSettings.StartDragFromTouchDelay;
  if (!_isPointerDown || Clock::GetTime() - _pointerDownTime < delay) return;

  ClearPointerDown();
  OnCanStartDrag.Raise(_pointerDownReceiver, _touch);
}

void FashionDesignerDraggableElementComponent::HandleDrag(Ref<PointerEventReceiver> receiver,
                                                          Shared<TouchEventData> touch) {
  if (touch != _touch) return;

  ClearPointerDown();
  _dragOccurred = true;
  _dragDirectionRecognizer.DetermineDragDirection(touch->GetPosition());
  if (_dragDirectionRecognizer.GetDraggingDirection() != DragDirectionRecognizer::DragDirection::Horizontal) return;
  OnCanStartDrag.Raise(receiver, touch);
}

void FashionDesignerDraggableElementComponent::HandleClick() {
  if (!(_dragOccurred && _suppressClickAfterDrag)) OnClicked.Raise();
}

REGISTER(FashionDesignerDraggableElementComponent)

}  // namespace Corvane::World
