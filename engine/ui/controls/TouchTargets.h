#pragma once

#include <optional>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/math/Rect.h"

namespace Engine {

class Camera;
class Canvas;
class Graphic;
class SceneObject;

/// The graphics on the screen that take touches, where they lie at the moment that this is made.
class TouchTargets {
 public:
  struct Hit {
    Ref<SceneObject> Object;
    Ref<Camera> SeenBy;
  };

  TouchTargets();

  /// Passes over those that have been switched off or destroyed since. Both are none when nothing is there.
  Hit FindTopmost(Vector2 screenPoint) const;

 private:
  /// A parallelogram in the world.
  struct Target {
    Ref<Graphic> What;
    Vector2 Corner;
    Vector2 Width;
    Vector2 Height;
    std::optional<Rect> Clip;

    bool Contains(Vector2 point) const;
  };

  struct Sheet {
    Ref<Camera> SeenBy;
    std::vector<Target> Targets;  // from back to front
  };

  static Sheet MakeSheet(const Canvas& canvas);

  std::vector<Sheet> _sheets;  // from back to front
};

}  // namespace Engine
