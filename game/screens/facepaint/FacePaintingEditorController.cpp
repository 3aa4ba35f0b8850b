/*
 * Turns the chosen item into a tool, and the touches of fingers into strokes on the canvas.
 * SelectItem bakes a loose sticker, ends the strokes and drops the old tool, then clones one of
 * the base tools or hands the item to the sticker holder. Pointer down and drag both ask CanPaint
 * first, then DrawTo draws from the stroke's last point to the finger and moves that point on.
 * Initialize has to come before SelectItem, which uses the canvas and the holder without a check.
 */
#include "game/screens/facepaint/FacePaintingEditorController.h"

#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/graphics/Material.h"
#include "engine/queries/Collider.h"
#include "game/Gameplay/painting/TextureDrawTool.h"
#include "game/screens/facepaint/FacePaintDrawingSoundController.h"
#include "game/screens/facepaint/FacePaintStickerHolder.h"
#include "game/screens/facepaint/FacePaintToolSelection.h"

namespace Corvane::World {

void FacePaintingEditorController::Initialize(Ref<FacePaintCanvas> canvas, Ref<FacePaintStickerHolder> stickerHolder) {
  _canvas = canvas;
  _stickerHolder = stickerHolder;
  for (const auto& tool : {_baseBrushTool, _baseRevealTool, _baseEraserTool}) _canvas->TryOut(tool->GetDrawMaterial());
}

void FacePaintingEditorController::Enabled() { _interactionCollider->SetEnabled(true); }

void FacePaintingEditorController::Disabled() {
  if (_interactionCollider) _interactionCollider->SetEnabled(false);
  // A finger that is still down when this is enabled again starts a new stroke, instead of drawing
  // a line from where it was before.
  _strokes.EndAll();
}

// Tools

void FacePaintingEditorController::SelectItem(Ref<FacePaintItemDefinition> definition,
                                              Shared<AssetLoader> assetLoader) {
  // Leaves before anything is put away, so with none or a disabled item the present tool and a
  // loose sticker stay.
  if (!definition || !definition->IsEnabled()) return;
  _soundController->SetDrawEnabled(false);
  _stickerHolder->CommitActiveSticker();
  PutToolAway();

  const auto selection = FacePaintToolSelection::FromDefinition(definition, assetLoader);
  // Set for whatever item is chosen, so one without a reveal picture clears that of the item
  // before.
  _canvas->SetRevealTexture(selection->RevealTexture);
  switch (selection->ToolType) {
    case FacePaintToolType::Brush:
      return TakeTool(_baseBrushTool, FacePaintToolMode::Basic, selection);
    case FacePaintToolType::Reveal:
      return TakeTool(_baseRevealTool, FacePaintToolMode::Reveal, selection);
    case FacePaintToolType::Eraser:
      return TakeTool(_baseEraserTool, FacePaintToolMode::Eraser, selection);
    case FacePaintToolType::Sticker:
      // No tool is taken here, so once the sticker is baked or deleted, fingers still paint
      // nothing until another item is chosen.
      return _stickerHolder->SpawnSticker(selection);
  }
}

void FacePaintingEditorController::TakeTool(Shared<TextureDrawTool> authored, FacePaintToolMode mode,
                                            Shared<FacePaintToolSelection> selection) {
  // An item with a spacing of 0 takes that of the base tool: 0 and 0.25 give 0.25.
  const float spacing = selection->Spacing > 0 ? selection->Spacing : authored->GetSpacing();
  _activeTool = authored->Clone(nullptr, selection->BrushSize, spacing);
  _activeTool->GetDrawMaterial()->SetColor(BaseProperties::Tint, selection->Color);
  _activeToolMode = mode;
}

/// A finger that is still drawing goes on with the next tool.
void FacePaintingEditorController::PutToolAway() {
  // The strokes were begun with the old tool, so they end before its material is unloaded.
  _strokes.EndAll();
  if (_activeTool) _activeTool->GetDrawMaterial()->Unload();
  _activeTool = nullptr;
}

// Fingers

void FacePaintingEditorController::OnPointerDown(Shared<TouchEventData> touch) {
  if (!CanPaint(touch, "pointer down")) return;
  // The stroke begins at the touch itself, so a tap draws from that point to the same point.
  DrawTo(touch, BeginStroke(touch));
}

void FacePaintingEditorController::OnDrag(Shared<TouchEventData> touch) {
  if (!CanPaint(touch, "drag")) return;
  const Shared<Stroke> stroke = _strokes.Find(touch->GetPointerId());
  // There is no stroke when the tool was changed under a finger that stayed down. The new one
  // starts where the finger is now.
  DrawTo(touch, stroke ? stroke : BeginStroke(touch));
}

Shared<Stroke> FacePaintingEditorController::BeginStroke(Shared<TouchEventData> touch) {
  return _strokes.Begin(touch->GetPointerId(), _activeTool, touch->GetCurrentWorldPosition(), touch->GetPosition());
}

void FacePaintingEditorController::OnPointerUp(Shared<TouchEventData> touch) {
  // Doesn't ask CanPaint, so a stroke also ends when a sticker is being placed or no tool is left.
  _strokes.End(touch->GetPointerId());
  // With two fingers drawing, lifting one keeps the sound on.
  if (_strokes.IsEmpty()) _soundController->SetDrawEnabled(false);
}

bool FacePaintingEditorController::CanPaint(Shared<TouchEventData> touch, const char* gesture) const {
  // Refuses without a log, unlike the case of a tool or canvas that isn't there.
  if (_stickerHolder && _stickerHolder->HasActiveSticker()) return false;
  if (_activeTool && _canvas) {
    LogHit(touch, gesture);
    return true;
  }
  Log::Info(Format("FacePaint {0} ignored on {1}. Tool assigned: {2}, canvas assigned: {3}", gesture, GetName(),
                   _activeTool != nullptr, _canvas.IsSet()));
  return false;
}

void FacePaintingEditorController::LogHit(Shared<TouchEventData> touch, const char* gesture) const {
  const Vector2 screen = touch->GetPosition();
  const Vector3 world = touch->GetCurrentWorldPosition();
  Log::Info(Format("FacePaint {0} hit {1}. Screen=({2:F2}, {3:F2}), world=({4:F2}, {5:F2}, {6:F2})", gesture, GetName(),
                   screen.x, screen.y, world.x, world.y, world.z));
}

void FacePaintingEditorController::DrawTo(Shared<TouchEventData> touch, Shared<Stroke> stroke) {
  const Vector3 world = touch->GetCurrentWorldPosition();
  const Vector2 screen = touch->GetPosition();
  _canvas->ApplyTool(stroke->GetBrushFor(_canvas), _activeToolMode, stroke->WorldPosition, world,
                     stroke->ScreenPosition, screen);
  // Kept after drawing, as the start of the next piece: touches at 0, 3 and 5 draw 0 to 3, then 3
  // to 5.
  stroke->WorldPosition = world;
  stroke->ScreenPosition = screen;
  _soundController->SetDrawEnabled(true);
}

REGISTER(FacePaintingEditorController)

}  // namespace Corvane::World
