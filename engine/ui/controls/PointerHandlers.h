#pragma once

#include "engine/core/Ref.h"
#include "engine/math/Vector.h"

// What a component derives from to hear fingers on the UI. An event goes to the topmost graphic under the finger and
// from there up to the nearest object with an enabled handler of its kind; all such handlers of that object get it.
namespace Engine {

class Camera;
class SceneObject;

/// One finger on the UI. Positions are screen pixels from the bottom left.
struct PointerEvent {
  int FingerId = -1;  // -1 for the wheel
  Vector2 Position;
  Vector2 Delta;  // since the last frame; at the beginning of a drag, since the press
  Vector2 PressPosition;
  Ref<Camera> PressCamera;  // of the graphic that was pressed

  Ref<SceneObject> Over;  // the topmost graphic under the finger now, or none
  Vector3 WorldPosition;  // the finger's place in the world of that graphic, else of the pressed one

  bool IsDragging = false;
  bool IsCanceled = false;  // the finger was lost, or the UI switched off; it is over nothing then
  Vector2 Wheel;            // notches; y is positive away from the player
};

/// Hears fingers come and go.
class IPressHandler {
 public:
  virtual void OnPointerDown(const PointerEvent&) {}
  /// Once for every down, wherever the finger is: when it lifts or is lost, or when another object begins to drag it.
  virtual void OnPointerUp(const PointerEvent&) {}
  /// Any finger moved over this object, however little.
  virtual void OnPointerMove(const PointerEvent&) {}
  /// A finger is no longer over this object or one below it. A lifted one exits after its up and its click.
  virtual void OnPointerExit(const PointerEvent&) {}

 protected:
  ~IPressHandler() = default;
};

/// Hears a finger that went down and lifted on this object, and wasn't dragged in between.
class IClickHandler {
 public:
  virtual void OnPointerClick(const PointerEvent& event) = 0;

 protected:
  ~IClickHandler() = default;
};

/// Hears a finger that went down on this object or below it, once it has gone past the drag threshold.
class IDragHandler {
 public:
  /// The finger went down, and may never drag. Goes to the handlers of all objects above it.
  virtual void OnDragPossible(const PointerEvent&) {}
  /// False leaves a drag that is about to begin to an object further up, if one there wants it.
  virtual bool WantsDrag(const PointerEvent&) const { return true; }
  virtual void OnBeginDrag(const PointerEvent&) {}
  /// In every frame in which the finger moves, that of the beginning too.
  virtual void OnDrag(const PointerEvent& event) = 0;
  virtual void OnEndDrag(const PointerEvent&) {}

 protected:
  ~IDragHandler() = default;
};

/// Hears the wheel turn while the mouse is over this object.
class IWheelHandler {
 public:
  /// False leaves this turn to an object further up, if one there wants it.
  virtual bool WantsWheel(const PointerEvent&) const { return true; }
  virtual void OnWheel(const PointerEvent& event) = 0;

 protected:
  ~IWheelHandler() = default;
};

}  // namespace Engine
