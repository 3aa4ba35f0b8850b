#include "game/screens/builder/drag/DraggableOptionElement.h"

#include "engine/core/Clock.h"
#include "game/Gameplay/session/GameplaySettings.h"
#include "game/presentation/widgets/DragDirectionRecognizer.h"
#include "game/presentation/widgets/ScrollRectExtended.h"

namespace Corvane::World {

void DraggableOptionElement::Initialize(Ref<ScrollRectExtended> scrollRect,
                                        Ref<IDraggableOptionElementDelegate> draggableOptionElementDelegate,
                                        Ref<BuilderOptionElement> optionElement) {
  _scrollRect = scrollRect;
  _delegate = draggableOptionElementDelegate;
  _optionElement = optionElement;
  _initialized = true;
  if (_shouldBeEnabled) Component::SetEnabled(true);
}

void DraggableOptionElement::SetEnabled(bool enable) {
  _shouldBeEnabled = enable;
  if (_initialized || !enable) Component::SetEnabled(enable);
}

void DraggableOptionElement::OnPointerDown(const PointerEvent& event) {
  if (!_initialized) throw InvalidOperationError("DraggableOptionElement was not initialized yet!.");
  if (_fingerId) return;

  _fingerId = event.FingerId;
  _pointerDownTimer = 0;
  _pointerDownWorldPosition = event.WorldPosition;
  _pointerDownScreenPosition = event.Position;
  _wasDragged = _hasMoved = false;
}

void DraggableOptionElement::OnPointerUp(const PointerEvent& event) {
  if (event.FingerId != _fingerId) return;
  _wasCanceled = event.IsCanceled;
  // Small children press slowly. By then the option's copy lies under the finger, so that no click follows.
  const bool wasOnlyHeld = _isDragActive && !_hasMoved && !_wasCanceled;
  LetGo();
  if (wasOnlyHeld) _delegate->OnClick(this);
}

void DraggableOptionElement::OnPointerClick(const PointerEvent&) {
  if (!_wasDragged) _delegate->OnClick(this);
}

// The list takes the others.
bool DraggableOptionElement::WantsDrag(const PointerEvent& event) const {
  if (event.FingerId != _fingerId) return false;
  const Vector2 way = glm::abs(event.Delta);
  return _isDragActive ||
         DragDirectionRecognizer::GetDraggingMode(way.x, way.y) == DragDirectionRecognizer::DragDirection::Horizontal;
}

void DraggableOptionElement::OnDrag(const PointerEvent& event) {
  if (event.FingerId != _fingerId) return;
  _hasMoved = true;
  TryBeginDrag();
  _delegate->OnDrag(this, event.WorldPosition, event.Position, event.Delta);
}

void DraggableOptionElement::Update() {
  if (!_pointerDownTimer) return;

  *_pointerDownTimer += Clock::GetDeltaTime();
  if (*_pointerDownTimer <= GameplaySettings::Current.MovableSettings.StartDragFromTouchDelay) return;
  TryBeginDrag();
  _delegate->OnDrag(this, _pointerDownWorldPosition, _pointerDownScreenPosition, {});
}

void DraggableOptionElement::TryBeginDrag() {
  _pointerDownTimer.reset();
  if (std::exchange(_isDragActive, true)) return;

  _wasDragged = true;
  _scrollRect->StopMovement();
  _delegate->OnDragStarted(this);
}

void DraggableOptionElement::LetGo() {
  _pointerDownTimer.reset();
  _fingerId.reset();
  if (std::exchange(_isDragActive, false)) _delegate->OnDragEnded(this);
}

REGISTER(DraggableOptionElement)

}  // namespace Corvane::World
