#pragma once

#include "game/Gameplay/drops/IPotentialDropHandler.h"

namespace Engine {
class SpriteRenderer;
}

namespace Corvane::World {

class BuilderPaintableSurfaceComponent;
class BuilderPaintingOption;
class BuilderSubcategory;

/// What the finger carries from the builder's panel to a wall. The surface below it tries its paint on, and keeps it
/// when the finger lets go there. The painter goes with the drag; without paint it is a toy like others. It sits beside
/// a PotentialDropActivatorComponent.
class BuilderPainterComponent : public PropTag, public IPotentialDropHandler {
 public:
  /// The surface begins to take its paint.
  Event<Ref<BuilderPainterComponent>, Ref<BuilderPaintableSurfaceComponent>> OnPreviewTransitionStarted;

  /// Right after it was spawned.
  void Initialize(Ref<BuilderSubcategory> subcategory, Ref<BuilderPaintingOption> option);
  Ref<BuilderSubcategory> GetSubcategory() const { return _subcategory; }
  Ref<BuilderPaintingOption> GetOption() const { return _option; }
  /// Of its tip: 0 to 1 across the view of the world's camera.
  Vector3 GetViewportPosition() const;
  /// For the surface.
  void InvokePreviewTransitionStarted();

  void HandlePotentialDropStarted(Ref<RaycastSource> source, Ref<RaycastTarget> target) override;
  void HandlePotentialDropEnded(Ref<RaycastSource> source, Ref<RaycastTarget> target) override;

 protected:
  void OnPropInitialized(Shared<SavedProp> savedProp) override;
  void Disabled() override;

 private:
  void RevertPendingPaintable();
  void DespawnPainter();

  AuthoredEvent<Ref<BuilderPainterComponent>, Ref<BuilderPaintableSurfaceComponent>> _onPreviewTransitionStarted;

  Ref<SpriteRenderer> _paintOnTip;  // hidden until it has paint

  Ref<BuilderSubcategory> _subcategory;
  Ref<BuilderPaintingOption> _option;
  Ref<BuilderPaintableSurfaceComponent> _pendingPaintableComponent;  // it hovers over this one

  FIELDS(PropTag, _onPreviewTransitionStarted, _paintOnTip)
};

}  // namespace Corvane::World
