/*
 * Turns the successive positions of one finger into handler events. Press and MoveTo run a
 * position through Aim, which finds the topmost graphic, then through HoverOver, which sends the
 * exits, before their own events. Press picks the objects for press, click and drag, and the later
 * calls keep to that choice, so it must come first. Cancel is a Lift over nothing.
 */
#include "engine/ui/controls/Pointer.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/graphics/Camera.h"
#include "engine/ui/UiComponent.h"

namespace Engine {
namespace {

template <class Handler>
Ref<SceneObject> FindNearestWith(Ref<SceneObject> from) {
  for (SceneObject* object = from.Get(); object; object = object->PeekParent()) {
    if (object->IsActiveInHierarchy() && PeekEnabled<Handler>(*object)) return object;
  }
  return nullptr;
}

template <class Handler, class Call>
void ForEachHandler(Ref<SceneObject> object, Call call) {
  if (!object) return;
  for (const Ref<Handler>& handler : object->GetComponents<Handler>()) {
    // Checked right before each call, because a handler called earlier may have disabled or
    // destroyed this one.
    if (handler && handler.template As<Component>()->IsActiveAndEnabled()) Barrier([&] { call(*handler); });
  }
}

template <class Handler>
void SendPointerEvent(Ref<SceneObject> object, void (Handler::*receive)(const PointerEvent&),
                      const PointerEvent& event) {
  ForEachHandler<Handler>(object, [&](Handler& handler) { (handler.*receive)(event); });
}

std::vector<Ref<SceneObject>> ListUpFrom(Ref<SceneObject> from) {
  std::vector<Ref<SceneObject>> objects;
  for (SceneObject* object = from.Get(); object; object = object->PeekParent()) objects.push_back(object);
  return objects;
}

/// The nearest that wants the event, or else just the nearest.
template <class Handler>
Ref<SceneObject> FindWanting(Ref<SceneObject> nearest, bool (Handler::*wants)(const PointerEvent&) const,
                             const PointerEvent& event) {
  for (const Ref<SceneObject>& object : ListUpFrom(nearest)) {
    bool isWanted = false;
    ForEachHandler<Handler>(object, [&](Handler& handler) { isWanted |= (handler.*wants)(event); });
    if (isWanted) return object;
  }
  return nearest;
}

}  // namespace

void Pointer::Press(Vector2 position, const TouchTargets& targets) {
  // With Position set beforehand, Aim works out a Delta of zero for the press.
  _event.Position = _event.PressPosition = position;
  _event.PressCamera = targets.FindTopmost(position).SeenBy;
  Aim(position, targets);
  HoverOver(_event.Over);

  _pressed = FindNearestWith<IPressHandler>(_event.Over);
  _clickable = FindNearestWith<IClickHandler>(_event.Over);
  _dragged = FindNearestWith<IDragHandler>(_event.Over);
  SendPointerEvent(_pressed, &IPressHandler::OnPointerDown, _event);
  for (const Ref<SceneObject>& object : ListUpFrom(_dragged)) {
    SendPointerEvent(object, &IDragHandler::OnDragPossible, _event);
  }
}

void Pointer::MoveTo(Vector2 position, const TouchTargets& targets, float dragThreshold) {
  Aim(position, targets);
  HoverOver(_event.Over);
  // A resting finger has had its hover refreshed by now, but sends no move or drag.
  if (_event.Delta == Vector2()) return;

  SendPointerEvent(FindNearestWith<IPressHandler>(_event.Over), &IPressHandler::OnPointerMove, _event);
  // The distance must exceed the threshold: with 10, a finger gone by (6, 8) is exactly 10 away
  // and doesn't drag yet.
  if (!_event.IsDragging && _dragged && glm::distance(position, _event.PressPosition) > dragThreshold) BeginDrag();
  if (_event.IsDragging) SendPointerEvent(_dragged, &IDragHandler::OnDrag, _event);
}

void Pointer::BeginDrag() {
  _event.IsDragging = true;
  // The whole way since the press, so that the first OnDrag includes the pixels spent on reaching
  // the threshold.
  _event.Delta = _event.Position - _event.PressPosition;
  _clickable = nullptr;
  _dragged = FindWanting(_dragged, &IDragHandler::WantsDrag, _event);

  SendPointerEvent(_dragged, &IDragHandler::OnBeginDrag, _event);
  // An object that was pressed and is now dragged too keeps its press until the finger lifts.
  if (_pressed != _dragged) SendUp();
}

void Pointer::Lift() {
  _hasEnded = true;
  // Settled before the up goes out, as its handlers may change the hierarchy. A drag has emptied
  // _clickable and a cancel has emptied Over, so neither ends in a click.
  const bool isClick = _clickable && FindNearestWith<IClickHandler>(_event.Over) == _clickable;

  SendUp();
  if (isClick) SendPointerEvent(_clickable, &IClickHandler::OnPointerClick, _event);
  if (_event.IsDragging) SendPointerEvent(_dragged, &IDragHandler::OnEndDrag, _event);
  HoverOver(nullptr);
}

void Pointer::Cancel() {
  _event.IsCanceled = true;
  _event.Over = nullptr;
  _event.Delta = {};
  Lift();
}

void Pointer::TurnWheel(Vector2 position, Vector2 notches, const TouchTargets& targets) {
  _event.Position = position;
  _event.Wheel = notches;
  Aim(position, targets);
  const Ref<SceneObject> nearest = FindNearestWith<IWheelHandler>(_event.Over);
  SendPointerEvent(FindWanting(nearest, &IWheelHandler::WantsWheel, _event), &IWheelHandler::OnWheel, _event);
}

void Pointer::Aim(Vector2 position, const TouchTargets& targets) {
  const TouchTargets::Hit hit = targets.FindTopmost(position);
  _event.Delta = position - _event.Position;
  _event.Position = position;
  _event.Over = hit.Object;
  _isOverUi = hit.Object != nullptr;
  // Off all graphics, the press camera and the last depth still give a place in the world.
  if (const Ref<Camera> camera = hit.SeenBy ? hit.SeenBy : _event.PressCamera) {
    const float z = hit.Object ? hit.Object->GetTransform()->GetPosition().z : _event.WorldPosition.z;
    _event.WorldPosition = {camera->ScreenToWorldPoint(position), z};
  }
}

void Pointer::HoverOver(Ref<SceneObject> object) {
  // The new list is in place before the exits go out. From a button to the panel that holds it,
  // only the button is left, since the panel is in both lists.
  for (const Ref<SceneObject>& before : std::exchange(_hovered, ListUpFrom(object))) {
    const bool isLeft = std::find(_hovered.begin(), _hovered.end(), before) == _hovered.end();
    if (isLeft) SendPointerEvent(before, &IPressHandler::OnPointerExit, _event);
  }
}

// Emptying _pressed keeps the lift after a drag from sending a second up.
void Pointer::SendUp() { SendPointerEvent(std::exchange(_pressed, nullptr), &IPressHandler::OnPointerUp, _event); }

}  // namespace Engine
