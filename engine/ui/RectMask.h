#pragma once

#include "engine/graphics/Geometry.h"
#include "engine/ui/UiComponent.h"

namespace Engine {

/// Cuts all below its object to its rectangle: graphics, the touches that they take, and the scene's renderers. The
/// cut stays upright in the world when the object is turned.
class RectMask : public UiComponent {
 public:
  RectMask();

  Padding GetPadding() const { return _padding; }
  void SetPadding(Padding padding) { _padding = padding; }
  /// So far inside the padded edges things begin to fade.
  Vector2 GetSoftness() const { return _softness; }

  ClipRect GetClip() const;

  /// Gives the renderers below masks their clips and takes them from those that have left. Follows every layout.
  static void ClipRenderers();

 private:
  Padding _padding;
  Vector2 _softness;

  FIELDS(UiComponent, _padding, _softness)
};

}  // namespace Engine
