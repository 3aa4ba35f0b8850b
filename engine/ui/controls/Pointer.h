#pragma once

#include <vector>

#include "engine/ui/controls/PointerHandlers.h"
#include "engine/ui/controls/TouchTargets.h"

namespace Engine {

/// Follows one finger over the UI from its press to its end, and tells the handlers. Any of them may destroy anything.
class Pointer {
 public:
  explicit Pointer(int fingerId) { _event.FingerId = fingerId; }

  int GetFingerId() const { return _event.FingerId; }
  bool IsOverUi() const { return _isOverUi; }
  bool HasEnded() const { return _hasEnded; }

  void Press(Vector2 position, const TouchTargets& targets);
  /// Also when it rests: things move beneath it.
  void MoveTo(Vector2 position, const TouchTargets& targets, float dragThreshold);
  void Lift();
  /// Ends without a click.
  void Cancel();
  /// For the mouse, which needs no press for it.
  void TurnWheel(Vector2 position, Vector2 notches, const TouchTargets& targets);

 private:
  void Aim(Vector2 position, const TouchTargets& targets);
  /// Tells those that the finger has left.
  void HoverOver(Ref<SceneObject> object);
  void BeginDrag();
  void SendUp();

  PointerEvent _event;
  bool _isOverUi = false;
  bool _hasEnded = false;
  Ref<SceneObject> _pressed;
  Ref<SceneObject> _clickable;
  Ref<SceneObject> _dragged;               // until the drag begins, the nearest that could be
  std::vector<Ref<SceneObject>> _hovered;  // the object under the finger and all above it
};

}  // namespace Engine
