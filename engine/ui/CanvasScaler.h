#pragma once

#include "engine/ui/UiComponent.h"

namespace Engine {

/// What a canvas keeps of its reference resolution on a screen of another shape: all of it with room to spare on one
/// axis, its height, or its width.
ENUM(CanvasScaling, Expand, KeepHeight, KeepWidth);

/// Says how many units the canvas on its object has. A canvas without one expands from 1706 by 960.
class CanvasScaler : public UiComponent {
 public:
  static constexpr Vector2 UsualResolution{1706, 960};

  void SetScaling(CanvasScaling scaling) { _scaling = scaling; }

  /// For a view of this width by height.
  Vector2 GetCanvasSize(float aspect) const;

 private:
  Vector2 _referenceResolution = UsualResolution;
  CanvasScaling _scaling = CanvasScaling::Expand;

  FIELDS(UiComponent, _referenceResolution, _scaling)
};

}  // namespace Engine
