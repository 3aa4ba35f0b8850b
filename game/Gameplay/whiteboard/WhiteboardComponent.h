#pragma once

#include "engine/core/OrderedMap.h"
#include "game/Gameplay/drops/IPotentialDropHandler.h"
#include "game/Gameplay/reactions/PointerDownComponent.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/Gameplay/touch/FingerClaim.h"
#include "game/Gameplay/whiteboard/WhiteboardBrush.h"

namespace Engine {
class Sprite;
class SpriteRenderer;
}  // namespace Engine

namespace Corvane::World {

class WhiteboardColorButton;
struct SavedWhiteboardTag;

/// A picture, centred on the tag's object, that fingers and brush props draw on. It is saved with the prop as a PNG.
class WhiteboardComponent : public PropTag, public ITouchHandler {
 public:
  /// In no machine: their effects accompany a stroke.
  Ref<StateComponent> GetDrawingStateComponent() const { return _drawingStateComponent; }
  Ref<StateComponent> GetErasingStateComponent() const { return _erasingStateComponent; }
  /// Their colours are not multiplied by their opacity: what is erased keeps its colour.
  const Pixels& GetDrawingPixels() const { return _drawingPixels; }

  void OnColorButtonPressed(Ref<WhiteboardColorButton> button);
  void UpdateButtons(bool instant);

  void ClearWhiteboard();
  void DrawLineWithBrush(Vector3 currentWorldPos, Vector3 previousWorldPos, const WhiteboardBrush& brush);
  /// In pixels from the bottom left; what lies outside is left out.
  void DrawLine(int x0, int y0, int x1, int y1, const WhiteboardBrush& brush);
  /// One stamp, which shows with the next line.
  void DrawAt(int x, int y, const WhiteboardBrush& brush);

  bool IsSilentInBuilder() const override { return true; }
  void OnPointerDown(Shared<TouchEventData> touch) override;
  void OnDrag(Shared<TouchEventData> touch) override;

 protected:
  void OnPropInitialized(Shared<SavedProp> savedProp) override;
  void OnSave(Shared<SavedProp> savedProp) override;
  void OnDespawn() override { ReleasePicture(); }
  void Destroyed() override { ReleasePicture(); }

 private:
  void OnLetGo(Shared<TouchEventData> touch);

  /// False for one that is damaged or of another size.
  bool TryLoadPicture(const SavedWhiteboardTag& saved);
  void ReleasePicture();
  Vector2Int ToPixel(Vector3 worldPos) const;
  void NoteChangedRows(int first, int end);
  void UploadChangedRows();

  Ref<SpriteRenderer> _spriteRenderer;
  Vector2Int _textureSize{512, 512};
  float _textureScale = 1;  // at 1, a hundred pixels are a unit
  WhiteboardBrush _brush;   // of the fingers
  Color _clearColor;
  List<Ref<WhiteboardColorButton>> _colorButtons;
  Ref<StateComponent> _drawingStateComponent;
  Ref<StateComponent> _erasingStateComponent;

  Ref<Texture> _drawingTexture;
  Ref<Sprite> _drawingSprite;
  Pixels _drawingPixels;
  int _firstChangedRow = 0;  // from here to the end, the texture is behind the pixels
  int _endOfChangedRows = 0;
  List<uint8_t> _png = nullptr;  // none after a change: only then does a save encode anew
  int _currentColorButton = 0;
  FingerClaim _fingers{this, &WhiteboardComponent::OnLetGo};
  OrderedMap<int, Vector3> _previousWorldPositions;  // by finger

  FIELDS(PropTag, _spriteRenderer, _textureSize, _textureScale, _brush, _clearColor, _colorButtons,
         _drawingStateComponent, _erasingStateComponent)
};

/// Chooses the colour of the fingers.
class WhiteboardColorButton : public PointerDownComponent {
 public:
  Color GetColor() const { return _color; }
  void SetButtonPressed(bool isPressed, bool isInstant);

 protected:
  void HandlePointerDown(Shared<TouchEventData> touch) override;

 private:
  Ref<WhiteboardComponent> _whiteboardComponent;
  Color _color;
  Ref<StateMachineComponent> _stateMachineComponent;
  StatePair _pressedStates;
  StatePair _unpressedStates;

  FIELDS(PointerDownComponent, _whiteboardComponent, _color, _stateMachineComponent, _pressedStates, _unpressedStates)
};

/// Makes a marker or an eraser of its prop: it draws at the tag's place while it is carried over a whiteboard.
class WhiteboardBrushComponent : public PropTag, public IPotentialDropHandler {
 public:
  const WhiteboardBrush& GetBrush() const { return _brush; }

  void HandlePotentialDropStarted(Ref<RaycastSource> source, Ref<RaycastTarget> target) override;
  void HandlePotentialDropEnded(Ref<RaycastSource> source, Ref<RaycastTarget> target) override;

 protected:
  void OnPropInitialized(Shared<SavedProp>) override { _brush.Initialize(); }
  void Update() override;

 private:
  Ref<StateComponent> GetStrokeState() const;

  WhiteboardBrush _brush;
  float _minDistance = 0.1f;  // units from one piece of a stroke to the next

  Ref<WhiteboardComponent> _currentWhiteboard;
  Vector3 _previousWorldPosition;

  FIELDS(PropTag, _brush, _minDistance)
};

}  // namespace Corvane::World
