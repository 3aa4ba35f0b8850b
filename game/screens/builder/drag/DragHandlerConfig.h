#pragma once

#include "engine/math/Curve.h"
#include "engine/scene/Component.h"
#include "game/screens/builder/drag/DragInfo.h"

namespace Engine {
class Camera;
class RectTransform;
}  // namespace Engine

namespace Corvane::World {

/// Knows where the panel's edges are on the screen, and how a cell's copy follows the finger.
class DragHandlerConfig : public Component {
 public:
  DraggableOptionSwitch GetSwitchAction(const DragInfo& dragInfo, Vector2 screenPosition) const;
  /// 0 at the right edge of the panel and 1 at its left, bent by the curve.
  float GetScaleFactor(Vector2 screenPosition) const;

  /// At the panel's left edge, also while that is moving.
  Ref<RectTransform> GetLeftEdge() const { return _leftEdge; }
  Ref<RectTransform> GetDraggableElementRoot() const { return _draggableElementRoot; }
  Ref<Camera> GetUiCamera() const { return _uiCamera; }
  Vector3 GetDragOffset() const { return {_dragOffset.x, _dragOffset.y, 0}; }

 private:
  /// In pixels.
  float GetScreenPosition(Ref<RectTransform> edge) const;

  Curve _scaleCurve = Curve::Linear(0, 0, 1, 1);
  Ref<RectTransform> _leftEdge;
  Ref<RectTransform> _rightEdge;
  Ref<RectTransform> _draggableElementRoot;
  Vector2 _dragOffset;  // from the finger to the copy, in the UI's world
  Ref<Camera> _uiCamera;

  FIELDS(Component, _scaleCurve, _leftEdge, _rightEdge, _draggableElementRoot, _dragOffset, _uiCamera)
};

}  // namespace Corvane::World
