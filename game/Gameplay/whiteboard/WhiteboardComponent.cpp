/*
 * Keeps a picture in _drawingPixels and copies its changed rows to a texture. Fingers and brush
 * props both go through DrawLineWithBrush, which turns world positions into pixels and stamps the
 * brush along a line; each stamp notes its rows, and the end of the line uploads them. A change
 * also drops the cached PNG, so a save encodes only when needed. OnPropInitialized has to run
 * first: it reads the stamp and creates the texture and the sprite whose size ToPixel divides by.
 */
#include "game/Gameplay/whiteboard/WhiteboardComponent.h"

#include <cstring>

#include "engine/graphics/Png.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/math/Math.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/data/saved/SavedProp.h"

namespace Corvane::World {

void WhiteboardComponent::OnPropInitialized(Shared<SavedProp> savedProp) {
  constexpr float pixelsPerUnit = 100;
  _brush.Initialize();

  const Shared<SavedWhiteboardTag> saved = savedProp ? savedProp->Whiteboard : nullptr;
  // A saved index that does not fit the buttons falls back to 0.
  const bool hasButton = saved && saved->CurrentColor >= 0 && saved->CurrentColor < _colorButtons.Count();
  _currentColorButton = hasButton ? saved->CurrentColor : 0;
  UpdateButtons(/*instant=*/true);

  // Created before the picture is loaded or cleared, as both upload into it.
  _drawingTexture = Texture::Create(Pixels(_textureSize.x, _textureSize.y));
  if (!saved || !TryLoadPicture(*saved)) ClearWhiteboard();
  _drawingSprite = Sprite::Create(_drawingTexture, Rect(0, 0, _textureSize.x, _textureSize.y), {0.5f, 0.5f},
                                  pixelsPerUnit / _textureScale);
  _spriteRenderer->SetSprite(_drawingSprite);
}

bool WhiteboardComponent::TryLoadPicture(const SavedWhiteboardTag& saved) {
  if (Vector2Int(saved.TextureWidth, saved.TextureHeight) != _textureSize || !saved.TextureBytes) return false;
  try {
    _drawingPixels = DecodePlainPng(ToFile(saved.TextureBytes), _textureSize.x, _textureSize.y);
  } catch (const ArgumentError&) {
    return false;
  }
  NoteChangedRows(0, _textureSize.y);
  UploadChangedRows();
  // Set after NoteChangedRows, which drops the PNG; the next save then reuses these bytes if
  // nothing has changed.
  _png = saved.TextureBytes;
  return true;
}

void WhiteboardComponent::OnSave(Shared<SavedProp> savedProp) {
  if (!_png) _png = ToBytes(EncodePlainPng(_drawingPixels));
  savedProp->Whiteboard =
      MakeShared<SavedWhiteboardTag>(SavedWhiteboardTag{_textureSize.x, _textureSize.y, _png, _currentColorButton});
}

// Runs on despawn and on destruction; the pointers are emptied, so a second run does nothing. The
// pixels stay, and OnSave needs only them or the PNG.
void WhiteboardComponent::ReleasePicture() {
  if (_drawingSprite) std::exchange(_drawingSprite, nullptr)->Unload();
  if (_drawingTexture) std::exchange(_drawingTexture, nullptr)->Unload();
}

// Colours

void WhiteboardComponent::OnColorButtonPressed(Ref<WhiteboardColorButton> button) {
  _currentColorButton = _colorButtons.IndexOf(button);
  UpdateButtons(/*instant=*/false);
}

void WhiteboardComponent::UpdateButtons(bool instant) {
  for (int i = 0; i < _colorButtons.Count(); ++i) {
    _colorButtons[i]->SetButtonPressed(i == _currentColorButton, instant);
    if (i == _currentColorButton) _brush.SetColor(_colorButtons[i]->GetColor());
  }
}

void WhiteboardColorButton::HandlePointerDown(Shared<TouchEventData>) {
  _whiteboardComponent->OnColorButtonPressed(this);
}

void WhiteboardColorButton::SetButtonPressed(bool isPressed, bool isInstant) {
  const StatePair& pair = isPressed ? _pressedStates : _unpressedStates;
  const Ref<StateComponent> target = isInstant ? pair.GetDefaultOrNormal() : pair.GetState();
  const bool isThere = _stateMachineComponent->IsCurrentState(target);
  _stateMachineComponent->EnterState(isThere ? pair.GetDefaultOrNormal() : target, /*force=*/isThere);
}

// Fingers

void WhiteboardComponent::OnPointerDown(Shared<TouchEventData> touch) {
  if (GetGameplaySession()->IsBuilderModeActive()) return;
  // The place of the press starts the line of the first drag; the press alone draws nothing.
  _previousWorldPositions.Set(touch->GetPointerId(), touch->GetCurrentWorldPosition());
  _drawingStateComponent->OnEnter();
  _fingers.Claim(touch, GetGameplaySession());
}

void WhiteboardComponent::OnDrag(Shared<TouchEventData> touch) {
  const int finger = touch->GetPointerId();
  if (GetGameplaySession()->IsBuilderModeActive() || !_fingers.Has(finger)) return;
  DrawLineWithBrush(touch->GetCurrentWorldPosition(), _previousWorldPositions[finger], _brush);
  _previousWorldPositions.Set(finger, touch->GetCurrentWorldPosition());
}

void WhiteboardComponent::OnLetGo(Shared<TouchEventData> touch) {
  _previousWorldPositions.Remove(touch->GetPointerId());
  if (_fingers.IsEmpty()) _drawingStateComponent->OnExit();
}

// Drawing

void WhiteboardComponent::ClearWhiteboard() {
  const uint8_t color[] = {ChannelToByte(_clearColor.R), ChannelToByte(_clearColor.G), ChannelToByte(_clearColor.B),
                           ChannelToByte(_clearColor.A)};
  _drawingPixels = Pixels(_textureSize.x, _textureSize.y);
  for (size_t i = 0; i < _drawingPixels.Bytes.size(); i += 4) std::memcpy(&_drawingPixels.Bytes[i], color, 4);
  NoteChangedRows(0, _textureSize.y);
  UploadChangedRows();
}

Vector2Int WhiteboardComponent::ToPixel(Vector3 worldPos) const {
  const Vector2 local = GetTransform()->InverseTransformPoint(worldPos);
  // The object's origin is the middle of the picture. With 512 pixels over 4 units, a local x of 1
  // gives 1 * 512 / 4 + 256 = 384.
  const Vector2 pixel = local * Vector2(_textureSize) / _drawingSprite->GetSize() + Vector2(_textureSize / 2);
  return {TruncateToInt(pixel.x), TruncateToInt(pixel.y)};
}

void WhiteboardComponent::DrawLineWithBrush(Vector3 currentWorldPos, Vector3 previousWorldPos,
                                            const WhiteboardBrush& brush) {
  if (!_drawingTexture) return;  // despawned
  const Vector2Int from = ToPixel(previousWorldPos), to = ToPixel(currentWorldPos);
  DrawLine(from.x, from.y, to.x, to.y, brush);
}

// Bresenham's line: `error` tells which axis is due, so integers suffice for any slope. From (0,
// 0) to (3, 1) it starts at 2 and visits (1, 0), (2, 1) and (3, 1). With a step of 2, stamps fall
// on the start, on (2, 1) and on the end, which is stamped whatever the step so that the stroke
// reaches it.
void WhiteboardComponent::DrawLine(int x0, int y0, int x1, int y1, const WhiteboardBrush& brush) {
  const int dx = std::abs(x1 - x0), dy = std::abs(y1 - y0);
  const int stepX = x0 < x1 ? 1 : -1, stepY = y0 < y1 ? 1 : -1;

  DrawAt(x0, y0, brush);
  for (int x = x0, y = y0, error = dx - dy, steps = 1; x != x1 || y != y1; ++steps) {
    const int doubled = 2 * error;
    if (doubled > -dy) error -= dy, x += stepX;
    if (doubled < dx) error += dx, y += stepY;
    if (steps % brush.GetStep() == 0 || (x == x1 && y == y1)) DrawAt(x, y, brush);
  }
  UploadChangedRows();
}

void WhiteboardComponent::DrawAt(int x, int y, const WhiteboardBrush& brush) {
  // Cuts the stamp to the picture so that no index leaves the arrays. A stamp 8 wide at x = 2 has
  // left = -2, so its columns 2 to 7 land on pixels 0 to 5.
  const int left = x - brush.GetHalfWidth(), bottom = y - brush.GetHalfHeight();
  const int firstColumn = std::max(0, -left), endColumn = std::min(brush.GetWidth(), _textureSize.x - left);
  const int firstRow = std::max(0, -bottom), endRow = std::min(brush.GetHeight(), _textureSize.y - bottom);
  if (firstColumn >= endColumn || firstRow >= endRow) return;

  const Color color = brush.GetColor();
  const int ink[] = {ChannelToByte(color.R), ChannelToByte(color.G), ChannelToByte(color.B)};
  for (int row = firstRow; row < endRow; ++row) {
    const uint8_t* stamp = &brush.GetPixels().Bytes[(row * brush.GetWidth() + firstColumn) * 4];
    uint8_t* pixel = &_drawingPixels.Bytes[((bottom + row) * _textureSize.x + left + firstColumn) * 4];
    for (int column = firstColumn; column < endColumn; ++column, stamp += 4, pixel += 4) {
      const int alpha = stamp[3], rest = 255 - alpha;
      if (alpha == 0) continue;
      // Fades the old opacity by what the stamp covers: 200 under a stamp of 128 becomes 127 * 200
      // / 255 = 99, and ink brings it to 227. The faded part is at most `rest`, so the sum fits a
      // byte.
      pixel[3] = rest * pixel[3] / 255;
      if (brush.IsEraser()) continue;
      pixel[3] += alpha;
      for (int i = 0; i < 3; ++i) pixel[i] = rest * pixel[i] / 255 + ink[i] * alpha / 255;
    }
  }
  NoteChangedRows(bottom + firstRow, bottom + endRow);
}

void WhiteboardComponent::NoteChangedRows(int first, int end) {
  // An end of 0 means nothing is pending, so the old first row is ignored. Rows 10 to 18 and 40 to
  // 48 become 10 to 48, and those between are uploaded too.
  _firstChangedRow = _endOfChangedRows == 0 ? first : std::min(_firstChangedRow, first);
  _endOfChangedRows = std::max(_endOfChangedRows, end);
  _png = nullptr;
}

void WhiteboardComponent::UploadChangedRows() {
  const int count = std::exchange(_endOfChangedRows, 0) - _firstChangedRow;
  if (count <= 0) return;
  const std::span<uint8_t> rows = _drawingTexture->ChangeRows(_firstChangedRow, count);
  std::memcpy(rows.data(), &_drawingPixels.Bytes[_firstChangedRow * _textureSize.x * 4], rows.size());
  // Done on the texture's rows alone: the kept pixels are blended and saved unmultiplied, so
  // repeated uploads cost them no precision.
  MultiplyByAlpha(rows);
}

// Brush props

Ref<StateComponent> WhiteboardBrushComponent::GetStrokeState() const {
  return _brush.IsEraser() ? _currentWhiteboard->GetErasingStateComponent()
                           : _currentWhiteboard->GetDrawingStateComponent();
}

void WhiteboardBrushComponent::HandlePotentialDropStarted(Ref<RaycastSource>, Ref<RaycastTarget> target) {
  _currentWhiteboard = target->GetProp()->GetTag<WhiteboardComponent>();
  if (!_currentWhiteboard) return;
  // Taken anew so that the stroke does not begin where the last one ended.
  _previousWorldPosition = GetTransform()->GetPosition();
  GetStrokeState()->OnEnter();
}

void WhiteboardBrushComponent::HandlePotentialDropEnded(Ref<RaycastSource>, Ref<RaycastTarget>) {
  // Before the pointer is cleared, since GetStrokeState goes through it.
  if (_currentWhiteboard) GetStrokeState()->OnExit();
  _currentWhiteboard = nullptr;
}

void WhiteboardBrushComponent::Update() {
  if (!_currentWhiteboard) return;
  const Vector3 position = GetTransform()->GetPosition();
  // A short move leaves the previous position as it was, so slow movement adds up: with a minimum
  // of 0.1, two moves of 0.06 in one direction draw one piece of 0.12.
  if (distance(position, _previousWorldPosition) < _minDistance) return;
  _currentWhiteboard->DrawLineWithBrush(position, std::exchange(_previousWorldPosition, position), _brush);
}

REGISTER(WhiteboardComponent, &WhiteboardComponent::ClearWhiteboard)
REGISTER(WhiteboardColorButton)
REGISTER(WhiteboardBrushComponent)

}  // namespace Corvane::World
