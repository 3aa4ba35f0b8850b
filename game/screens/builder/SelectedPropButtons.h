#pragma once

#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Camera;
class RectTransform;
}  // namespace Engine

namespace Corvane::World {

class PropComponent;

/// Bin and mirror beside the selected prop, which is the one that was touched last. They hide while anything is
/// carried.
class SelectedPropButtons : public Component {
 public:
  /// None for what can't be deleted.
  void Select(Ref<PropComponent> prop);
  /// None when it has gone meanwhile.
  Ref<PropComponent> GetProp() const;

 protected:
  /// Once the camera has moved.
  void LateUpdate() override;

 private:
  static bool CanBeDeleted(Ref<PropComponent> prop);
  static Vector2 GetWorldPosition(Ref<PropComponent> prop);
  void MoveBeside(Ref<PropComponent> prop) const;

  Ref<RectTransform> _deleteButton;
  Ref<SceneObject> _mirrorButton;
  Ref<Camera> _uiCamera;
  Ref<RectTransform> _safeArea;
  Ref<Transform> _panelEdge;
  Ref<RectTransform> _exitButton;

  Ref<PropComponent> _prop;

  FIELDS(Component, _deleteButton, _mirrorButton, _uiCamera, _safeArea, _panelEdge, _exitButton)
};

}  // namespace Corvane::World
