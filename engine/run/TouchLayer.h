#pragma once

#include <optional>

#include "engine/core/Ref.h"
#include "engine/math/Rect.h"

namespace Engine {

class SceneObject;

/// Something that answers fingers: the UI, the colliders. A static one lets scripts aim at its objects, and tells
/// them who would get a finger. Everything is in screen pixels.
///   const TouchLayer uiTouchLayer(TouchLayer::Ui, &FindUiArea, &PointerEvents::FindTopmost);
class TouchLayer {
 public:
  /// The order in which the layers are asked; the first answer counts.
  enum Place { Ui, Game, Colliders };

  using AreaFinder = std::optional<Rect> (*)(Ref<SceneObject> object);
  using ReceiverFinder = Ref<SceneObject> (*)(Vector2 point);

  TouchLayer(Place place, AreaFinder findArea, ReceiverFinder findReceiver);

  /// The part of the screen that an object takes, if a layer knows it.
  static std::optional<Rect> FindArea(Ref<SceneObject> object);
  /// Who would get a finger that went down here, or none.
  static Ref<SceneObject> FindReceiver(Vector2 point);
};

}  // namespace Engine
