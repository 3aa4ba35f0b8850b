#pragma once

#include "engine/scene/Component.h"
#include "game/places/own-house/MaterialPoolManager.h"

namespace Engine {
class Renderer;
}

namespace Corvane::Enterprise {
class AssetLoader;
}

namespace Corvane::World {

class BuilderPaintableSurfaceComponent;
class BuilderPainterComponent;
class BuilderPaintingOption;
class BuilderResources;

/// What a paintable surface looks like: plainly painted, or while new paint spreads from a painter. The new paint
/// covers nothing at progress 0, and all at 1.
class BuilderPaintableSurfacePresentationComponent : public Component {
 public:
  MEMBER_ENUM(StateType, Idle, WaitingReplacementWithStaticMaterial, TrackingPainterProp, Transition);

  Ref<Renderer> GetRenderer() const { return _renderer; }

  /// Patterns are loaded through the session's loader, which keeps them for the visit.
  void Initialize(Shared<AssetLoader> assetLoader);
  void ApplySynchronous(Ref<BuilderPaintingOption> option) { ApplyMaterialForOption(option); }
  /// Without an option the surface is white.
  void ApplyMaterialForOption(Ref<BuilderPaintingOption> option);

  /// A first spot of its paint follows the painter, and spreads after a moment.
  void StartTrackingPainterProp(Ref<BuilderPainterComponent> painter);
  void StartPreviewTransition(Ref<BuilderPaintingOption> toOption);
  void StartApplyTransition(Ref<BuilderPaintingOption> toOption);
  /// Back to the surface's own paint.
  void StartRevertPreviewTransition();

 protected:
  void Update() override;
  void Destroyed() override;

 private:
  static Ref<BuilderResources> GetResources();

  void StartTransition(Ref<BuilderPaintingOption> toOption, float fromProgress, float toProgress, float duration);
  void ReplaceWithStaticMaterial();
  void TrackPainter();
  void ProceedWithTransition();

  void TakeCopyOf(Ref<Material> asset);
  void GiveMaterialBack();
  void ShowSpreadingPaint(Ref<BuilderPaintingOption> paint);
  void WritePaint(Ref<BuilderPaintingOption> option, bool isNew);
  void WriteProgress();

  Ref<Renderer> _renderer;                         // left out, these are
  Ref<BuilderPaintableSurfaceComponent> _surface;  // those of its object

  StateType _state = StateType::Idle;
  Ref<BuilderPainterComponent> _painterComponent;
  Ref<BuilderPaintingOption> _toOption;
  Vector3 _painterViewportPosition;
  float _fromProgress = 0;
  float _progress = 0;
  float _toProgress = 0;
  double _propTrackStartTime = 0;   // seconds of game time
  double _transitionStartTime = 0;  // seconds of game time
  float _transitionDuration = 0;    // seconds
  MaterialHandle _materialHandle;
  Shared<MaterialPoolManager> _materialPool;
  Shared<AssetLoader> _assetLoader;

  FIELDS(Component, _renderer, _surface)
};

}  // namespace Corvane::World
