/*
 * Works out a canvas's size in units from its reference resolution and the view's aspect.
 */
#include "engine/ui/CanvasScaler.h"

namespace Engine {

Vector2 CanvasScaler::GetCanvasSize(float aspect) const {
  // At least 1 on both axes, as Canvas::FitToCamera divides by the height.
  const Vector2 reference = glm::max(_referenceResolution, 1.0f);
  switch (_scaling) {
    case CanvasScaling::KeepHeight:
      return {reference.y * aspect, reference.y};
    case CanvasScaling::KeepWidth:
      return {reference.x, reference.x / aspect};
    default:
      return FitAround(reference, aspect);
  }
}

REGISTER(CanvasScaler)

}  // namespace Engine
