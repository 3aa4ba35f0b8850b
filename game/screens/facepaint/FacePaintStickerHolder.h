#pragma once

#include "game/Gameplay/touch/FingerClaim.h"
#include "game/Gameplay/touch/ITouchHandler.h"

namespace Engine {
class Collider;
}

namespace Corvane::World {

class FacePaintCanvas;
class FacePaintStickerItem;
class PropComponent;
struct FacePaintToolSelection;

/// Lets a finger move one sticker over a face, until that is baked into the paint or thrown away.
class FacePaintStickerHolder : public Component, public ITouchHandler {
 public:
  void Initialize(Ref<FacePaintCanvas> canvas, Ref<PropComponent> characterProp);

  bool HasActiveSticker() const { return _activeSticker != nullptr; }
  /// Bakes the one before.
  void SpawnSticker(Shared<FacePaintToolSelection> selection);
  /// Bakes it where it lies. False when nothing was painted.
  bool CommitActiveSticker();
  void ClearActiveSticker();
  /// Below a finger that is there on the screen.
  void MoveStickerTo(Vector2 screenPosition) const;

  bool GetIgnoreSortingOrder() const override { return true; }
  /// Another finger on the sticker takes it over.
  void OnPointerDown(Shared<TouchEventData> touch) override;
  void OnDrag(Shared<TouchEventData> touch) override;

 protected:
  void Enabled() override;
  void Disabled() override;
  /// Shows it only where the face can be painted.
  void LateUpdate() override;

 private:
  Ref<Transform> _spawnPoint;  // unless set, its own
  Ref<Collider> _interactionCollider;
  Ref<FacePaintStickerItem> _stickerItemTemplate;
  Vector2 _dragOffset;  // from the finger to the sticker's middle

  Ref<FacePaintCanvas> _canvas;
  Ref<PropComponent> _characterProp;
  Ref<FacePaintStickerItem> _activeSticker;
  FingerClaim _finger{this};

  FIELDS(Component, _spawnPoint, _interactionCollider, _stickerItemTemplate, _dragOffset)
};

}  // namespace Corvane::World
