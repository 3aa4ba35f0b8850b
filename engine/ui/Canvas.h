#pragma once

#include "engine/graphics/Drawable.h"
#include "engine/ui/RectTransform.h"

namespace Engine {

/// Draws the graphics on its object and below it, parents first and then children in their order, as one whole among
/// the scene's renderers. It fills its camera's view unless it is in the world. A canvas below another is a part of
/// that one with a sorting order of its own.
class Canvas : public Drawable {
 public:
  Canvas();

  /// Those that are enabled on an active object, the oldest first.
  static List<Ref<Canvas>> GetAll();

  /// The camera that shows it and through which fingers reach it. Unless one is set, that of the canvas above, or the
  /// last one that shows the object's layer. May be none.
  Ref<Camera> GetCamera() const;
  void SetCamera(Ref<Camera> camera) { _camera = camera; }

  Ref<RectTransform> GetRectTransform() const { return GetTransform().As<RectTransform>(); }
  /// The outermost canvas at or above this one.
  Ref<Canvas> GetRootCanvas() const;
  /// Enabled, and so is every canvas above it.
  bool IsShown() const;

  /// Takes the place and size of the camera's view. Every frame does it before the layout.
  void FitToCamera();

  bool IsSeenBy(const Camera& camera) const override;
  void Draw(DrawList& list) override;

 protected:
  const Type* GetNeededTransform() const override;
  void Enabled() override { FitToCamera(); }

 private:
  Ref<Canvas> GetParentCanvas() const;

  Ref<Camera> _camera;
  bool _isInWorld = false;  // keeps the place and size that it is given, and is seen by every camera of its layer

  FIELDS(Drawable, _camera, _isInWorld)
};

}  // namespace Engine
