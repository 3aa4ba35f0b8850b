#pragma once

#include "game/Gameplay/painting/Strokes.h"
#include "game/Gameplay/touch/ITouchHandler.h"
#include "game/screens/facepaint/FacePaintCanvas.h"

namespace Engine {
class Collider;
}

namespace Corvane::Enterprise {
class AssetLoader;
}

namespace Corvane::World {

class FacePaintDrawingSoundController;
class FacePaintItemDefinition;
class FacePaintStickerHolder;
struct FacePaintToolSelection;

/// Turns fingers on the face into strokes, each finger's into its own, and a choice of the panel into the tool that
/// they draw with. While a sticker is being placed, nobody paints.
class FacePaintingEditorController : public Component, public ITouchHandler {
 public:
  void Initialize(Ref<FacePaintCanvas> canvas, Ref<FacePaintStickerHolder> stickerHolder);
  /// Bakes a sticker that is still being placed. Ignores an item that isn't enabled.
  void SelectItem(Ref<FacePaintItemDefinition> definition, Shared<AssetLoader> assetLoader);

  bool GetIgnoreSortingOrder() const override { return true; }
  void OnPointerDown(Shared<TouchEventData> touch) override;
  void OnDrag(Shared<TouchEventData> touch) override;
  void OnPointerUp(Shared<TouchEventData> touch) override;

 protected:
  void Enabled() override;
  void Disabled() override;
  void Destroyed() override { PutToolAway(); }

 private:
  void TakeTool(Shared<TextureDrawTool> authored, FacePaintToolMode mode, Shared<FacePaintToolSelection> selection);
  void PutToolAway();
  bool CanPaint(Shared<TouchEventData> touch, const char* gesture) const;
  void LogHit(Shared<TouchEventData> touch, const char* gesture) const;
  Shared<Stroke> BeginStroke(Shared<TouchEventData> touch);
  void DrawTo(Shared<TouchEventData> touch, Shared<Stroke> stroke);

  Ref<Collider> _interactionCollider;  // where fingers paint, for as long as this is enabled
  Ref<FacePaintDrawingSoundController> _soundController;
  // The item that is chosen says how large and dense a clone of them draws, and in which colour.
  Shared<TextureDrawTool> _baseBrushTool;
  Shared<TextureDrawTool> _baseRevealTool;
  Shared<TextureDrawTool> _baseEraserTool;

  Ref<FacePaintCanvas> _canvas;
  Ref<FacePaintStickerHolder> _stickerHolder;
  Shared<TextureDrawTool> _activeTool;  // none while a sticker is chosen
  FacePaintToolMode _activeToolMode = FacePaintToolMode::Basic;
  Strokes _strokes;

  FIELDS(Component, _interactionCollider, _soundController, _baseBrushTool, _baseRevealTool, _baseEraserTool)
};

}  // namespace Corvane::World
