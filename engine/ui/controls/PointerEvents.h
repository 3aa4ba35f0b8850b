#pragma once

#include "engine/ui/controls/PointerHandlers.h"

namespace Engine {

class Transform;

/// Turns the fingers of every frame into the UI's pointer events, before any `Update`.
class PointerEvents {
 public:
  /// Switching off cancels the fingers that are down, before the next event; one that goes down meanwhile stays
  /// unheard until it lifts.
  static bool IsEnabled();
  static void SetIsEnabled(bool isEnabled);

  /// In pixels.
  static int GetDragThreshold();
  static void SetDragThreshold(int pixels);

  /// Whether a graphic was under the finger in this frame, also in the frame of its lifting.
  static bool IsFingerOverUi(int fingerId);
  /// The object whose graphic would get a finger that went down here now, or none.
  static Ref<SceneObject> FindTopmost(Vector2 screenPoint);
};

/// Where a point of the screen lies in a transform's own units, seen through that camera.
Vector2 ScreenToLocalPoint(Ref<Transform> transform, Vector2 screenPoint, Ref<Camera> camera);

}  // namespace Engine
